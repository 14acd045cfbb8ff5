namespace Streethaul.Sim.Roads;

/// <summary>
/// Makes one piece of road with its nodes, lanes, crosswalks, walkways and lights: set the fields, then call Create.
/// The files beside this one hold what can be done with a piece, one topic each. Metres and degrees.
/// </summary>
public sealed class RoadSegmentCreator : SceneComponent
{
    public const int MinCrossRoadDirectionCount = 3;
    public const int MaxCrossRoadDirectionCount = 4;

    /// <summary>Templates and shared values.</summary>
    public RoadSegmentCreatorConfig roadSegmentCreatorConfig = new();
    public TrafficLightCrossroad? trafficLightCrossroad;

    /// <summary>Lays the walkways in place of the creator.</summary>
    public ICustomCreator? customCreator;

    [HideInView] public RoadSegmentType roadSegmentType;

    // Lanes of each direction.
    public int laneCount = 1;

    /// <summary>The two directions of a custom straight road have their own counts.</summary>
    public LaneCountType laneCountType;
    public int backwardLaneCount = 1;
    public float customLaneWidth = 4;

    /// <summary>Between the two directions, in custom pieces.</summary>
    public float dividerWidth;

    // Side roads of merging pieces.
    public int subLaneCount = 1;
    public bool customSubLaneWidth;
    public float subLaneWidth = 3.8f;

    /// <summary>The main road of a crossroad is one-way, not its side roads.</summary>
    public bool flipSubLaneNode;

    // One-way roads.
    public bool oneWay;
    public bool shouldRevertDirection;

    /// <summary>Of the one-way arms of a crossroad: whether cars leave through the arm.</summary>
    public List<bool> isEnterOfOneWay = [true, false];

    // Where the nodes stand.
    public int directionCount = 4;
    public float crossroadWidth = 12;
    public float subTrafficNodeDistanceFromCenter = 14;
    public float trafficNodeOffset1, trafficNodeOffset2;
    public float trafficNodeHeight1, trafficNodeHeight2;
    public float additionalLocalAngle1, additionalLocalAngle2;

    // Nodes that are added one by one.
    public bool customTrafficNodeSettings;
    public NewNodeSettingsType newNodeSettingsType;
    public int copySelectedIndex;

    /// <summary>
    /// For custom segments: the paths between the nodes are laid anew when one of
    /// these has been moved. Off once a path has been changed by hand.
    /// </summary>
    public bool autoRecalculateCrossroad;

    /// <summary>Automatic paths leave these pairs of nodes out.</summary>
    public List<IgnoredConnection> ignoreConnections = [];

    /// <summary>Which end of a custom straight road is laid on the ground.</summary>
    public StraightRoadNode straightRoadSelectedNodeIndex;

    // Dragged nodes keep their height, or go to that of the ground in steps.
    public bool lockYAxisMove = true;
    public bool roundYPosition = true;
    public float roundYValue = 0.25f; // m

    // When a road is laid on the ground, it gets a new control node where the slope changes.
    public float angleThreshold = 2; // degrees
    public float minWaypointOffset = 1; // m

    /// <summary>Cars may appear along a custom straight road.</summary>
    public bool generateSpawnNodes;

    public SegmentPathSettings Paths { get; internal set; } = new();
    public SegmentCrosswalkSettings Crosswalks { get; internal set; } = new();
    public SegmentLightSettings Lights { get; } = new();
    public SegmentParking Parking { get; } = new();

    // What has been made. The parents hold nothing else.
    public Transform TrafficNodeParent => field ??= CreateParent("TrafficNodes");
    public Transform CornerNodes => field ??= CreateParent("CornerNodes");
    public Transform TrafficLights => field ??= CreateParent("TrafficLights");
    public Transform PedestrianLights => field ??= CreateParent("PedestrianLights");
    public readonly List<TrafficNode> createdTrafficNodes = [];
    public readonly List<TrafficNode> createdSubLaneTrafficNodes = [];
    public readonly List<PedestrianNode> cornerPedestrianNodes = [];
    public readonly List<TrafficLightObject> createdLights = [];

    /// <summary>One for each of the created lights.</summary>
    public readonly List<LightObjectBindingData> lightBinding = [];

    /// <summary>Lines that only the creator knows. The first one is the middle of a custom straight road.</summary>
    public readonly List<Path?> tempCustomPaths = [];
    internal int createTrafficNodeCount;
    internal bool customRoadSegmentCreated;

    // What somebody works on.

    /// <summary>-1 for none.</summary>
    [HideInView] public int selectedTrafficNodeIndex = -1;

    /// <summary>Counts through all paths that lead from the selected node into the piece.</summary>
    [HideInView] public int selectedPathIndex = -1;

    /// <summary>How far each node has been dragged. Empty while nothing is.</summary>
    [HideInView] public Vector3[] NodeOffsets = [];

    public Action<TrafficNode> OnTrafficNodeAdd = static _ => { };
    public Action<TrafficNode> OnTrafficNodeRemove = static _ => { };
    public Action<Path?> OnPathSelectionChangedEvent = static _ => { };

    public bool IsCrossRoad => roadSegmentType
        is RoadSegmentType.DefaultCrossRoad or RoadSegmentType.MergeCrossRoad or RoadSegmentType.MergeCrossRoadToOneWayRoad;
    public bool IsStraightRoad => roadSegmentType
        is RoadSegmentType.StraightRoad
            or RoadSegmentType.MergeStraightRoad
            or RoadSegmentType.OneWayStraight
            or RoadSegmentType.CustomStraightRoad;
    public bool IsTurnRoad => roadSegmentType is RoadSegmentType.TurnRoad or RoadSegmentType.OneWayTurn;
    public bool IsCustomStraight => roadSegmentType == RoadSegmentType.CustomStraightRoad;
    public bool IsCustom(bool includeStraight) => roadSegmentType == RoadSegmentType.CustomSegment || includeStraight && IsCustomStraight;

    /// <summary>Every lane gets at least one path, whatever the rules for turns say.</summary>
    public bool CheckMissing => IsCrossRoad || roadSegmentType == RoadSegmentType.MergeStraightRoad;

    public int TrafficNodeCount => createdTrafficNodes.Count;
    public int CreateTrafficNodeCount => IsCustom(includeStraight: true) ? TrafficNodeCount : createTrafficNodeCount;
    public RoadSegment? RoadSegment => Get<RoadSegment>();

    Transform CreateParent(string name) => Object.Scene.Create(name, Object).Transform;
}

/// <summary>A component beside the creator that knows a piece's shape better.</summary>
public interface ICustomCreator
{
    void Create();
    void ProcessCrosswalkConnections();
}
