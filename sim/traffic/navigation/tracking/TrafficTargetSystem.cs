using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// Measures how far each vehicle has got on its path after all have moved, and leads it from waypoint to waypoint. At the end of a path,
/// it only sets requests. The first systems of the next frame handle them.
/// </summary>
[RunsIn<TrafficLateSimulationGroup>]
public sealed partial class TrafficTargetSystem : EntitySystem
{
    /// <summary>In seconds. <see cref="TrafficParkingConfig.CorrectionStrength"/> suits cars that steer this often.</summary>
    const float FrameTimeOfParking = 1 / 50f;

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
        ParkingDelay = Reaction.Frames * MathF.Max(World.Time.DeltaTime - FrameTimeOfParking, 0),
        ChangesLanes = Entities.Singleton<TrafficGeneralSettingsReference>().Config.ChangeLaneSupport,
        DefaultLaneSpeed = Entities.Singleton<TrafficCommonSettingsConfigBlobReference>().Reference.DefaultLaneSpeed,
    });

    /// <summary>Clears the vehicle's current node once the vehicle has left it behind.</summary>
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
        // PERF: most vehicles are at no node or still before it, so the node's position needn't be read.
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
        var toNode = node.Position - position;
        if (toNode.LengthSquared() > maxDistanceFromPreviousLightSQ && Vector3.Dot(toNode, forward) < 0)
            destination.CurrentNode = Entity.Null;
    }

    /// <summary>
    /// Makes the node ahead the vehicle's current one if it is close enough. Returns whether the current node has changed.
    /// </summary>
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

    /// <summary>Handles a vehicle that is beside its path. Returns true if the vehicle should skip the waypoint.</summary>
    internal static bool HasMissedWaypoint(in TrackedVehicles vehicle, float distance, TrafficDestinationConfig config)
    {
        if (config.OutOfPathMethod == OutOfPathResolveMethod.Disabled
            || distance <= config.MinDistanceToOutOfPath || distance >= config.MaxDistanceToOutOfPath)
            return false;
        var forwards = vehicle.Path.PathDirection != PathForwardType.Backward;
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
                var toWaypoint = vehicle.Path.DestinationWayPoint - vehicle.Transform.Position;
                var forward = vehicle.Transform.Forward;
                var ahead = toWaypoint.X * forward.X + toWaypoint.Z * forward.Z;
                return forwards ? ahead < 0 : ahead > 0;
        }
    }
}
