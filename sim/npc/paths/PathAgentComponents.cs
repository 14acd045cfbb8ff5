namespace Streethaul.Sim.Npc;

/// <summary>Progress of a car or pedestrian on a chosen route.</summary>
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

/// <summary>Enabled while a new status has yet to be reported.</summary>
public struct PathAgentUpdateState;

public sealed class PathAgentConfig
{
    /// <summary>Greatest number of requests that are handled in a frame.</summary>
    public int AgentCount { get; init; } = 50;

    /// <summary>Initial capacity of a search, in nodes.</summary>
    public int BufferSize { get; init; } = 2000;
}
