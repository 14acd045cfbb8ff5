namespace Streethaul.Sim.Npc;

/// <summary>How people follow planned paths, and when they plan anew. Times in seconds, distances in metres.</summary>
public sealed record NavAgentConfig
{
    /// <summary>Least time between two plans of one person.</summary>
    public float UpdateFrequency { get; init; } = 1;

    /// <summary>Closer than this, a corner or the end of the path is reached.</summary>
    public float MaxDistanceToTargetNode { get; init; } = 0.3f;

    /// <summary>Whoever pushes against something for longer gives the path up.</summary>
    public float MaxCollisionTime { get; init; } = 1;

    /// <summary>Least time until the same car makes somebody plan again.</summary>
    public float RecalcFrequency { get; init; } = 1;

    // Cars beyond are no obstacle.
    public float MaxDistanceToObstacleSQ { get; init; } = 10 * 10;
    public float MaxHeightDiff { get; init; } = 10;

    /// <summary>Give a path up whose next corner is far while its end is near.</summary>
    public bool RevertTargetSupport { get; init; } = true;
    public float RevertSteeringTargetDistance { get; init; } = 15;
    public float RevertEndTargetRemainingDistance { get; init; } = 6;

    /// <summary>How far the obstacle must have moved.</summary>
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
