namespace Streethaul.Sim.Traffic;

/// <summary>In the buffer of a route: one place that its vehicles head for.</summary>
public struct FixedRouteNodeElement
{
    /// <summary>Where the lane starts; none while its section isn't loaded.</summary>
    public Entity TrafficNodeEntity;
    public Vector3 Position;
    public Quaternion Rotation;

    /// <summary>The path on which the place lies, or -1.</summary>
    public int PathKey;

    /// <summary>The waypoint after the place, if it lies in the middle of its path.</summary>
    public int CustomLocalTargetWaypointIndex;

    /// <summary>A vehicle of the route may appear here now.</summary>
    public bool IsAvailable;
    public FixedRouteNodeType NodeType;

    /// <summary>For the lane change that starts here, in metres a second; 0 for none.</summary>
    public float CustomSpeedLimit;

    public readonly bool IsChangeLaneNode => NodeType == FixedRouteNodeType.ChangeLane;
}

public enum FixedRouteNodeType : byte
{
    Default = 0,

    /// <summary>The vehicle leaves its lane for one beside it.</summary>
    ChangeLane = 1,
    PathPoint = 2,
}

/// <summary>How far a vehicle has got on its route.</summary>
public struct TrafficFixedRouteComponent
{
    /// <summary>Holds the route's <see cref="FixedRouteNodeElement"/>s.</summary>
    public Entity RouteEntity;

    /// <summary>The place ahead.</summary>
    public int RouteNodeIndex;
    public int RouteLength;
    public FixedRouteSettings Settings;
    public PathfindingStatus PathfindingStatus;

    public readonly bool PathFinding => PathfindingStatus != PathfindingStatus.Disabled;
    public readonly bool FinishedPath => RouteLength == 0 || RouteNodeIndex >= RouteLength - 1 && !LoopPath;
    public readonly bool LoopPath => Settings.HasFlag(FixedRouteSettings.LoopPath);

    /// <summary>The route ends at a point behind its last node.</summary>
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

/// <summary>The search for a vehicle's way.</summary>
public enum PathfindingStatus : byte
{
    Disabled = 0,
    Waiting = 1,
    OnWay = 2,
}

/// <summary>Enabled on vehicles that follow their route instead of choosing their way.</summary>
public struct TrafficFixedRouteTag;

/// <summary>Outlives a vehicle, so that its route gets the place back.</summary>
public struct TrafficFixedRouteLinkComponent : IOutlivesEntity
{
    public Entity RouteEntity;
}
