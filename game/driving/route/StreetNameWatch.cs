using System.Numerics;

namespace Streethaul.Driving;

/// <summary>
/// Finds the nearest street name whose street is parallel to the truck, and tells the drive's display when the name changes.
/// </summary>
public sealed class StreetNameWatch
{
    const float MaxDistance = 30, MaxDistanceSquared = MaxDistance * MaxDistance;

    /// <summary>Cosine of the largest angle between truck and street.</summary>
    const float Parallel = 0.85f;

    List<RoadName> names = [];
    float announcedDistanceSquared = float.MaxValue;
    int announcedIndex = -1;

    public void SetNames(List<RoadName> newNames)
    {
        names = newNames;
        announcedIndex = -1;
        ForgetDistance();
    }

    /// <summary>Lets any other street be announced next, however far away it is.</summary>
    public void ForgetDistance() => announcedDistanceSquared = float.MaxValue;

    public void CheckForNewAnnouncement(Transform truck)
    {
        for (var i = 0; i < names.Count; i++)
            Check(i, truck);
    }

    void Check(int index, Transform truck)
    {
        var name = names[index];
        var squared = Vector3.DistanceSquared(truck.Position, name.featureCenter);
        if (squared >= MaxDistanceSquared)
            return;
        if (index == announcedIndex)
        {
            announcedDistanceSquared = squared;
            return;
        }
        if (squared >= announcedDistanceSquared)
            return;
        if (MathF.Abs(Vector3.Dot(name.streetNameHorizontalAlignment, truck.Forward)) <= Parallel)
            return;
        announcedDistanceSquared = squared;
        announcedIndex = index;
        var cache = Game.Instance.Player.playerCacheData;
        cache.newUnannouncedStreetName = true;
        cache.newStreetName = name.streetName;
    }
}
