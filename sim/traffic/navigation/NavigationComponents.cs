using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>Where a vehicle is heading on the road graph. Written by the systems that track, achieve, switch and choose targets.</summary>
public struct TrafficDestinationComponent
{
    /// <summary>The end of the current path, or during a lane change the point where the vehicle joins the other lane.</summary>
    public Vector3 Destination;
    public PathConnectionType PathConnectionType;
    public float DistanceToEndOfPath;
    public float DistanceToWaypoint;

    /// <summary>The node at the end of the current path.</summary>
    public Entity DestinationNode;

    /// <summary>The node after <see cref="DestinationNode"/>, once it is chosen.</summary>
    public Entity NextDestinationNode;
    public Entity PreviousNode;

    /// <summary>The node at which the vehicle is, from shortly before it until the vehicle has left it.</summary>
    public Entity CurrentNode;

    /// <summary>The path after <see cref="DestinationNode"/>, or -1.</summary>
    public int NextGlobalPathIndex;

    /// <summary>The path to which the vehicle changes lanes after the last node; below 1 for none.</summary>
    public int ChangeLanePathIndex;

    /// <summary>The path to which the vehicle changes lanes after the next node; below 1 for none.</summary>
    public int NextChangeLanePathIndex;

    /// <summary>Whether the path after <see cref="DestinationNode"/> is so short that the light behind it matters already.</summary>
    public bool NextShortPath;
    public PathConnectionType NextPathConnectionType;

    /// <summary>Why <see cref="TrafficAchievedTag"/> was enabled.</summary>
    public AchieveState AchieveState;

    /// <summary>
    /// Sets where the vehicle's new path ends. The distance to there is measured at the end of each frame, but until then the vehicle would
    /// brake as if it were still at the end of its last path.
    /// </summary>
    internal void SetEnd(Vector3 end, Vector3 position)
    {
        Destination = end;
        DistanceToEndOfPath = Vector3.Distance(position, end);
    }
}

public enum AchieveState
{
    Default = 0,

    /// <summary>The vehicle has reached a node that needs handling.</summary>
    Success = 1,

    /// <summary>The vehicle has reached the end of a path that has no node.</summary>
    NoTarget = 2,

    /// <summary>The lane ahead is closed to this vehicle, so it should change to the one beside it.</summary>
    ChangeLane = 3,

    /// <summary>The vehicle has left its path and should return to it before the waypoint that it missed.</summary>
    Backward = 4,

    /// <summary>The vehicle has left its path and should be removed.</summary>
    Cull = 5,
}

/// <summary>Which waypoint of which path a vehicle follows.</summary>
public struct TrafficPathComponent
{
    /// <summary>The point to which the vehicle drives: mostly the current waypoint, moved aside by <see cref="LateralOffset"/>.</summary>
    public Vector3 DestinationWayPoint;

    /// <summary>The waypoint that the vehicle passed last.</summary>
    public Vector3 PreviousDestination;

    /// <summary>Index of the waypoint to which the vehicle drives, among those of its path.</summary>
    public int LocalPathNodeIndex;
    public int CurrentGlobalPathIndex;
    public PathForwardType PathDirection;

    /// <summary>
    /// Mostly that of its path. Where paths cross, the vehicle with the lower one gives way. See <see cref="RightOfWay"/>.
    /// </summary>
    public int Priority;

    /// <summary>Metres to the left. Values below 0 mostly have an effect only on the first waypoint.</summary>
    public float LateralOffset;

    /// <summary>
    /// The direction in which to steer instead of towards the waypoint, for example to stand straight in a parking place; zero for none.
    /// </summary>
    public Vector3 ForceTargetDirection;

    /// <summary>Index of the waypoint that the vehicle passed last.</summary>
    public readonly int SourceLocalNodeIndex => Math.Max(LocalPathNodeIndex - 1, 0);
}

