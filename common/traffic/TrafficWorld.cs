using System.Numerics;
using Streethaul.Content;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;

namespace Streethaul.Common;

/// <summary>
/// A world with all systems of the traffic, but without pictures and pedestrians. Its cars are plain entities, which only have bodies
/// if they drive on wheels. Roads come from the tests' small town or from a real tile.
/// </summary>
sealed class TrafficWorld : IDisposable
{
    public const float FrameTime = 1 / 50f;
    const float PlaceDistance = 10, MarginOfStreet = 6;

    readonly Random random = new(1);
    readonly Entity carTemplate;
    readonly WheeledStreets? wheeled;
    (int Street, float Metres)[] places = [];

    public EntityWorld World { get; } = new(typeof(EntityWorld).Assembly, typeof(InitGroup).Assembly);
    public EntityManager Entities => World.Entities;
    public PathGraphSystem.Singleton Graph { get; } = new();
    public TrafficNodeResolverSystem.RuntimePathDataRef NodesOfPaths => Entities.Singleton<TrafficNodeResolverSystem.RuntimePathDataRef>();
    public List<Entity> Cars { get; } = [];
    public bool IsOnWheels => wheeled is not null;

    public TrafficWorld(TestTrafficValues? values = null, bool onWheels = false)
    {
        Entities.Add(Entities.Create(), Graph);
        values ??= onWheels ? WheeledStreets.ValuesAt(FrameTime) : new TestTrafficValues();
        values.AddTo(Entities);
        TrafficSystems.Create(World, values.DriversAreAlike);
        if (onWheels)
            wheeled = new WheeledStreets(World);
        carTemplate = wheeled?.Template ?? TestCar.CreateTemplate(Entities);
        if (values.Drivers is not null)
            Entities.Add<TrafficBehaviorInitTag>(carTemplate);
        if (values.DriversAreAlike)
            Entities.Remove<TrafficBehaviorComponent>(carTemplate);
    }

    /// <summary>Adds the drive's settings of how cars detect obstacles that are not on their lanes.</summary>
    /// <param name="layer">The layer of the colliders that cars see.</param>
    public void AddCastSettings(int layer) =>
        Entities.Add(Entities.Create(), new RaycastConfigReference { Config = TrafficValues.Casts with { RaycastFilter = 1u << layer } });

    /// <summary>Adds a car this many metres along a path, heading for its end.</summary>
    public Entity AddCar(int path, float metres)
    {
        var car = Entities.Instantiate(carTemplate);
        TestCar.Place(this, car, path, metres);
        return car;
    }

    /// <summary>Spreads cars over the streets at random.</summary>
    public void AddCars(int count, IEnumerable<int> streets)
    {
        places = [.. streets.SelectMany(Places)];
        random.Shuffle(places);
        if (places.Length < count)
            throw new InvalidOperationException($"The streets have room for {places.Length} cars.");
        foreach (var (street, metres) in places.AsSpan(0, count))
            Cars.Add(AddCar(street, metres));
    }

    /// <summary>Replaces each car that is to be removed by a new one elsewhere. Returns how many were replaced.</summary>
    public int ReplaceCars()
    {
        var replaced = 0;
        for (var i = 0; i < Cars.Count; i++)
            if (!Entities.Exists(Cars[i]) || Entities.IsEnabled<PooledEventTag>(Cars[i]))
            {
                Entities.Destroy(Cars[i]);
                Cars[i] = AddCarAtFreePlace();
                replaced++;
            }
        return replaced;
    }

    public void Step(int frames = 1, float frameTime = FrameTime)
    {
        for (var i = 0; i < frames; i++)
        {
            if (wheeled is null)
                World.Update(frameTime);
            else
                wheeled.Step(frameTime);
        }
    }

    /// <summary>Returns the cars on wheels whose bodies touched in the last step, each pair once.</summary>
    public List<(Entity, Entity)> FindTouching() => wheeled!.FindTouching(Cars);

    public void Dispose()
    {
        wheeled?.Dispose();
        World.Dispose();
    }

    Entity AddCarAtFreePlace()
    {
        while (true)
        {
            var (street, metres) = places[random.Next(places.Length)];
            var place = Graph.GetPositionOnRoad(street, metres);
            if (!Cars.Exists(car =>
                Entities.TryRead(car, out LocalTransform other) && Vector3.Distance(place, other.Position) < PlaceDistance))
                return AddCar(street, metres);
        }
    }

    IEnumerable<(int, float)> Places(int street)
    {
        for (var metres = MarginOfStreet; metres < Graph.GetPathData(street).PathLength - MarginOfStreet; metres += PlaceDistance)
            yield return (street, metres);
    }
}
