namespace Streethaul.Shell;

/// <summary>Announces streets where the city is built around the truck: it takes the names of the tile the truck is on.</summary>
public sealed class StreetNameAnnouncement : StreetNameAnnouncer
{
    string currentTileIdentifier = "";

    protected override void RefreshNames()
    {
        var identifier = Game.Instance.Player.playerCacheData.currentTileIdentifier;
        if (identifier == currentTileIdentifier)
            return;
        currentTileIdentifier = identifier;
        // Beside the map the last names stay.
        if (identifier == "")
            watch.Forget();
        else
            watch.Watch(TileData.Instance.GetTileData(identifier)?.GetFeatures<RoadName>(RoadName.Slot) ?? []);
    }
}
