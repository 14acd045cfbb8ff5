namespace Streethaul.Sim.Roads;

/// <summary>
/// The data from which a line of parking places is created. Choose the road that leads to it, create entry and exit paths for the first
/// place by <see cref="ParkingTemplates.CreateTempParkingPaths"/>, then call <see cref="ParkingLines.CreateParkingLine"/>.
/// </summary>
public sealed class SegmentParking
{
    public ParkingConfigType parkingConfigType;

    /// <summary>The name under which the piece's own preset is saved for other pieces.</summary>
    public string configName = "";

    /// <summary>The piece's own preset.</summary>
    public ParkingLineSettingsContainer tempParkingLineSettings = new();

    public ParkingConnectionSourceType parkingConnectionSourceType;

    /// <summary>For a connection to a path: cars leave this path to park, and come back to it.</summary>
    public Path? parkingSourcePath;

    /// <summary>For a connection to nodes: the one from which cars come to park. If it is the only one, they also leave to it.</summary>
    public TrafficNode? sourceTrafficNode;

    /// <summary>For a connection to two nodes: the one to which cars leave.</summary>
    public TrafficNode? targetTrafficNode;
    public ParkingConnectionLaneType connectionLaneType;
    public int connectionLaneIndex;

    /// <summary>Changes by hand to the paths that lead into single places.</summary>
    public ParkingOffsets enterPathOffsets = new();

    /// <summary>Changes by hand to the paths that lead out of single places.</summary>
    public ParkingOffsets exitPathOffsets = new();

    public readonly List<ParkingLineData> lineDatas = [];

    public bool HasParkingConnectionData => parkingConnectionSourceType switch
    {
        ParkingConnectionSourceType.Path => parkingSourcePath.Exists(),
        ParkingConnectionSourceType.Node => sourceTrafficNode.Exists() && targetTrafficNode.Exists(),
        ParkingConnectionSourceType.SingleNode => sourceTrafficNode.Exists(),
        _ => false,
    };

    /// <summary>The node from which cars drive to a place.</summary>
    internal TrafficNode EnterNode =>
        (parkingConnectionSourceType == ParkingConnectionSourceType.Path ? parkingSourcePath!.SourceTrafficNode : sourceTrafficNode)!;

    /// <summary>The node to which cars drive from a place.</summary>
    internal TrafficNode? ExitNode =>
        parkingConnectionSourceType == ParkingConnectionSourceType.SingleNode ? sourceTrafficNode : targetTrafficNode;
}

/// <summary>How far control nodes of single places were moved by hand: in metres, relative to the road piece.</summary>
public sealed class ParkingOffsets
{
    readonly Dictionary<(int Place, int Node), Vector3> offsets = [];

    public Vector3 this[int place, int node]
    {
        get => offsets.GetValueOrDefault((place, node));
        set => offsets[(place, node)] = value;
    }

    public IEnumerable<(int Place, int Node, Vector3 Offset)> All => offsets.Select(one => (one.Key.Place, one.Key.Node, one.Value));

    public void Clear() => offsets.Clear();

    /// <summary>After a control node was added to all paths, or removed, this keeps the offsets at their own nodes.</summary>
    public void AddNode(int index) => Renumber(node => node < index ? node : node + 1);
    public void RemoveNode(int index) => Renumber(node => node == index ? null : node < index ? node : node - 1);

    void Renumber(Func<int, int?> numberOf)
    {
        var old = offsets.ToArray();
        offsets.Clear();
        foreach (var (key, offset) in old)
            if (numberOf(key.Node) is { } node)
                offsets[(key.Place, node)] = offset;
    }

    /// <summary>Removes all offsets if the line has become shorter.</summary>
    internal void Fit(int placeCount)
    {
        if (offsets.Keys.Any(key => key.Place >= placeCount))
            Clear();
    }

    public ParkingOffsets Clone()
    {
        var clone = new ParkingOffsets();
        foreach (var (key, offset) in offsets)
            clone.offsets[key] = offset;
        return clone;
    }
}

/// <summary>A finished line of parking places, with everything that is needed to create it again.</summary>
public sealed class ParkingLineData
{
    public required ParkingLineSettings ParkingLineSettings { get; init; }
    public ParkingConnectionSourceType ConnectionSourceType { get; init; }
    public Path? SourcePath { get; init; }
    public TrafficNode? SourceTrafficNode { get; init; }
    public TrafficNode? TargetTrafficNode { get; init; }
    public TempParkingPathData? SavedEnterPath { get; set; }
    public TempParkingPathData? SavedExitPath { get; set; }
    public required ParkingOffsets EnterPathOffsets { get; init; }
    public required ParkingOffsets ExitPathOffsets { get; init; }

    /// <summary>The traffic nodes of the places.</summary>
    public List<TrafficNode> LineData { get; } = [];

    /// <summary>Where pedestrians get into the cars. The caller has to link them to a walkway.</summary>
    public List<PedestrianNode> PedestrianNodes { get; } = [];
}

/// <summary>The entry or exit path of a line, relative to the road piece.</summary>
public sealed record TempParkingPathData(List<TempParkingPathNodeData> Nodes, TrafficGroupMask TrafficGroupMask);

public readonly record struct TempParkingPathNodeData(
    Vector3 LocalPosition,
    float SpeedLimit,
    bool BackwardDirection,
    TrafficGroupMask TrafficGroupMask);
