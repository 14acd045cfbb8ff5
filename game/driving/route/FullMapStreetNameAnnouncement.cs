namespace Streethaul.Driving;

/// <summary>Announces streets in a city that is loaded completely before the drive, so it collects their names only once.</summary>
public sealed class FullMapStreetNameAnnouncement : StreetNameAnnouncer
{
    protected override void Begin()
    {
        var names = new List<RoadName>();
        foreach (var id in Game.Instance.Player.playerCacheData.allRouteTileIDs)
            names.AddRange(TileData.Instance.GetTileData(id.GetIdentifier())?.GetFeatures<RoadName>(RoadName.Slot) ?? []);
        watch.SetNames(names);
    }
}
