namespace Streethaul.Sim.Roads.Runtime;

/// <summary>
/// Base of generators that turn other descriptions of roads, such as drawn streets, into road pieces. It has the settings of the
/// conversion, and stores which piece was created from which road. A derived class for each kind of description reads the roads.
/// </summary>
public abstract class RSGeneratorBase : SceneComponent
{
    public readonly record struct CrossingConnectionData(ISplineRoad ConnectedSplineRoad, TrafficNode ConnectedNode, bool ByEnd);
    public readonly record struct GeneratedData(RSSceneBinding SceneSegment, int Hash);
    public readonly record struct ErrorMessage(RSSceneBinding SceneSegment, string Message);

    protected const float MinRecalcNodeDistance = 0.01f;
    protected const float ConnectionOffset = 1;

    public RoadParent? roadParent;
    public RSGeneratorConfig config = new();
    public List<RSTemplateBinding> customTemplates = [];
    public float minRoadLength = 12;
    public float segmentOffset;

    // For derived classes that calculate the number of lanes from the width of a road.
    public bool autoLaneCount = true;
    public float laneWidth = 4;
    public float laneThreshold = 1;
    public float minLaneWidth = 0.01f;
    public bool autoRecalculateRoads = true;
    public List<string> ignoreRoadNames = [];

    // Results of the last conversion.
    public readonly List<RSSceneBinding> lockedSegments = [];
    public readonly List<ErrorMessage> failedSegments = [];
    public readonly List<RSSceneBinding> duplicateHashSegments = [];
    public readonly List<SceneObject> notFoundObjects = [];
    public readonly List<SceneObject> ignoredObjects = [];
    public readonly List<TrafficNode> deadEndNodes = [];
    public readonly List<GeneratedData> generatedSegments = [];
    protected readonly List<RoadSegmentCreator> splineRoads = [];
    protected readonly Dictionary<ICrossingRoad, List<CrossingConnectionData>> crossings = [];

    // Pieces and their sources, by the position hashes of the sources or by the objects themselves.
    protected readonly Dictionary<SceneObject, RoadSegmentCreator> templateBinding = [];
    protected readonly Dictionary<int, RSSceneBinding> sceneRSObjects = [];
    protected readonly Dictionary<int, IRoadObject> sceneSourceRoadObjects = [];
    protected readonly Dictionary<SceneObject, RSSceneBinding> objectToRSBinding = [];
    protected readonly Dictionary<SceneObject, RoadSegmentCreator> createdTemplates = [];

    public Scene? sourceRoadScene;
    public Transform? sourceRoadParent;
    public bool moveToSubscene;
    public RSSceneBinding? lastUpdatedBinding;

    /// <summary>The component that marks a road that is to be converted.</summary>
    public abstract Type RoadType { get; }
    public virtual Type? CustomTemplateType => null;
    public virtual Type? CustomTemplateIgnoreType => null;
    public Template? RoadTemplate => config.RoadSegmentCreatorTemplate;
    public bool AutoRecalculateRoads => autoRecalculateRoads;
}

/// <summary>Road objects are identified by their positions, which are rounded to a metre.</summary>
public static class RSGeneratorExtension
{
    public const float HashSize = 1;

    public static int GetHash(Vector3 position, float hashSize = HashSize) => HashMapHelper.GetHashMapPosition(position, hashSize);

    public static HashCell GetHashPosition(Vector3 position, float hashSize = HashSize) =>
        HashMapHelper.GetHashPosition(position, hashSize);
}
