using System.Numerics;

namespace Streethaul.Driving;

/// <summary>
/// Finds the nearest street name whose street is parallel to the truck, and tells the drive's display when the name changes.
/// </summary>
public sealed class StreetNameWatch
{
    const float announcementDistance = 30, announcementDistanceSquared = announcementDistance * announcementDistance;

    /// <summary>Cosine of the largest angle between truck and street.</summary>
    const float dotThreshold = 0.85f;

    List<RoadName> names = [];
    float announcedStreetNameSqrMagnitude = float.MaxValue;
    int announcedStreetNameIndex = -1;

    public void SetNames(List<RoadName> newNames)
    {
        names = newNames;
        Reset();
    }

    public void Reset()
    {
        announcedStreetNameSqrMagnitude = float.MaxValue;
        announcedStreetNameIndex = -1;
    }

    public void CheckForNewAnnouncement(Transform truck)
    {
        for (var i = 0; i < names.Count; i++)
            Check(i, truck);
    }

    void Check(int index, Transform truck)
    {
        var name = names[index];
        var squared = Vector3.DistanceSquared(truck.Position, name.featureCenter);
        if (squared >= announcementDistanceSquared)
            return;
        if (index == announcedStreetNameIndex)
        {
            announcedStreetNameSqrMagnitude = squared;
            return;
        }
        if (squared >= announcedStreetNameSqrMagnitude)
            return;
        if (MathF.Abs(Vector3.Dot(name.streetNameHorizontalAlignment, truck.Forward)) <= dotThreshold)
            return;
        announcedStreetNameSqrMagnitude = squared;
        announcedStreetNameIndex = index;
        var cache = Game.Instance.Player.playerCacheData;
        cache.newUnannouncedStreetName = true;
        cache.newStreetName = name.streetName;
    }
}
