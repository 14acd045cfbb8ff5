namespace Streethaul.Shell;

/// <summary>Tells which tile the truck is on where the whole way stands already and nothing is streamed.</summary>
public sealed class TileUnderTruck : SceneComponent
{
    /// <summary>Seconds.</summary>
    const float checkPeriod = 1;

    public Transform truck = null!;

    float t = checkPeriod;

    protected override void EachFrame()
    {
        t += Host.Time.Delta;
        if (t <= checkPeriod)
            return;
        t = 0;
        Game.Instance.Player.playerCacheData.currentTileIdentifier = PlayerTileStream.FindContainingTile(truck.Position.OnGround())?.TileID
            ?? "";
    }
}
