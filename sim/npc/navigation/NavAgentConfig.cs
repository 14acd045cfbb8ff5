namespace Streethaul.Sim.Npc;

/// <summary>How pedestrians follow planned paths, and when they plan again. Times are in seconds, distances in metres.</summary>
public sealed record NavAgentConfig
{
    /// <summary>Least time between two requests of one pedestrian.</summary>
    public float UpdateFrequency { get; init; } = 1;

    /// <summary>Distance at which a corner or the end of the path is reached.</summary>
    public float MaxDistanceToTargetNode { get; init; } = 0.3f;

    /// <summary>A pedestrian who has touched a car for longer than this gives up his path.</summary>
    public float MaxCollisionTime { get; init; } = 1;

    /// <summary>
    /// Least time before the same car makes a pedestrian plan again while he follows a path. With local avoidance, this counts for all
    /// cars.
    /// </summary>
    public float RecalcFrequency { get; init; } = 1;

    // Cars beyond these distances are no obstacles.
    public float MaxDistanceToObstacleSQ { get; init; } = 10 * 10;
    public float MaxHeightDiff { get; init; } = 10;

    /// <summary>Whether pedestrians give up a path whose next corner is far away although its end is near.</summary>
    public bool RevertTargetSupport { get; init; } = true;
    public float RevertSteeringTargetDistance { get; init; } = 15;
    public float RevertEndTargetRemainingDistance { get; init; } = 6;

    /// <summary>
    /// With local avoidance, a car must have moved this far before it makes a pedestrian plan again while he follows a path.
    /// </summary>
    public float ObstacleThresholdDistanceSQ { get; init; } = 0.25f * 0.25f;
}

public struct NavAgentConfigReference
{
    public NavAgentConfig Config;
}

public sealed class NavAgentConfigAuthoring : RecordConfigAuthoring<NavAgentConfigReference, NavAgentConfig>
{
    public override NavAgentConfigReference CreateConfig(NavAgentConfig blobRef) => new() { Config = blobRef };
}
