namespace Streethaul.Driving;

/// <summary>Announces streets where the whole job's map is loaded before the drive: it collects their names once.</summary>
public sealed class FullMapStreetNameAnnouncement : PlayerBehavior
{
    /// <summary>Seconds.</summary>
    const float checkFrequency = 1;

    public Transform truckTransform = null!;
    public bool initialized;

    readonly StreetNameWatch watch = new();
    float t;

    public FullMapStreetNameAnnouncement() => playerBehavior = ePlayerBehaviors.StreetAnnouncements;

    public override void Toggle(bool on)
    {
        Enabled = isOn = on;
        if (!on || initialized) return;
        initialized = true;
        Object.SetActive(true);
        var currentTileRoadNames = new List<RoadName>();
        foreach (var id in Game.Instance.Player.playerCacheData.allRouteTileIDs)
            currentTileRoadNames.AddRange(TileData.Instance.GetTileData(id.GetIdentifier())?.GetFeatures<RoadName>(RoadName.Slot) ?? []);
        watch.Watch(currentTileRoadNames);
    }

    protected override void EachFrame()
    {
        t += Host.Time.Delta;
        if (t <= checkFrequency) return;
        t = 0;
        watch.CheckForNewAnnouncement(truckTransform);
    }
}
