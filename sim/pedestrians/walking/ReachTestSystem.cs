using Streethaul.Sim.Npc;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Notices when pedestrians reach their target. Other systems handle the arrival in the next frame.</summary>
public abstract class ReachTestSystem : EntitySystem, IChunkJob
{
    /// <summary>Squared distance, in square metres, at which a node counts as reached if a car stands on it.</summary>
    const float BesideCarSQ = 2 * 2;

    /// <summary>The same if others wait there, so that pedestrians join them rather than walk right through them.</summary>
    const float AmongOthersSQ = 2.5f * 2.5f;

    /// <summary>The same for somebody who comes from a road. So close to the node, he has left it.</summary>
    const float OverRoadSQ = 1.4f * 1.4f;

    /// <summary>Metres to the middle of the ground that a pedestrian needs for his next step.</summary>
    const float Ahead = 0.4f;

    /// <summary>Half the size of this ground.</summary>
    static readonly Vector3 nextStep = new(0.45f, 0, 0.35f);

    Query walkers = null!;
    MultiMap<int, CarHashEntityComponent>? cars;
    MultiMap<int, NpcHashMapSystem.NpcHashEntityComponent>? people;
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
        people = Entities.TryGetSingleton(out NpcHashMapSystem.Singleton others) ? others.NpcMultiHashMap : null;
        walkers.RunParallel(this);
    }

    public void Execute(Chunk chunk)
    {
        var destinations = chunk.Read<DestinationComponent>();
        var places = chunk.Read<LocalToWorld>();
        var states = chunk.Read<StateComponent>();
        var forces = chunk.Read<AvoidanceSteeringData>();
        var distances = chunk.Write<DestinationDistanceComponent>();
        var hasReached = chunk.Enabled<ReachTargetTag>();
        var needsNextNode = chunk.Enabled<ProcessEnterDefaultNodeTag>();
        foreach (var i in chunk)
        {
            var distanceSQ = Vector3.DistanceSquared(places[i].Position, destinations[i].Value);
            distances[i].DestinationDistanceSQ = distanceSQ;
            var crosses = !states.IsEmpty && states[i].HasActionStateFlag(ActionState.CrossingTheRoad);
            if (!IsReached(distanceSQ, destinations[i], config)
                && !IsUnderCar(distanceSQ, destinations[i])
                && (distanceSQ >= (crosses ? OverRoadSQ : AmongOthersSQ)
                    || !forces.IsEmpty && forces[i].IsAlone
                    || !IsBehindOthers(places[i].Position, destinations[i])))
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

    /// <summary>Whether somebody stands between a pedestrian and a node nearby.</summary>
    bool IsBehindOthers(Vector3 place, in DestinationComponent destination)
    {
        if (people is null || !HasRoomForAll(destination.DestinationNode))
            return false;
        var direction = (destination.Value - place).Flat().Normalized();
        return PeopleOnGround.IsAnybodyOn(people, place + direction * Ahead, Rotations.Look(direction), nextStep, onlyStanding: true);
    }

    /// <summary>Whether people may stand beside the node as well as on it. To a door or a seat, they have to go all the way.</summary>
    bool HasRoomForAll(Entity node) =>
        Entities.TryRead(node, out NodeSettingsComponent settings)
        && settings.NodeType is PedestrianNodeType.Default or PedestrianNodeType.TrafficPublicStopStation;

    /// <summary>Whether a pedestrian at this squared distance, in square metres, has reached his target.</summary>
    public static bool IsReached(float distanceSQ, in DestinationComponent destination, DestinationConfig config) =>
        distanceSQ < (destination.CustomAchieveDistanceSQ == 0 ? config.AchieveDistanceSQ : destination.CustomAchieveDistanceSQ);
}
