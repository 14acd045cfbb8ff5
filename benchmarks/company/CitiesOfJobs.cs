using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using Streethaul.Ui;

namespace Streethaul.Bench;

/// <summary>
/// Each drive creates a new city. Checks that the last city has as many cars as the first, and that nothing of any city is left in the
/// garage.
/// </summary>
sealed class CitiesOfJobs(Host host)
{
    sealed class City(EntityWorld world, bool isPrepared)
    {
        public readonly WeakReference World = new(world);
        public readonly bool IsPrepared = isPrepared;
        public int Updates, Cars, Drawn;

        public double MeanCars => (double)Cars / Updates;
        public double MeanDrawn => (double)Drawn / Updates;
    }

    readonly List<City> cities = [];

    /// <summary>Call it in each frame of a job.</summary>
    public void Update()
    {
        if (host.EntityWorld is not { } world || UILoadingScreen.Instance is not { CurrentState: UILoadingScreen.State.Hidden })
            return;
        if (cities.Count == 0 || cities[^1].World.Target != world)
            cities.Add(new City(world, MachineSettings.Of(host).WantsPreparedRoute));
        var city = cities[^1];
        city.Updates++;
        city.Cars += world.Entities.Query().All<TrafficTag>().Off<PooledEventTag>().Count;
        city.Drawn += world.Entities.Query().All<TrafficTag, CarEntityAdapterRef, TransformRef>().Off<PooledEventTag>().Count;
    }

    /// <summary>Call it in the garage, once everything has finished.</summary>
    public void Report()
    {
        Figures.Tell("drives with a running city", cities.Count, "");
        GC.GetTotalMemory(forceFullCollection: true);
        Figures.Show("  their entity worlds that are still in memory", cities.Count(city => city.World.IsAlive), 0, "");
        var left = host.FindAll<Component>().Where(IsOfCity).Select(component => component.GetType().Name).ToList();
        Figures.Show("  their objects that are still in the scenes of the garage", left.Count, 0, "");
        foreach (var kind in left.GroupBy(name => name).Take(5))
            Figures.Note($"    {kind.Key}: {kind.Count()}");
        Compare("streamed city", cities.FindAll(city => !city.IsPrepared));
        Compare("prepared route", cities.FindAll(city => city.IsPrepared));
    }

    /// <summary>
    /// Compares the first and the last of these drives. Both must lead through the same streets, since other streets can have half as many
    /// cars. Drives on prepared routes are compared only with each other, because they have only a quarter of the streamed city's cars.
    /// </summary>
    static void Compare(string kind, List<City> cities)
    {
        var first = cities[0];
        var last = cities[^1];
        Figures.AtLeast($"  {kind}: cars in the last drive, relative to the first", last.MeanCars / first.MeanCars, 0.8, "");
        Figures.AtLeast("    only cars that are near enough to be drawn", last.MeanDrawn / first.MeanDrawn, 0.8, "");
    }

    static bool IsOfCity(Component component) => component is EntityLink || component.GetType().Assembly == typeof(TrafficTag).Assembly;
}
