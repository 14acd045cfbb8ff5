namespace Streethaul.Shell;

/// <summary>Tells the drive's display the name of the street that the truck drives along.</summary>
public sealed class StreetNameAnnouncement : PlayerBehavior
{
    /// <summary>Seconds.</summary>
    const float checkFrequency = 1;

    public Transform truckTransform = null!;
    public bool initialized;

    readonly StreetNameWatch watch = new();
    string currentTileIdentifier = "";
    float t;

    public StreetNameAnnouncement() => playerBehavior = ePlayerBehaviors.StreetAnnouncements;

    static PlayerCacheData Cache => Game.Instance.Player.playerCacheData;

    public override void Toggle(bool on)
    {
        Enabled = isOn = on;
        if (!on || initialized) return;
        initialized = true;
        Object.SetActive(true);
        currentTileIdentifier = "";
    }

    protected override void EachFrame()
    {
        t += Host.Time.Delta;
        if (t <= checkFrequency) return;
        t = 0;
        if (Cache.currentTileIdentifier != currentTileIdentifier) TakeNamesOf(currentTileIdentifier = Cache.currentTileIdentifier);
        watch.CheckForNewAnnouncement(truckTransform);
    }

    /// <summary>Beside the map the last names stay.</summary>
    void TakeNamesOf(string identifier)
    {
        if (identifier == "") watch.Forget();
        else watch.Watch(TileData.Instance.GetTileData(identifier)?.GetFeatures<RoadName>(RoadName.Slot) ?? []);
    }
}
