namespace Streethaul.Sim.Roads;

/// <summary>
/// One end of an authored road segment: the edge of a crossroad, the end of a road, or a joint. Its forward axis points out of the segment.
/// Its inner lanes start here and run into the segment, its external lanes run out of it to the node of the neighbour. Traffic keeps
/// right, so the inner lanes lie on the node's left, at -x.
/// </summary>
public sealed class TrafficNode : SceneComponent, IBakeRoad
{
    public enum ExternalConnectionType
    {
        /// <summary>The node goes on through external paths.</summary>
        Path = 0,

        /// <summary>The node stands at the same place as its neighbour, and traffic goes on directly on the neighbour's lanes.</summary>
        MergeNode = 1,
    }

    /// <summary>How nodes are joined to their neighbours.</summary>
    public record struct AutoConnectionSettings
    {
        /// <summary>Spacing of the waypoints on the way to the neighbour, 0 for none.</summary>
        public float WaypointStepOffset;

        /// <summary>A node that sees no neighbour straight ahead also looks up and down.</summary>
        public bool MultiAngleRaycast;

        /// <summary>Up or down, in degrees.</summary>
        public float Angle;

        /// <summary>0 for any distance.</summary>
        public float MaxConnectionLength;
        public bool ConnectCrosswalks;

        /// <summary>Cars may appear at the waypoints on the way.</summary>
        public bool ExternalSubNodes;

        /// <summary>Also finds a node that stands at the same place.</summary>
        public bool CloseRaycast;

        /// <summary>Nodes nearer than the merge distance are merged, not joined by paths.</summary>
        public bool AllowMerge;
        public float MergeDistance;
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
    [HideInView] public ExternalConnectionType ExternalConnection { get; set; }
    public TrafficNode? MergeNode { get; internal set; }

    /// <summary>Inner lanes, nearest to the middle of the road first.</summary>
    public List<LaneArray> Lanes { get; set; } = [];
    public List<LaneArray> ExternalLanes { get; set; } = [];

    /// <summary>How many lanes the node should have. The lists may be shorter: a lane without a path is missing.</summary>
    public LaneCountType LaneCountType { get; set; }
    public int LaneCount { get; set; } = 1;

    public int ExternalLaneCount
    {
        get => LaneCountType == LaneCountType.Custom ? externalLaneCount : LaneCount;
        set => externalLaneCount = value;
    }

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
    [HideInView] public int TempCreatorLocalIndex { get; set; }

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

    /// <summary>Cars of a direction obey a light here: -1 on the external lanes, 1 on the inner ones.</summary>
    public bool HasLight(int laneDirection) =>
        LightType.HasFlag(laneDirection < 0 ? TrafficNodeDirectionType.Left : TrafficNodeDirectionType.Right)
        && TrafficLightHandler.Exists()
        && TrafficLightHandler.HasLight();

    public void Bake() => this.Complete();

    /// <summary>
    /// The node with which it was merged goes on through paths again. Otherwise baking would lead cars to where this one was.
    /// </summary>
    public override void DestroyNow()
    {
        if (IsDestroyed)
            return;
        this.UnselectMerge(auto: true, makeDefaultConnection: true);
        base.DestroyNow();
    }
}
