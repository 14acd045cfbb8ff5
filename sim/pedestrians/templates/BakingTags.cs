namespace Streethaul.Sim.Pedestrians;

/// <summary>Marks templates that still lack the components required by the settings.</summary>
[BakingOnly]
public struct BakingTag;

/// <summary>Marks templates for the baking systems of game code.</summary>
[BakingOnly]
public struct CustomBakingTag;

/// <summary>Marks templates for <see cref="PedestrianEntityEditorBakingSystem"/>.</summary>
[BakingOnly]
public struct PedestrianEntityEditorBakingTag;

public enum AgentType
{
    Pedestrian = 0,
    Car = 1,
}

/// <summary>Marks entities that take part in crowd avoidance, if the city has it.</summary>
[BakingOnly]
public struct CrowdAgentBaking
{
    public AgentType Type;

    /// <summary>Half the size of a car, in metres.</summary>
    public Vector2 Extents;
}
