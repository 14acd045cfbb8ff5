namespace Streethaul.Sim.Roads;

/// <summary>
/// Creates a piece of road with its nodes, lanes, crosswalks, walkways and lights: set the fields, then call Create. The other files in
/// this folder offer further operations. Lengths are in metres, angles in degrees.
/// </summary>
public sealed class RoadSegmentCreator : SceneComponent
{
    public const int MinCrossRoadDirectionCount = 3;
    public const int MaxCrossRoadDirectionCount = 4;

    /// <summary>Templates and shared values.</summary>
    public RoadSegmentCreatorConfig roadSegmentCreatorConfig = new();
    public TrafficLightCrossroad? trafficLightCrossroad;

    /// <summary>Creates the nodes, paths and walkways of a roundabout instead of this creator.</summary>
    public ICustomCreator? customCreator;

    [HideInView] public RoadSegmentType roadSegmentType;

    // Number of lanes in each direction.
    public int laneCount = 1;

    /// <summary>A custom straight road can have different numbers of lanes in its two directions.</summary>
    [ShowIf(nameof(IsCustomStraight))] public LaneCountType laneCountType;
    [ShowIf(nameof(IsCustomStraight))] public int backwardLaneCount = 1;
    public float customLaneWidth = 4;

    /// <summary>Width of the strip between the two directions, in custom pieces and roundabouts.</summary>
    [HideIf(nameof(HasFixedShape))] public float dividerWidth;

    // Side roads of merging pieces.
    [ShowIf(nameof(HasSideLaneCount))] public int subLaneCount = 1;
    [ShowIf(nameof(HasSideRoads))] public bool customSubLaneWidth;
    [ShowIf(nameof(HasSideRoads))] public float subLaneWidth = 3.8f;

    /// <summary>Whether the main road of a junction is one-way, instead of its side roads.</summary>
    [ShowIf(nameof(HasOneWayArms))] public bool flipSubLaneNode;

    // One-way roads.
    [ShowIf(nameof(IsCustomStraight))] public bool oneWay;
    [ShowIf(nameof(IsOneWay))] public bool shouldRevertDirection;

    /// <summary>For each one-way arm of a junction: true if cars leave the junction through it.</summary>
    [ShowIf(nameof(HasOneWayArms))] public List<bool> isEnterOfOneWay = [true, false];

    // Positions of the nodes.
    [ShowIf(nameof(IsCrossRoad))] public int directionCount = 4;
    [ShowIf(nameof(HasFixedShape))] public float crossroadWidth = 12;
    [ShowIf(nameof(HasSideRoads))] public float subTrafficNodeDistanceFromCenter = 14;
    [ShowIf(nameof(HasFixedShape))] public float trafficNodeOffset1, trafficNodeOffset2;
    [ShowIf(nameof(CanSlope))] public float trafficNodeHeight1, trafficNodeHeight2;
    [ShowIf(nameof(IsTurnRoad))] public float additionalLocalAngle1, additionalLocalAngle2;

    // Nodes that are added one by one.
    [ShowIf(nameof(IsFree))] public bool customTrafficNodeSettings;
    public NewNodeSettingsType newNodeSettingsType;
    public int copySelectedIndex;

    /// <summary>
    /// Whether the paths of a custom segment are created again when a node is moved. The road editor sets this to false as soon as one of
    /// the paths is changed by hand.
    /// </summary>
    [HideIf(nameof(IsCustomStraight))] public bool autoRecalculateCrossroad;

    /// <summary>Pairs of nodes that get no automatic paths.</summary>
    public List<IgnoredConnection> ignoreConnections = [];

    /// <summary>Which end of a custom straight road is placed on the ground, or both.</summary>
    [ShowIf(nameof(IsCustomStraight))] public StraightRoadNode straightRoadSelectedNodeIndex;

    /// <summary>Whether dragged nodes keep their height. Otherwise, they follow the ground.</summary>
    public bool lockYAxisMove = true;

    /// <summary>Whether nodes that follow the ground do so in steps.</summary>
    public bool roundYPosition = true;

    /// <summary>The height of such a step, in metres.</summary>
    public float roundYValue = 0.25f;

