namespace Streethaul.Sim.Traffic;

/// <summary>
/// Remembers since when each car has blocked others. A system checks the streets at intervals, and adds all such cars each time.
/// </summary>
public sealed class ObstructingCars
{
    const double Patience = 10; // seconds

    readonly HashSet<Entity> added = [];
    readonly Dictionary<Entity, double> since = [];
    readonly List<Entity> overdue = [];

    public void Add(Entity car) => added.Add(car);

    /// <summary>Ends a check, and returns the cars that have blocked others for too long. Forgets cars that weren't added.</summary>
    public IReadOnlyList<Entity> FindOverdue(double now)
    {
        overdue.Clear();
        foreach (Entity car in since.Keys)
            if (!added.Contains(car))
                since.Remove(car);
        foreach (Entity car in added)
            if (!since.TryAdd(car, now) && now - since[car] > Patience)
                overdue.Add(car);
        added.Clear();
        return overdue;
    }

    /// <summary>Starts the car's time again from zero.</summary>
    public void Forget(Entity car) => since.Remove(car);
}
