namespace Streethaul.Sim.Traffic;

/// <summary>One node of a route, to which its vehicles drive.</summary>
public struct FixedRouteNodeElement
{
    /// <summary>The road node at which the lane starts; Null while its section isn't loaded.</summary>
    public Entity TrafficNodeEntity;
    public Vector3 Position;
    public Quaternion Rotation;

    /// <summary>The path on which the position lies, or -1.</summary>
    public int PathKey;

    /// <summary>The waypoint after the position, if that lies in the middle of its path.</summary>
    public int CustomLocalTargetWaypointIndex;

    /// <summary>Whether a vehicle of the route can be spawned here now.</summary>
    public bool IsAvailable;
    public FixedRouteNodeType NodeType;

    /// <summary>Speed limit for the lane change that starts here, in metres per second; 0 for none.</summary>
    public float CustomSpeedLimit;

    public readonly bool IsChangeLaneNode => NodeType == FixedRouteNodeType.ChangeLane;
}

public enum FixedRouteNodeType : byte
{
    Default = 0,

    /// <summary>The vehicle changes to a lane beside its own.</summary>
    ChangeLane = 1,
    PathPoint = 2,
}

/// <summary>How far a vehicle has got on its route.</summary>
public struct TrafficFixedRouteComponent
{
    /// <summary>Holds the route's <see cref="FixedRouteNodeElement"/>s.</summary>
    public Entity RouteEntity;

    /// <summary>
    /// Index of the node to which the vehicle drives. On a route found by a search, the node at which the vehicle's present lane starts.
    /// </summary>
    public int RouteNodeIndex;
    public int RouteLength;
    public FixedRouteSettings Settings;
    public PathfindingStatus PathfindingStatus;

    public readonly bool PathFinding => PathfindingStatus != PathfindingStatus.Disabled;
    public readonly bool FinishedPath => RouteLength == 0 || RouteNodeIndex >= RouteLength - 1 && !LoopPath;
    public readonly bool LoopPath => Settings.HasFlag(FixedRouteSettings.LoopPath);

    /// <summary>Whether the route ends at a point of its last path, and not at a node.</summary>
    public bool CustomPointAgent
    {
        readonly get => Settings.HasFlag(FixedRouteSettings.CustomPointAgent);
        set => Set(FixedRouteSettings.CustomPointAgent, value);
    }

    public bool StartFromChangeLane
    {
        readonly get => Settings.HasFlag(FixedRouteSettings.StartFromChangeLane);
        set => Set(FixedRouteSettings.StartFromChangeLane, value);
    }

    void Set(FixedRouteSettings setting, bool value) => Settings = value ? Settings | setting : Settings & ~setting;
}

[Flags]
public enum FixedRouteSettings : byte
{
    None = 0,
    LoopPath = 1,
    CustomPointAgent = 2,
    StartFromChangeLane = 4,
}

/// <summary>The state of the search for a vehicle's route.</summary>
public enum PathfindingStatus : byte
{
    Disabled = 0,
    Waiting = 1,
    OnWay = 2,
}

/// <summary>Enabled on vehicles that follow a route instead of choosing their next path at each node.</summary>
public struct TrafficFixedRouteTag;

/// <summary>The route to which a vehicle belongs. It outlives the vehicle, so that the route no longer counts a removed one.</summary>
public struct TrafficFixedRouteLinkComponent : IOutlivesEntity
{
    public Entity RouteEntity;
}