    // A road that is placed on the ground gets a new control node where the slope changes.
    [ShowIf(nameof(IsCustomStraight))] public float angleThreshold = 2; // degrees
    [ShowIf(nameof(IsCustomStraight))] public float minWaypointOffset = 1; // metres

    /// <summary>Whether cars may be spawned along a custom straight road.</summary>
    [ShowIf(nameof(IsCustomStraight))] public bool generateSpawnNodes;

    public SegmentPathSettings Paths { get; internal set; } = new();
    public SegmentCrosswalkSettings Crosswalks { get; internal set; } = new();
    public SegmentLightSettings Lights { get; } = new();
    public SegmentParking Parking { get; } = new();

    // The created parts. The parents contain nothing else.
    public Transform TrafficNodeParent => field ??= CreateParent("TrafficNodes");
    public Transform CornerNodes => field ??= CreateParent("CornerNodes");
    public Transform TrafficLights => field ??= CreateParent("TrafficLights");
    public Transform PedestrianLights => field ??= CreateParent("PedestrianLights");
    public readonly List<TrafficNode> createdTrafficNodes = [];
    public readonly List<TrafficNode> createdSubLaneTrafficNodes = [];
    public readonly List<PedestrianNode> cornerPedestrianNodes = [];
    public readonly List<TrafficLightObject> createdLights = [];

    /// <summary>One for each created light, in the same order.</summary>
    public readonly List<LightObjectBindingData> lightBinding = [];

    /// <summary>Paths that only the creator uses. The first one is the middle line of a custom straight road.</summary>
    public readonly List<Path?> tempCustomPaths = [];

    /// <summary>The node count of pieces that aren't custom. <see cref="CreateTrafficNodeCount"/> works for all pieces.</summary>
    internal int createTrafficNodeCount;
    internal bool customRoadSegmentCreated;

    // The selection in the road editor.

    /// <summary>-1 for none.</summary>
    [HideInView] public int selectedTrafficNodeIndex = -1;

    /// <summary>Index among all paths that lead from the selected node into the piece.</summary>
    [HideInView] public int selectedPathIndex = -1;

    /// <summary>How far each node has been dragged. Empty if none is being dragged.</summary>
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

    // Conditions under which some of the settings above have an effect.

    /// <summary>Whether the nodes lie where the settings say. Those of other pieces are moved one by one, or lie round a ring.</summary>
    bool HasFixedShape => !IsCustom(includeStraight: true) && roadSegmentType != RoadSegmentType.Roundabout;
    bool CanSlope => HasFixedShape && IsStraightRoad;
    bool HasSideRoads => roadSegmentType
        is RoadSegmentType.MergeCrossRoad or RoadSegmentType.MergeStraightRoad or RoadSegmentType.MergeCrossRoadToOneWayRoad;

    /// <summary>Unless the ends of a free piece keep their own lanes, those with fewer lanes than others count as side roads.</summary>
    bool HasSideLaneCount => HasSideRoads || IsFree && !customTrafficNodeSettings;
    bool HasOneWayArms => roadSegmentType == RoadSegmentType.MergeCrossRoadToOneWayRoad;
    bool IsOneWay => roadSegmentType is RoadSegmentType.OneWayStraight or RoadSegmentType.OneWayTurn || IsCustomStraight && oneWay;
    bool IsFree => roadSegmentType == RoadSegmentType.CustomSegment;

    /// <summary>Whether every lane gets at least one path, even where the rules for turns allow none.</summary>
    public bool CheckMissing => IsCrossRoad || roadSegmentType == RoadSegmentType.MergeStraightRoad;

    public int TrafficNodeCount => createdTrafficNodes.Count;

    /// <summary>
    /// The number of nodes of any piece. A custom piece has those that were added to it, whatever <see cref="createTrafficNodeCount"/>
    /// says.
    /// </summary>
    public int CreateTrafficNodeCount => IsCustom(includeStraight: true) ? TrafficNodeCount : createTrafficNodeCount;
    public RoadSegment? RoadSegment => Get<RoadSegment>();

    Transform CreateParent(string name) => Object.Scene.Create(name, Object).Transform;
}

/// <summary>Creates pieces with a special shape. It belongs to the same object as the creator.</summary>
public interface ICustomCreator
{
    void Create();
    void ProcessCrosswalkConnections();
}
