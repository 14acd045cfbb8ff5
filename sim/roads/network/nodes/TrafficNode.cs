namespace Streethaul.Sim.Roads;

/// <summary>
/// One end of an authored road segment: the edge of a crossroad, the end of a road, or a joint. Its forward axis points out of the segment.
/// Its inner lanes start here and run into the segment, its external lanes run out of it to the node of the neighbour. Traffic keeps
/// right, so the inner lanes lie on the node's left, at -x.
/// </summary>
public sealed class TrafficNode : SceneComponent
{
    public enum ExternalConnectionType
    {
        /// <summary>The node goes on through external paths.</summary>
        Path = 0,

        /// <summary>The node stands at the same place as its neighbour, and traffic goes on directly on the neighbour's lanes.</summary>
        MergeNode = 1,
    }

    /// <summary>Largest squared distance between two merged nodes.</summary>
    public const float MaxMergeDistanceSq = 9;

    float dividerWidth;
    int externalLaneCount = 1;

    public TrafficLightCrossroad? TrafficLightCrossroad { get; set; }
    public TrafficLightHandler? TrafficLightHandler { get; set; }
    public TrafficNodeCrosswalk? TrafficNodeCrosswalk { get; set; }

    /// <summary>Makes the external paths that are created automatically.</summary>
    public Template? PathTemplate { get; set; }
    public Transform? PathParent { get; set; }
    public ExternalConnectionType ExternalConnection { get; set; }
    public TrafficNode? MergeNode { get; internal set; }

    /// <summary>Inner lanes, nearest to the middle of the road first.</summary>
    public List<LaneArray> Lanes { get; set; } = [];
    public List<LaneArray> ExternalLanes { get; set; } = [];

    /// <summary>How many lanes the node should have. The lists may be shorter: a lane without a path is missing.</summary>
    public LaneCountType LaneCountType { get; set; }
    public int LaneCount { get; set; } = 1;
    public int ExternalLaneCount { get => LaneCountType == LaneCountType.Custom ? externalLaneCount : LaneCount; set => externalLaneCount = value; }
    public float LaneWidth { get; set; } = 3.8f;
    public float DividerWidth { get => IsOneWay ? 0 : dividerWidth; set => dividerWidth = value; }

    public float ChanceToSpawn { get; set; } = 1;
    public float Weight { get; set; } = 1;
    public float CustomAchieveDistance { get; set; }
    public TrafficNodeDirectionType LightType { get; set; } = TrafficNodeDirectionType.Right;
    public TrafficNodeType TrafficNodeType { get; set; }
    public bool HasCrosswalk { get; set; } = true;
    public bool IsOneWay { get; set; }

    /// <summary>Of the two ends of a one-way road, the one where cars leave it.</summary>
    public bool IsEndOfOneWay { get; set; }

    /// <summary>Automatic connection leaves the node alone.</summary>
    public bool LockPathAutoCreation { get; set; }

    internal bool AutoPathIsCreated { get; set; }
    public TrafficNodeSubNodeType SubNodeType { get; internal set; }

    /// <summary>The node's place in the list of the generator that works on it.</summary>
    public int TempCreatorLocalIndex { get; set; }

    public int TotalLaneCount => IsOneWay ? IsEndOfOneWay ? ExternalLaneCount : LaneCount : LaneCount + ExternalLaneCount;
    public bool HasRightLanes => !(IsOneWay && IsEndOfOneWay);
    public bool HasLeftLanes => !IsOneWay || IsEndOfOneWay;
    public bool IgnoreEmptyLanes => TrafficNodeType == TrafficNodeType.DestroyVehicle;
    public bool HasSubNodes => SubNodeType != TrafficNodeSubNodeType.None;
    public bool MergeNodeMode => ExternalConnection == ExternalConnectionType.MergeNode;
    public bool NodeIsMerged => MergeNodeMode && MergeNode.Exists() && MergeNode.MergeNodeMode && MergeNode.MergeNode == this;
    public string CrossroadName => TrafficLightCrossroad?.Object.Name ?? "NaN";

    /// <summary>Half the width of the road at the node.</summary>
    public float CalculatedRouteWidth => this.GetLayout().HalfWidth;
}
