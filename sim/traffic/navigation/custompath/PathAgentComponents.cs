namespace Streethaul.Sim.Traffic;

/// <summary>How far a vehicle has got that was sent somewhere.</summary>
public struct PathAgentComponent
{
    public PathStatus Status;
}

public enum PathStatus
{
    Default = 0,
    WaitingForPath = 1,
    AgentNotExist = 2,
    TargetNotExist = 3,
    NotFound = 4,
    Found = 5,
    OnTheWay = 6,
    Complete = 7,
}

/// <summary>Enabled while the vehicle's status is still to be reported.</summary>
public struct PathAgentUpdateState;

public sealed class PathAgentConfig
{
    /// <summary>How many searches may run in a frame.</summary>
    public int AgentCount { get; init; } = 50;

    /// <summary>For how many open paths a search has room from the start.</summary>
    public int BufferSize { get; init; } = 2000;
}

public struct TrafficPathAgentConfigReference
{
    public PathAgentConfig Config;
}
