using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>The vehicles of a chunk. The properties give the data of one of them at a time.</summary>
ref struct TrackedVehicles(Chunk chunk)
{
    readonly Span<TrafficDestinationComponent> destinations = chunk.Write<TrafficDestinationComponent>();
    readonly Span<TrafficPathComponent> paths = chunk.Write<TrafficPathComponent>();
    readonly Span<TrafficSettingsComponent> settings = chunk.Write<TrafficSettingsComponent>();
    readonly Span<SpeedComponent> speeds = chunk.Write<SpeedComponent>();
    readonly ReadOnlySpan<LocalTransform> transforms = chunk.Read<LocalTransform>();
    readonly ReadOnlySpan<TrafficTypeComponent> types = chunk.Read<TrafficTypeComponent>();
    readonly EnabledBits achieved = chunk.Enabled<TrafficAchievedTag>();
    readonly EnabledBits switchRequests = chunk.Enabled<TrafficSwitchTargetNodeRequestTag>();
    readonly EnabledBits nextNodeRequests = chunk.Enabled<TrafficNextTrafficNodeRequestTag>();

    public readonly EnabledBits AtLightNode = chunk.Enabled<TrafficAtLightNodeTag>();

    /// <summary>Vehicles that have simulated wheels only near the player, and are far away now. They stop without braking.</summary>
    public readonly EnabledBits StopAtOnce = chunk.Enabled<TrafficSceneMovementDisabled>();
    public readonly bool OnRails = chunk.Has<TrafficRailMovementTag>();

    /// <summary>Index of the vehicle whose data the properties give.</summary>
    public int Current;

    public readonly ref TrafficDestinationComponent Destination => ref destinations[Current];
    public readonly ref TrafficPathComponent Path => ref paths[Current];
    public readonly ref TrafficSettingsComponent Settings => ref settings[Current];
    public readonly ref SpeedComponent Speed => ref speeds[Current];
    public readonly ref readonly LocalTransform Transform => ref transforms[Current];
    public readonly TrafficTypeComponent Type => types[Current];

    public readonly bool HasAchieved => achieved[Current];

    public readonly void Achieve(AchieveState reason)
    {
        Destination.AchieveState = reason;
        achieved[Current] = true;
    }

    public readonly void RequestSwitch() => switchRequests[Current] = true;

    public readonly void RequestNextNode() => nextNodeRequests[Current] = true;

    /// <summary>
    /// Measures the distance to the end of the path, and forgets the vehicle's node once that is left behind. When the vehicle gets close
    /// to the next one, that becomes its current node, and the node after it is requested. Returns false if it isn't loaded.
    /// </summary>
    /// <param name="leftDistanceSQ">Square of the metres from which on a node counts as left behind.</param>
    /// <param name="nodeDistance">Metres from which the vehicle counts as close.</param>
    /// <param name="marksLightNode">Whether <see cref="TrafficAtLightNodeTag"/> is enabled when the vehicle gets close.</param>
    public readonly bool MeasureDistance(
        EntityManager entities,
        Vector3 endOfPath,
        bool isNodeKnown,
        float leftDistanceSQ,
        float nodeDistance,
        bool marksLightNode = false)
    {
        ref var destination = ref Destination;
        var position = Transform.Position;
        var isBeforeLight = IsBeforeLight(entities, nodeDistance);
        if (!isBeforeLight)
            LeaveNode(entities, leftDistanceSQ, marksLightNode);
        if (destination.PathConnectionType == PathConnectionType.PathPoint)
        {
            destination.DistanceToEndOfPath = destination.DistanceToWaypoint = Vector3.Distance(position, destination.Destination);
            return true;
        }

        destination.DistanceToEndOfPath = Vector3.Distance(position, endOfPath);
        var distance = destination.DistanceToEndOfPath;
        if (isBeforeLight)
            return true;
        var isNear = marksLightNode
            ? TrafficTargetSystem.CheckIfNewTrafficNodeIsCloseEnough(AtLightNode, Current, ref destination, distance, nodeDistance)
            : TrafficTargetSystem.CheckIfNewTrafficNodeIsCloseEnough(ref destination, distance, nodeDistance);
        if (!isNear)
            return true;
        if (!isNodeKnown)
            Achieve(AchieveState.NoTarget);
        else if (destination.NextDestinationNode == Entity.Null)
            RequestNextNode();
        return isNodeKnown;
    }

    readonly void LeaveNode(EntityManager entities, float leftDistanceSQ, bool marksLightNode)
    {
        if (marksLightNode)
            TrafficTargetSystem.CheckDistanceHowFarPreviousTrafficLight(
                entities,
                AtLightNode,
                Current,
                ref Destination,
                Transform,
                leftDistanceSQ);
        else
            TrafficTargetSystem.CheckDistanceHowFarPreviousTrafficLight(entities, ref Destination, Transform, leftDistanceSQ);
    }

    /// <summary>
    /// Whether the vehicle is close to the stop line of its current node, and hasn't crossed it yet. Its path changes some metres before
    /// the line. It would forget its red light if another node became the current one because the path to that is short, or if it looks
    /// away from the line because it still turns.
    /// </summary>
    readonly bool IsBeforeLight(EntityManager entities, float nodeDistance) =>
        Destination.CurrentNode == Destination.PreviousNode
        && Path.PathDirection != PathForwardType.Backward
        && HasLight(entities, Destination.CurrentNode, Path.CurrentGlobalPathIndex)
        && entities.TryRead(Destination.CurrentNode, out LocalToWorld line)
        && Vector3.DistanceSquared(line.Position, Transform.Position) < nodeDistance * nodeDistance
        && Vector3.Dot(line.Position - Transform.Position, line.Forward) > 0;

    /// <summary>Whether the node has a light for all its paths, or one for this path.</summary>
    static bool HasLight(EntityManager entities, Entity node, int path) =>
        entities.TryRead(node, out TrafficNodeComponent lit)
        && (lit.LightEntity != Entity.Null || PathConnectionElement.LightOf(entities, node, path) != Entity.Null);

    /// <summary>Applies the speed limit and the direction that hold from the passed waypoint on. Returns that waypoint.</summary>
    public readonly ref readonly RouteNodeData PassWaypoint(ReadOnlySpan<RouteNodeData> nodes)
    {
        ref readonly var passed = ref nodes[Math.Max(TrafficTargetUtils.NextWaypoint(Path, nodes) - 1, 0)];
        Speed.LaneLimit = passed.SpeedLimit;
        Path.PathDirection = passed.ForwardNodeDirectionType;
        return ref passed;
    }

    /// <summary>At the end of its path, the vehicle does what the node is for, or continues on its next path.</summary>
    public readonly void Arrive(bool isNodeKnown, bool usesNode)
    {
        if (!isNodeKnown)
            Achieve(AchieveState.NoTarget);
        else if (usesNode)
            Achieve(AchieveState.Success);
        else
            RequestSwitch();
    }
}
