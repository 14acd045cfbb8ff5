using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Samples.Demos;

/// <summary>The relations of a path to other paths of the same road piece.</summary>
public sealed class BakedData
{
    public readonly List<Path> NeighboardsPaths = [];
    public readonly List<Path> ParallelPaths = [];

    /// <summary>Whether at least one waypoint admits another kind of traffic than the path.</summary>
    public bool CustomNode;
}

public sealed class CrossroadData
{
    public readonly List<TrafficLightObjectAuthoring> Lights = [];
}

public sealed class ConnectedNodeData
{
    public readonly List<Path> Paths = [];
}

/// <summary>A walkway between two nodes. Two walkways are equal if they have the same ends, in any order.</summary>
public sealed class ConnectionEdge : IEquatable<ConnectionEdge>
{
    public PedestrianNode? Node1, Node2;

    public bool Equals(ConnectionEdge? other) =>
        other is not null && (Node1 == other.Node1 && Node2 == other.Node2 || Node1 == other.Node2 && Node2 == other.Node1);

    public override bool Equals(object? obj) => Equals(obj as ConnectionEdge);
    public override int GetHashCode() => Node1.Exists() && Node2.Exists() ? Node1.GetHashCode() + Node2.GetHashCode() : 0;
}

public sealed class PathBakedDictionary : AbstractSerializableDictionary<Path, BakedData>;
public sealed class CrossroadDataDictionary : AbstractSerializableDictionary<TrafficLightCrossroad, CrossroadData>;
public sealed class ConnectedNodeDataDictionary : AbstractSerializableDictionary<TrafficNode, ConnectedNodeData>;
