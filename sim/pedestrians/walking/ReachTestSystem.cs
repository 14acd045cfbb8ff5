using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Notices when pedestrians reach their target. Other systems handle the arrival in the next frame.</summary>
public abstract class ReachTestSystem : EntitySystem, IChunkJob
{
    /// <summary>Squared distance, in square metres, at which a node counts as reached if a car stands on it.</summary>
    const float BesideCarSQ = 2 * 2;

    Query walkers = null!;
    MultiMap<int, CarHashEntityComponent>? cars;
    DestinationConfig config = null!;

    protected abstract Query Choose(Query walkers);

    /// <summary>Whether pedestrians who reach the node only need the next one.</summary>
    protected virtual bool IsOnlyPassed(Entity node) => false;

    /// <summary>Whether pedestrians have nothing to do at the node.</summary>
    protected bool IsPlain(Entity node) =>
        Entities.TryRead(node, out NodeSettingsComponent settings) && settings.NodeType == PedestrianNodeType.Default;

    protected override void OnCreate()
    {
        walkers = Choose(Entities.Query().All<HasTargetTag, DestinationComponent>().Present<LocalToWorld, DestinationDistanceComponent>()
            .Off<IdleTag, ReachTargetTag>().None<CustomMovementTag>());
        RunsOnlyWith(walkers);
    }

    protected override void OnUpdate()
    {
        config = Entities.Singleton<DestinationConfigReference>().Config;
        cars = Entities.TryGetSingleton(out CarHashMapSystem.Singleton found) ? found.CarHashMap : null;
        walkers.RunParallel(this);
    }

    public void Execute(Chunk chunk)
    {
        var destinations = chunk.Read<DestinationComponent>();
        var places = chunk.Read<LocalToWorld>();
        var distances = chunk.Write<DestinationDistanceComponent>();
        var hasReached = chunk.Enabled<ReachTargetTag>();
        var needsNextNode = chunk.Enabled<ProcessEnterDefaultNodeTag>();
        foreach (var i in chunk)
        {
            distances[i].DestinationDistanceSQ = Vector3.DistanceSquared(places[i].Position, destinations[i].Value);
            if (!IsReached(distances[i].DestinationDistanceSQ, destinations[i], config)
                && !IsUnderCar(distances[i].DestinationDistanceSQ, destinations[i]))
                continue;
            if (IsOnlyPassed(destinations[i].DestinationNode))
                needsNextNode[i] = true;
            else
                hasReached[i] = true;
        }
    }

    /// <summary>Whether a pedestrian nearby can't get any closer, and would walk on the spot beside the car.</summary>
    bool IsUnderCar(float distanceSQ, in DestinationComponent destination) =>
        distanceSQ < BesideCarSQ
        && cars is not null
        && CarsInTheWay.IsCovered(cars, destination.Value)
        && IsPlain(destination.DestinationNode);

    /// <summary>Whether a pedestrian at this squared distance, in square metres, has reached his target.</summary>
    public static bool IsReached(float distanceSQ, in DestinationComponent destination, DestinationConfig config) =>
        distanceSQ < (destination.CustomAchieveDistanceSQ == 0 ? config.AchieveDistanceSQ : destination.CustomAchieveDistanceSQ);
}
