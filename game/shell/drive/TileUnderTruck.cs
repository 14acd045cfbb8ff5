namespace Streethaul.Shell;

/// <summary>Keeps track of the tile under the truck in drives whose whole route is built beforehand.</summary>
public sealed class TileUnderTruck : SceneComponent
{
    const float CheckSeconds = 1;

    public Transform truck = null!;

    float sinceCheck = CheckSeconds;

    protected override void EachFrame()
    {
        sinceCheck += Host.Time.Delta;
        if (sinceCheck <= CheckSeconds)
            return;
        sinceCheck = 0;
        Game.Instance.Player.playerCacheData.currentTileIdentifier = PlayerTileStream.FindContainingTile(truck.Position.OnGround())?.TileID
            ?? "";
    }
}
