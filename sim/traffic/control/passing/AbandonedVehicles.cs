namespace Streethaul.Sim.Traffic;

/// <summary>
/// Tells abandoned vehicles in the street, such as the player's truck, from vehicles that wait for something, and people who stay there
/// from those who soon leave. An abandoned vehicle stands although the road ahead is free. The cars that are held up report it, and the
/// time of these reports is added up.
/// </summary>
sealed class AbandonedVehicles
{
    /// <summary>Seconds for which a vehicle has to stand with a free road ahead. At a light, its green phases add up.</summary>
    const double Patience = 10;

    /// <summary>Metres by which a vehicle has to move to count as driving.</summary>
    const float Moved = 1;

    /// <summary>Seconds. After a longer gap between two reports, the time between them doesn't count.</summary>
    const double LongestGap = 1;

    /// <summary>Seconds after its last report at which a vehicle is forgotten.</summary>
    const double ForgetAfter = 300;

    record struct Watch(Vector3 Place, double Stood, double LastReport);

    readonly Dictionary<Entity, Watch> watched = [];

    /// <summary>Notes that a vehicle stands with free road ahead. Returns true once it has done so for long enough.</summary>
    public bool NoteStanding(Entity vehicle, Vector3 place, double now)
    {
        if (!watched.TryGetValue(vehicle, out var watch) || Vector3.Distance(watch.Place, place) > Moved)
            watch = new Watch(place, 0, now);
        var passed = now - watch.LastReport;
        watch.Stood += passed <= LongestGap ? passed : 0;
        watch.LastReport = now;
        watched[vehicle] = watch;
        return watch.Stood >= Patience;
    }

    public void ForgetOldReports(double now)
    {
        foreach (var (vehicle, watch) in watched)
            if (now - watch.LastReport > ForgetAfter)
                watched.Remove(vehicle);
    }
}
