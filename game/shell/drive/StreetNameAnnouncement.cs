using System.Numerics;

namespace Streethaul.Shell;

/// <summary>Tells the drive's display the name of the street that the truck drives along.</summary>
public sealed class StreetNameAnnouncement : PlayerBehavior
{
    const float announcementDistanceSquared = 900, dotThreshold = 0.85f, checkFrequency = 1;

    public Transform truckTransform = null!;
    public bool initialized;

    List<RoadName> currentTileRoadNames = [];
    string currentTileIdentifier = "";
    float announcedStreetNameSqrMagnitude = float.MaxValue, t;
    int announcedStreetNameIndex = -1;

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
        for (var i = 0; i < currentTileRoadNames.Count; i++) Consider(i, currentTileRoadNames[i]);
    }

    void TakeNamesOf(string identifier)
    {
        announcedStreetNameSqrMagnitude = float.MaxValue;
        announcedStreetNameIndex = -1;
        if (identifier != "") currentTileRoadNames = TileData.Instance.GetTileData(identifier)?.GetFeatures<RoadName>(RoadName.Slot) ?? [];
    }

    void Consider(int index, RoadName name)
    {
        var squared = Vector3.DistanceSquared(truckTransform.Position, name.featureCenter);
        if (squared >= announcementDistanceSquared) return;
        if (index == announcedStreetNameIndex)
        {
            announcedStreetNameSqrMagnitude = squared;
            return;
        }
        if (squared >= announcedStreetNameSqrMagnitude) return;
        if (MathF.Abs(Vector3.Dot(name.streetNameHorizontalAlignment, truckTransform.Forward)) <= dotThreshold) return;
        (announcedStreetNameSqrMagnitude, announcedStreetNameIndex) = (squared, index);
        (Cache.newUnannouncedStreetName, Cache.newStreetName) = (true, name.streetName);
    }
}
