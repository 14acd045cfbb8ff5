namespace Streethaul.Driving;

/// <summary>Announces streets where the whole job's map is loaded before the drive: it collects their names once.</summary>
public sealed class FullMapStreetNameAnnouncement : StreetNameAnnouncer
{
    protected override void Begin()
    {
        var names = new List<RoadName>();
        foreach (var id in Game.Instance.Player.playerCacheData.allRouteTileIDs)
            names.AddRange(TileData.Instance.GetTileData(id.GetIdentifier())?.GetFeatures<RoadName>(RoadName.Slot) ?? []);
        watch.Watch(names);
    }
}
