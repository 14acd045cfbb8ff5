namespace Streethaul.Sim.Npc;

/// <summary>How far somebody has got who was sent somewhere: a car or a pedestrian.</summary>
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

/// <summary>Enabled while the new status is still to be reported.</summary>
public struct PathAgentUpdateState;

public sealed class PathAgentConfig
{
    /// <summary>How many searches may run in a frame.</summary>
    public int AgentCount { get; init; } = 50;

    /// <summary>For how many places a search has room from the start.</summary>
    public int BufferSize { get; init; } = 2000;
}
