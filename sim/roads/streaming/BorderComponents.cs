namespace Streethaul.Sim.Roads;

// Roads that are loaded only near the player are divided into square sections. Nodes at the border of a section can't refer to entities
// beyond it, which may not be loaded. They find each other by position hashes.

[Flags]
public enum DynamicConnectionType
{
    /// <summary>Paths lead from the node into another section.</summary>
    StreamingConnection = 1,

    /// <summary>Paths of another section end at the node.</summary>
    ExternalStreamingConnection = 2,
}

/// <summary>For a traffic node with paths across the border of a section.</summary>
public struct TrafficNodeDynamicConnection
{
    public DynamicConnectionType ConnectionType;
    public int PositionHash;
}

/// <summary>For a pedestrian node with links across the border of a section.</summary>
public struct PedestrianSectionData
{
    public int NodeHash;
}

/// <summary>One entry for each link of a pedestrian node at the border, in the same order.</summary>
public struct NodeSectionConnectionDataElement
{
    /// <summary>The hash of the linked node, or -1 if it lies in the same section.</summary>
    public int ConnectedHash;
}
