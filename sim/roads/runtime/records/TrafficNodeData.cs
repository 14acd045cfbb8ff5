namespace Streethaul.Sim.Roads.Runtime;

/// <summary>
/// One end of a road piece that was created at run time. It looks out of its piece along the road. Its own lanes lead into the piece, its
/// external lanes out of it. Cars that enter the piece see them on their right and left, which explains some names.
/// </summary>
public sealed class TrafficNodeData : IRoadEnd
{
    const float DefaultLaneWidth = 4;

    public RuntimeSegmentCustom? Owner;

    /// <summary>The end of the neighbouring piece that continues this road.</summary>
    public TrafficNodeData? ConnectedExternalNode;

    /// <summary>The end of the crosswalk beside the external lanes.</summary>
    public PedestrianNodeData? CrosswalkNodeLeft;

    /// <summary>The end of the crosswalk beside the own lanes.</summary>
    public PedestrianNodeData? CrosswalkNodeRight;
    public TrafficNodeType NodeType;

    /// <summary>Lies on the road's centre line.</summary>
    public Vector3 Position;
    public Quaternion Rotation;
    public LaneCounts LaneCountData = new(1, 1);
    public float LaneWidth = DefaultLaneWidth;
    public float DividerWidth;
    public bool IsOneWay { get; set; }

    /// <summary>A one-way road leaves its piece here, so the node has external lanes only.</summary>
    public bool IsEndOfOneWay;
    public bool AddPedestrianNodes = true;
    public bool AddCrosswalk = true;

    /// <summary>Offset from the road's edge: x outwards, y up, z out of the piece.</summary>
    public Vector3 CrosswalkOffset;

    /// <summary>The light group that cars obey here; -1 for none.</summary>
    public int LightIndex = -1;
    public float ChanceToSpawn = 1;
    public float Weight = 1;

    /// <summary>Why cars may not enter the own lanes, in words for people who look for the reason; null if they may.</summary>
    public string? WhyClosed;

    /// <summary>Distance in metres at which the node counts as reached; 0 for the car's own value.</summary>
    public float CustomAchieveDistance;

    public int LocalNodeIndex;

    /// <summary>Index of the node's first path in the list AllPaths of its piece.</summary>
    public int MinLocalPathIndex;

    /// <summary>Index after that of the node's last path in the same list.</summary>
    public int MaxLocalPathIndex;

    /// <summary>Index of the joint at which this end lies. Set by the road manager; -1 for none.</summary>
    public int CrosswalkIndex { get; set; } = -1;

    /// <summary>
    /// The end is the second one at its joint. So the crosswalk's sides are those of the first one, which looks in the opposite direction.
    /// </summary>
    public bool InverseCrosswalk { get; set; }

    public TrafficNodeData() { }

    public TrafficNodeData(RuntimeSegmentCustom owner, int localNodeIndex, RoadSceneUtils.NodeSettings settings) =>
        Init(owner, localNodeIndex, settings);

    public TrafficNodeData(RuntimeSegmentCustom owner, int localNodeIndex, RoadSceneUtils.BaseSettings settings) =>
        Init(owner, localNodeIndex, settings);

    public TrafficNodeData(RuntimeSegmentCustom owner, int localNodeIndex, TrafficNodeData source, bool inverse) =>
        Init(owner, localNodeIndex, source, inverse);

    /// <summary>The number of own lanes. Setting it changes both sides.</summary>
    public int LaneCount
    {
        get => LaneCountData.Own;
        set => LaneCountData = new LaneCounts(value, value);
    }

    public int ExternalLaneCount => LaneCountData.External;
    public int TotalLaneCount => Lanes.Total;

    /// <summary>Whether there are more lanes on one side than on the other. It isn't a number of lanes.</summary>
    public bool CustomLaneCount => LaneCountData.Own != LaneCountData.External;
    public int PathCount => MaxLocalPathIndex - MinLocalPathIndex;

    /// <summary>Whether the node has own lanes. They lie on its left, and on the right of a driver who enters the piece.</summary>
    public bool HasRightLanes => !IsOneWay || !IsEndOfOneWay;

    /// <summary>Whether the node has external lanes. They lie on its right, and on the left of a driver who enters the piece.</summary>
    public bool HasLeftLanes => !IsOneWay || IsEndOfOneWay;

    /// <summary>Distance from the centre line to the road's edge.</summary>
    public float CalculatedRouteWidth => Lanes.HalfWidth;
    public Vector3 Forward => Vector3.Transform(Vector3.UnitZ, Rotation);
    public Vector3 Right => Vector3.Transform(Vector3.UnitX, Rotation);

    internal LaneLayout Lanes =>
        new(LaneCountData.Own, LaneCountData.External, LaneWidth, DividerWidth, IsOneWay, IsEndOfOneWay);

    int IRoadEnd.GetLaneCount(bool external) => TrafficNodeDataExtension.GetLaneCount(this, external);

    public void Init(RuntimeSegmentCustom owner, int localNodeIndex, RoadSceneUtils.NodeSettings settings)
    {
        Position = settings.Position;
        Rotation = settings.Rotation;
        Init(owner, localNodeIndex, settings.Settings ?? new RoadSceneUtils.BaseSettings());
    }

    public void Init(RuntimeSegmentCustom owner, int localNodeIndex, RoadSceneUtils.BaseSettings settings)
    {
        Owner = owner;
        LocalNodeIndex = localNodeIndex;
        LaneCount = settings.LaneCount;
        if (settings.CustomLaneCount != default)
            LaneCountData = settings.CustomLaneCount;
        LaneWidth = settings.LaneWidth;
        DividerWidth = settings.DividerWidth;
        IsOneWay = settings.IsOneWay;
        IsEndOfOneWay = settings.IsEndOfOneWay;
        AddPedestrianNodes = settings.AddPedestrianNodes;
        AddCrosswalk = settings.AddCrosswalk;
        CrosswalkOffset = settings.CrosswalkOffset;
    }

    public void Init(RuntimeSegmentCustom owner, int localNodeIndex, TrafficNodeData source, bool inverse)
    {
        Owner = owner;
        LocalNodeIndex = localNodeIndex;
        source.Clone(this, inverse);
    }

    public void Clear()
    {
        Owner = null;
        ConnectedExternalNode = null;
        CrosswalkNodeLeft = null;
        CrosswalkNodeRight = null;
        NodeType = TrafficNodeType.Default;
        Position = default;
        Rotation = default;
        LaneCount = 1;
        LaneWidth = DefaultLaneWidth;
        DividerWidth = 0;
        IsOneWay = false;
        IsEndOfOneWay = false;
        AddPedestrianNodes = true;
        AddCrosswalk = true;
        CrosswalkOffset = default;
        LightIndex = -1;
        ChanceToSpawn = 1;
        Weight = 1;
        WhyClosed = null;
        CustomAchieveDistance = 0;
        LocalNodeIndex = 0;
        MinLocalPathIndex = 0;
        MaxLocalPathIndex = 0;
        CrosswalkIndex = -1;
        InverseCrosswalk = false;
    }
}
