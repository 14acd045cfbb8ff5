namespace Streethaul.Sim.Npc;

public enum NpcType
{
    Default = 0,
    Player = 1,
    Pedestrian = 2,
    Npc = 3,
}

/// <summary>Present on every entity that walks.</summary>
public struct NpcTypeComponent
{
    public NpcType Type;
}
