namespace Streethaul.Shell;

/// <summary>Keeps track of the tile under the truck in drives whose whole route is built beforehand.</summary>
public sealed class TileUnderTruck : SceneComponent
{
    /// <summary>Seconds between two checks.</summary>
    const float checkPeriod = 1;

    public Transform truck = null!;

    float secondsSinceCheck = checkPeriod;

    protected override void EachFrame()
    {
        secondsSinceCheck += Host.Time.Delta;
        if (secondsSinceCheck <= checkPeriod)
            return;
        secondsSinceCheck = 0;
        Game.Instance.Player.playerCacheData.currentTileIdentifier = PlayerTileStream.FindContainingTile(truck.Position.OnGround())?.TileID
            ?? "";
    }
}
