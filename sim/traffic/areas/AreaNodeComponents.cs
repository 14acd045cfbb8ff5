namespace Streethaul.Sim.Traffic;

/// <summary>A traffic node that belongs to an area with a queue of its own, such as a car park.</summary>
public struct TrafficAreaNode
{
    public TrafficAreaNodeType TrafficAreaNodeType;
    public Entity AreaEntity;
}

[Flags]
public enum TrafficAreaNodeType
{
    Default = 1,
    Enter = 2,

    /// <summary>Here cars wait to be let in.</summary>
    Queue = 4,
    Exit = 8,
}

/// <summary>On a node of an area: the car that has just reached this node.</summary>
public struct TrafficAreaEntryNodeComponent
{
    public Entity TrafficEntity;
}

/// <summary>Enabled on a node until the car in its <see cref="TrafficAreaEntryNodeComponent"/> has been processed.</summary>
public struct TrafficAreaProcessEnteredNodeTag;
