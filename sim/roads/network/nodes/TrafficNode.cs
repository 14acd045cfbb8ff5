namespace Streethaul.Sim.Roads;

/// <summary>
/// One end of an authored road piece: the edge of a junction, the end of a road, or a place where two pieces meet. Its forward axis points
/// out of the piece. Its inner lanes start here and lead into the piece; its external lanes lead out of it to the neighbouring node.
/// Traffic keeps right, so the inner lanes lie on the node's left, at -x.
/// </summary>
public sealed class TrafficNode : SceneComponent, IBakeRoad
{
    public enum ExternalConnectionType
    {
        /// <summary>The node is connected by external paths.</summary>
        Path = 0,

        /// <summary>The node has the same position as its neighbour, and traffic continues directly on the neighbour's lanes.</summary>
        MergeNode = 1,
    }

    /// <summary>How nodes are connected with their neighbours.</summary>
    public record struct AutoConnectionSettings
    {
        /// <summary>Distance between the waypoints on a path to the neighbour; 0 for none.</summary>
        public float WaypointStepOffset;

        /// <summary>Whether to search upwards and downwards as well if there is no neighbour straight ahead.</summary>
        public bool MultiAngleRaycast;

        /// <summary>Slope of the search direction, in degrees.</summary>
        public float Angle;

        /// <summary>0 for any distance.</summary>
        public float MaxConnectionLength;
        public bool ConnectCrosswalks;

        /// <summary>Whether cars may be spawned at the waypoints between the nodes.</summary>
        public bool ExternalSubNodes;

        /// <summary>Whether a neighbour at the same position is found as well.</summary>
        public bool CloseRaycast;

        /// <summary>Whether nodes that are closer than the merge distance are merged, instead of being connected by paths.</summary>
        public bool AllowMerge;
        public float MergeDistance;
    }

    /// <summary>Largest squared distance between two merged nodes, in square metres.</summary>
    public const float MaxMergeDistanceSq = 9;

    float dividerWidth;
    int externalLaneCount = 1;

    public TrafficLightCrossroad? TrafficLightCrossroad { get; set; }
    public TrafficLightHandler? TrafficLightHandler { get; set; }
    public TrafficNodeCrosswalk? TrafficNodeCrosswalk { get; set; }

    /// <summary>The template for external paths that are created automatically.</summary>
    public Template? PathTemplate { get; set; }
    public Transform? PathParent { get; set; }
    [HideInView] public ExternalConnectionType ExternalConnection { get; set; }
    public TrafficNode? MergeNode { get; internal set; }

    /// <summary>Inner lanes, starting at the middle of the road.</summary>
    public List<LaneArray> Lanes { get; set; } = [];
    public List<LaneArray> ExternalLanes { get; set; } = [];

    /// <summary>Same: there are as many external lanes as inner ones. Custom: <see cref="ExternalLaneCount"/> has its own value.</summary>
    public LaneCountType LaneCountType { get; set; }

    /// <summary>How many inner lanes the node should have. <see cref="Lanes"/> can be shorter if the last ones have no paths.</summary>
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

    /// <summary>Whether this is the end of a one-way road at which cars leave it.</summary>
    public bool IsEndOfOneWay { get; set; }

    /// <summary>Whether the node is excluded from automatic connection.</summary>
    public bool LockPathAutoCreation { get; set; }

    internal bool AutoPathIsCreated { get; set; }
    public TrafficNodeSubNodeType SubNodeType { get; internal set; }

    /// <summary>The node's slot in the creator of its road piece.</summary>
    [HideInView] public int TempCreatorLocalIndex { get; set; }

    public int TotalLaneCount => IsOneWay ? IsEndOfOneWay ? ExternalLaneCount : LaneCount : LaneCount + ExternalLaneCount;

    /// <summary>Whether the node has inner lanes. They lie on its left, and on the right of a driver who enters the piece.</summary>
    public bool HasRightLanes => !(IsOneWay && IsEndOfOneWay);

    /// <summary>Whether the node has external lanes. They lie on its right, and on the left of a driver who enters the piece.</summary>
    public bool HasLeftLanes => !IsOneWay || IsEndOfOneWay;
    public bool IgnoreEmptyLanes => TrafficNodeType == TrafficNodeType.DestroyVehicle;
    public bool HasSubNodes => SubNodeType != TrafficNodeSubNodeType.None;
    public bool MergeNodeMode => ExternalConnection == ExternalConnectionType.MergeNode;
    public bool NodeIsMerged => MergeNodeMode && MergeNode.Exists() && MergeNode.MergeNodeMode && MergeNode.MergeNode == this;
    public string CrossroadName => TrafficLightCrossroad?.Object.Name ?? "NaN";

    /// <summary>Half the width of the road at the node.</summary>
    public float CalculatedRouteWidth => this.GetLayout().HalfWidth;

    /// <summary>True if cars of this direction obey a light here: -1 for the external lanes, 1 for the inner ones.</summary>
    public bool HasLight(int laneDirection) =>
        LightType.HasFlag(laneDirection < 0 ? TrafficNodeDirectionType.Left : TrafficNodeDirectionType.Right)
        && TrafficLightHandler.Exists()
        && TrafficLightHandler.HasLight();

    public void Bake() => this.Complete();

    /// <summary>
    /// Connects the merged node by paths again. Otherwise, baking would lead cars to where this node was.
    /// </summary>
    public override void DestroyNow()
    {
        if (IsDestroyed)
            return;
        this.UnselectMerge(auto: true, makeDefaultConnection: true);
        base.DestroyNow();
    }
}
