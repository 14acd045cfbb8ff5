namespace Streethaul.Shell;

/// <summary>Announces street names in drives that load tiles on the way. It uses the names of the tile under the truck.</summary>
public sealed class StreetNameAnnouncement : StreetNameAnnouncer
{
    string currentTileIdentifier = "";

    protected override void RefreshNames()
    {
        var identifier = Game.Instance.Player.playerCacheData.currentTileIdentifier;
        if (identifier == currentTileIdentifier)
            return;
        currentTileIdentifier = identifier;
        // Outside the map the names of the last tile are still used.
        if (identifier == "")
            watch.ForgetDistance();
        else
            watch.SetNames(TileData.Instance.GetTileData(identifier)?.GetFeatures<RoadName>(RoadName.Slot) ?? []);
    }
}
