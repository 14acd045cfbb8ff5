namespace Streethaul.Sim.Roads;

// Nodes at the border of a section can't name those beyond it, which may not be there. They find each other by hashes of their places.

[Flags]
public enum DynamicConnectionType
{
    /// <summary>Paths lead from the node into another section.</summary>
    StreamingConnection = 1,

    /// <summary>Paths of another section end at the node.</summary>
    ExternalStreamingConnection = 2,
}

/// <summary>On a traffic node whose paths cross a border.</summary>
public struct TrafficNodeDynamicConnection
{
    public DynamicConnectionType ConnectionType;
    public int PositionHash;
}

/// <summary>On a pedestrian node with links across a border.</summary>
public struct PedestrianSectionData
{
    public int NodeHash;
}

/// <summary>In that node's buffer, one for each of its links in the same order.</summary>
public struct NodeSectionConnectionDataElement
{
    /// <summary>The hash of the linked node, or -1 if it lies in the same section.</summary>
    public int ConnectedHash;
}
