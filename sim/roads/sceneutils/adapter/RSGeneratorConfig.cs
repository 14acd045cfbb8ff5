namespace Streethaul.Sim.Roads.Runtime;

/// <summary>Settings of road pieces that an <see cref="RSGeneratorBase"/> creates. Metres, degrees and km/h.</summary>
public sealed class RSGeneratorConfig : AssetRecord
{
    public enum WidthType
    {
        FromTemplate = 0,
        Custom = 1,
    }

    public enum CrosswalkOffsetType
    {
        FromTemplate = 0,
        Custom = 1,
    }

    public enum LightType
    {
        FromTemplate = 0,
        Custom = 1,
    }

    /// <summary>Settings for roads whose name contains RoadKeyName, but not ExcludeWord.</summary>
    public struct CustomRoadData
    {
        public string? RoadKeyName;
        public string? ExcludeWord;
        public float SpeedLimit;
        public float DividerWidth;

        /// <summary>Whether <see cref="LaneCount"/> applies. Otherwise, the road has the usual number of lanes.</summary>
        public bool CustomLaneCount;
        public int LaneCount;
        public bool ForceOneway;
        public bool ReverseDirection;
    }

    public Template? RoadSegmentCreatorTemplate;
    public bool stripOutNodes = true;
    public float minStripAngle = 1;
    public float minStripDistance = 20;

    /// <summary>Cars may be spawned along spline roads.</summary>
    public bool generateInnerPathSpawnNodes = true;
    public float minNodeOffsetDistance = 20;
    public bool addPedestrianNode = true;
    public WidthType pedestrianPathWidthType;
    public float pedestrianPathWidth = 1;
    public NodeShapeType nodeShapeType = NodeShapeType.Circle;
    public float crosswalkWidth = 1;
    public float crosswalkHeight = 1;
    public CrosswalkOffsetType crosswalkOffsetType;
    public Vector3 crosswalkOffset = Vector3.UnitX;

    /// <summary>How far walkways along spline roads are moved away from the road.</summary>
    public float lineNodeOffset;

    /// <summary>Distance between two nodes of a walkway along a spline road.</summary>
    public float nodeSpacing = 10;

    /// <summary>Roads whose name contains one of these words have no walkways.</summary>
    public List<string> ignoreNodeRoads = [];
    public LightType crossingLightType;
    public SharedLightStateContainer? sharedLightStateContainer;

    /// <summary>For paths through a junction.</summary>
    public float straightSpeedLimit = 60;
    public float turnSpeedLimit = 30;
    public float splineSpeedLimit;
    public List<CustomRoadData> customDatas = [];
    public bool customStraightRoadSettings = true;

    /// <summary>Finds the first entry that fits the name.</summary>
    public bool GetData(string roadName, out CustomRoadData customRoadData)
    {
        var index = customDatas.FindIndex(data => Contains(roadName, data.RoadKeyName) && !Contains(roadName, data.ExcludeWord));
        customRoadData = index < 0 ? default : customDatas[index];
        return index >= 0;
    }

    public bool GetSpeedLimit(string roadName, out float speedLimit)
    {
        var found = GetData(roadName, out var data);
        speedLimit = data.SpeedLimit;
        return found;
    }

    public bool ShouldAddPedestrianNodes(string? roadName) =>
        addPedestrianNode && !ignoreNodeRoads.Exists(word => Contains(roadName, word));

    static bool Contains(string? name, string? word) =>
        !string.IsNullOrEmpty(name) && !string.IsNullOrEmpty(word) && name.Contains(word, StringComparison.InvariantCultureIgnoreCase);
}