/// <summary>Why a vehicle stands still, and what it knows of the light ahead.</summary>
public struct TrafficStateComponent
{
    public TrafficState TrafficState;
    public TrafficLightCarState TrafficLightCarState;
    public TrafficIdleState TrafficIdleState;

    public readonly bool IsIdle => TrafficIdleState != 0;
}

public enum TrafficState
{
    Default = 0,
    IsWaitingForGreenLight = 1,
    IgnoreTrafficLight = 2,
}

public enum TrafficLightCarState
{
    FarFromLight = 0,
    InRange = 1,
    InRangeAndInitialized = 2,
}

/// <summary>
/// Reasons to stand still. Each is set and cleared by its own system. <see cref="TrafficIdleTag"/> is enabled while there is any.
/// </summary>
[Flags]
public enum TrafficIdleState
{
    Default = 0,
    IsWaitingForGreenLight = 1,
    WaitForChangeLane = 2,
    Parking = 4,
    WaitForEnterArea = 8,
    WaitForExitArea = 16,

    /// <summary>The vehicle pauses at a node.</summary>
    IdleNode = 32,
    NoTarget = 64,
    PublicTransportStop = 128,
    Collided = 256,

    /// <summary>The user has stopped the vehicle by a click.</summary>
    UserCreated = 512,

    /// <summary>The vehicle is at the end of the route on which it was sent.</summary>
    PathComplete = 1024,
}

/// <summary>The side of the coming turn or the lane change: -1 left, 0 straight, others right.</summary>
public struct TrafficTargetDirectionComponent
{
    public int Direction;
}

public struct TrafficTypeComponent
{
    public TrafficGroupType TrafficGroup;
}

/// <summary>On every traffic vehicle.</summary>
public struct TrafficTag;

// The next five tags are requests from one system to a later one. The system that handles a request also disables it.

/// <summary>The vehicle has reached its target, or can't reach it. <see cref="AchieveState"/> tells which.</summary>
public struct TrafficAchievedTag;

/// <summary>The vehicle needs to be moved from the end of its path onto the next path.</summary>
public struct TrafficSwitchTargetNodeRequestTag;

/// <summary>The path after the next node has to be chosen.</summary>
public struct TrafficNextTrafficNodeRequestTag;

/// <summary>The vehicle wants to reserve a place at the node to which it drives, such as a parking place.</summary>
public struct TrafficEnteringTriggerNodeTag;

/// <summary>The vehicle stands at such a place now.</summary>
public struct TrafficEnteredTriggerNodeTag;

/// <summary>Enabled while the vehicle is at a node, whether that has a light or not.</summary>
public struct TrafficAtLightNodeTag;

/// <summary>Enabled while the vehicle has a <see cref="TrafficIdleState"/> for which it stands still.</summary>
public struct TrafficIdleTag;

/// <summary>Enabled while the vehicle changes lanes.</summary>
public struct TrafficChangingLaneEventTag;

/// <summary>On vehicles that choose their path at each node. Disabled while they follow a custom path.</summary>
public struct TrafficDefaultTag;

// The remaining tags are added and removed, not enabled and disabled.

/// <summary>On a vehicle that stands because no path leads on.</summary>
public struct TrafficNoTargetTag;

/// <summary>
/// On a car that was sent somewhere and then released. It may be where only others may drive, such as on a bus lane or in a car park, and
/// leaves it on their paths wherever none is open to it.
/// </summary>
public struct TrafficReleasedTag;

/// <summary>On a vehicle that isn't led along its path by <see cref="TrafficTargetSystem"/>, but by a system for its kind.</summary>
public struct TrafficCustomTargetingTag;

/// <summary>On a car whose next path is chosen by the player.</summary>
public struct TrafficCustomTargetControlTag;

/// <summary>On a vehicle whose path is a rail.</summary>
public struct TrafficRailMovementTag;

/// <summary>On a vehicle that is being slid exactly onto its parking place or stop.</summary>
public struct TrafficAccurateAligmentCustomMovementTag;
