namespace Streethaul.Sim.Pedestrians;

/// <summary>The template still lacks what the settings ask for.</summary>
[BakingOnly]
public struct BakingTag;

/// <summary>Offers the template to the baking systems of a game.</summary>
[BakingOnly]
public struct CustomBakingTag;

/// <summary>Offers the template to PedestrianEntityEditorBakingSystem.</summary>
[BakingOnly]
public struct PedestrianEntityEditorBakingTag;

public enum AgentType
{
    Pedestrian = 0,
    Car = 1,
}

/// <summary>The entity takes part in crowd avoidance, if the city has it.</summary>
[BakingOnly]
public struct CrowdAgentBaking
{
    public AgentType Type;

    /// <summary>A car's, in metres.</summary>
    public Vector2 Extents;
}
