namespace Streethaul.Sim.Traffic;

/// <summary>Tells vehicles that somebody has left in the street from those that wait for something. It is asked at each look.</summary>
sealed class LeftVehicles
{
    /// <summary>
    /// Seconds for which a vehicle that could drive on has to stand. Each time counts, such as the green ones at a light.
    /// </summary>
    const double Patience = 10;

    /// <summary>Metres after which it has driven on.</summary>
    const float Moved = 1;

    /// <summary>Seconds between two looks at a vehicle that others wait for, and until nobody remembers it.</summary>
    const double LongestGap = 1, Memory = 300;

    record struct Watch(Vector3 Place, double Stood, double LastLook);

    readonly Dictionary<Entity, Watch> watched = [];

    /// <summary>For a vehicle that stands, and has room ahead.</summary>
    public bool IsLeft(Entity vehicle, Vector3 place, double now)
    {
        if (!watched.TryGetValue(vehicle, out Watch watch) || Vector3.Distance(watch.Place, place) > Moved)
            watch = new Watch(place, 0, now);
        double passed = now - watch.LastLook;
        watch.Stood += passed <= LongestGap ? passed : 0;
        watch.LastLook = now;
        watched[vehicle] = watch;
        return watch.Stood >= Patience;
    }

    public void Forget(double now)
    {
        foreach (var (vehicle, watch) in watched)
            if (now - watch.LastLook > Memory)
                watched.Remove(vehicle);
    }
}
