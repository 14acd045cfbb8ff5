using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// Looks, once all vehicles have moved, how far each has got on its path, and leads it from waypoint to waypoint. What a vehicle needs at
/// the end of its path it only asks for here: the first steps of the next frame answer.
/// </summary>
[RunsIn<TrafficLateSimulationGroup>]
public sealed partial class TrafficTargetSystem : EntitySystem
{
    Query vehicles = null!;

    protected override void OnCreate()
    {
        vehicles = Entities.Query()
            .All<TrafficTag, HasDriverTag, TrafficTypeComponent, LocalTransform>()
            .All<SpeedComponent, TrafficDestinationComponent, TrafficPathComponent, TrafficSettingsComponent>()
            .Present<TrafficNextTrafficNodeRequestTag, TrafficAtLightNodeTag>()
            .Off<TrafficAchievedTag, TrafficSwitchTargetNodeRequestTag>()
            .None<TrafficCustomDestinationComponent, TrafficNoTargetTag, TrafficCustomTargetingTag, TrafficChangingLaneEventTag>();
        RunsOnlyWith(vehicles);
        RunsOnlyWith<TrafficNodeResolverSystem.RuntimePathDataRef>();
    }

    protected override void OnUpdate() => vehicles.RunParallel(new TrackJob
    {
        Entities = Entities,
        Graph = Entities.Singleton<PathGraphSystem.Singleton>(),
        Config = Entities.Singleton<TrafficDestinationConfigReference>().Config,
        Parking = Entities.Singleton<TrafficParkingConfigReference>().Config,
        ChangesLanes = Entities.Singleton<TrafficGeneralSettingsReference>().Config.ChangeLaneSupport,
        DefaultLaneSpeed = Entities.Singleton<TrafficCommonSettingsConfigBlobReference>().Reference.DefaultLaneSpeed,
    });

    /// <summary>Forgets the node that the vehicle has left behind.</summary>
    public static void CheckDistanceHowFarPreviousTrafficLight(EntityManager entities, EnabledBits atLightNode, int i,
        ref TrafficDestinationComponent destination, in LocalTransform transform, float maxDistanceFromPreviousLightSQ)
    {
        if (destination.CurrentNode == Entity.Null)
            return;
        CheckDistanceHowFarPreviousTrafficLight(entities, ref destination, transform, maxDistanceFromPreviousLightSQ);
        if (destination.CurrentNode == Entity.Null)
            atLightNode[i] = false;
    }

    public static void CheckDistanceHowFarPreviousTrafficLight(EntityManager entities, ref TrafficDestinationComponent destination,
        in LocalTransform transform, float maxDistanceFromPreviousLightSQ)
    {
        // Most vehicles are at no node, or before it: they need no look at where it stands.
        if (destination.CurrentNode == Entity.Null || destination.CurrentNode != destination.PreviousNode)
            return;
        CheckDistanceHowFarPreviousTrafficLight(
            entities,
            ref destination,
            transform.Position,
            transform.Forward,
            maxDistanceFromPreviousLightSQ);
    }

    public static void CheckDistanceHowFarPreviousTrafficLight(EntityManager entities, ref TrafficDestinationComponent destination,
        Vector3 position, Vector3 forward, float maxDistanceFromPreviousLightSQ)
    {
        if (destination.CurrentNode == Entity.Null || destination.CurrentNode != destination.PreviousNode
            || !entities.TryRead(destination.CurrentNode, out LocalToWorld node))
            return;
        Vector3 toNode = node.Position - position;
        if (toNode.LengthSquared() > maxDistanceFromPreviousLightSQ && Vector3.Dot(toNode, forward) < 0)
            destination.CurrentNode = Entity.Null;
    }

    /// <summary>Takes the node ahead as the one that the vehicle is at. True if it is a new one.</summary>
    public static bool CheckIfNewTrafficNodeIsCloseEnough(
        ref TrafficDestinationComponent destination,
        float distanceToNode,
        float minDistanceToNewLight)
    {
        if (distanceToNode >= minDistanceToNewLight || destination.CurrentNode == destination.DestinationNode)
            return false;
        destination.CurrentNode = destination.DestinationNode;
        return true;
    }

    public static bool CheckIfNewTrafficNodeIsCloseEnough(EnabledBits atLightNode, int i, ref TrafficDestinationComponent destination,
        float distanceToNode, float minDistanceToNewLight)
    {
        if (!CheckIfNewTrafficNodeIsCloseEnough(ref destination, distanceToNode, minDistanceToNewLight))
            return false;
        atLightNode[i] = true;
        return true;
    }

    /// <summary>Reacts to a vehicle that is beside its path. True if it shall give the waypoint up.</summary>
    internal static bool HasMissedWaypoint(in TrackedVehicles vehicle, float distance, TrafficDestinationConfig config)
    {
        if (config.OutOfPathMethod == OutOfPathResolveMethod.Disabled
            || distance <= config.MinDistanceToOutOfPath || distance >= config.MaxDistanceToOutOfPath)
            return false;
        bool forwards = vehicle.Path.PathDirection != PathForwardType.Backward;
        switch (config.OutOfPathMethod)
        {
            case OutOfPathResolveMethod.Cull:
                vehicle.Achieve(AchieveState.Cull);
                return false;
            case OutOfPathResolveMethod.Backward:
                if (forwards)
                    vehicle.Achieve(AchieveState.Backward);
                return false;
            default:
                Vector3 toWaypoint = vehicle.Path.DestinationWayPoint - vehicle.Transform.Position;
                Vector3 forward = vehicle.Transform.Forward;
                float ahead = toWaypoint.X * forward.X + toWaypoint.Z * forward.Z;
                return forwards ? ahead < 0 : ahead > 0;
        }
    }
}
