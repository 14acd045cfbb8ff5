namespace Streethaul.Sim.Traffic;

/// <summary>
/// Remembers since when each car has kept others waiting. A system looks at the streets now and then, and names all such cars.
/// </summary>
public sealed class CarsInTheWay
{
    const double Patience = 10; // seconds

    readonly HashSet<Entity> named = [];
    readonly Dictionary<Entity, double> since = [];
    readonly List<Entity> overdue = [];

    public void Add(Entity car) => named.Add(car);

    /// <summary>Ends a look, and returns the cars that have been in the way for too long. Cars that weren't named are forgotten.</summary>
    public IReadOnlyList<Entity> FindOverdue(double now)
    {
        overdue.Clear();
        foreach (Entity car in since.Keys)
            if (!named.Contains(car))
                since.Remove(car);
        foreach (Entity car in named)
            if (!since.TryAdd(car, now) && now - since[car] > Patience)
                overdue.Add(car);
        named.Clear();
        return overdue;
    }

    /// <summary>Gives the car its time anew.</summary>
    public void Forget(Entity car) => since.Remove(car);
}
