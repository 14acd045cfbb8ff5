using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Traffic;
using Streethaul.Ui;

namespace Streethaul.Bench;

/// <summary>Every drive has a living city of its own. Tells whether one is as full of cars as the other, and whether all have gone in the end.</summary>
sealed class CitiesOfEvening(Host host)
{
    /// <summary>Fewer say little: the last drive may be a short one through the outskirts.</summary>
    const int FewestDrives = 3;

    sealed class City(EntityWorld world)
    {
        public readonly WeakReference World = new(world);
        public int Looks, Cars;

        public double MeanCars => (double)Cars / Looks;
    }

    readonly List<City> cities = [];

    /// <summary>In each frame of a job.</summary>
    public void Look()
    {
        if (host.EntityWorld is not { } world || UILoadingScreen.Instance is not { CurrentState: UILoadingScreen.State.Hidden }) return;
        if (cities.Count == 0 || cities[^1].World.Target != world) cities.Add(new City(world));
        cities[^1].Looks++;
        cities[^1].Cars += world.Entities.Query().All<TrafficTag>().Off<PooledEventTag>().Count;
    }

    /// <summary>In the garage, when nothing goes on any more.</summary>
    public void Report()
    {
        Figures.Tell("drives with a living city", cities.Count, "");
        GC.GetTotalMemory(forceFullCollection: true);
        Figures.Show("  worlds of theirs that are still in memory", cities.Count(city => city.World.IsAlive), 0, "");
        var left = host.FindAll<Component>().Where(IsOfCity).Select(component => component.GetType().Name).ToList();
        Figures.Show("  objects of theirs that are still in the garage's scenes", left.Count, 0, "");
        foreach (var kind in left.GroupBy(name => name).Take(5)) Figures.Note($"    {kind.Key}: {kind.Count()}");
        if (cities.Count >= FewestDrives)
            Figures.AtLeast("  cars in the last one, in shares of those in the first", cities[^1].MeanCars / cities[0].MeanCars, 0.8, "");
    }

    static bool IsOfCity(Component component) => component is EntityLink || component.GetType().Assembly == typeof(TrafficTag).Assembly;
}
