using Streethaul.Sim.Roads.Runtime;

namespace Streethaul.Sim.Roads;

/// <summary>Templates and values that the creators of road pieces share. Metres, degrees and km/h.</summary>
public sealed class RoadSegmentCreatorConfig : AssetRecord
{
    public Template? TrafficNodeTemplate { get; set; }
    public Template? PedestrianNodeTemplate { get; set; }
    public Template? PathTemplate { get; set; }
    public LightTemplatesDataDictionary LightTemplates { get; } = [];
    public Template? PedestrianLightTemplate { get; set; }

    // The first values of a new creator.
    public float CrossroadWidth { get; set; } = 12;
    public float SubTrafficNodeDistanceFromCenter { get; set; } = 14;
    public float LaneWidth { get; set; } = 3.8f;
    public bool CustomSubLaneWidth { get; set; }
    public float SubLaneWidth { get; set; } = 3.8f;

    /// <summary>The first settings of a new creator's paths. The creator gets a copy.</summary>
    public SegmentPathSettings Paths { get; } = new();
    public Vector3 PathCorner1Offset { get => Paths.pathCorner1Offset; set => Paths.pathCorner1Offset = value; }
    public float StraightRoadPathSpeedLimit { get => Paths.straightRoadPathSpeedLimit; set => Paths.straightRoadPathSpeedLimit = value; }
    public int WayPointStraightRoadCount { get => Paths.wayPointStraightRoadCount; set => Paths.wayPointStraightRoadCount = value; }
    public TurnCurveType TurnCurveType { get => Paths.turnCurveType; set => Paths.turnCurveType = value; }
    public float TurnRoadPathSpeedLimit { get => Paths.turnRoadPathSpeedLimit; set => Paths.turnRoadPathSpeedLimit = value; }
    public int WayPointTurnCurveCount { get => Paths.wayPointTurnCurveCount; set => Paths.wayPointTurnCurveCount = value; }

    /// <summary>The first settings of a new creator's crosswalks. The creator gets a copy.</summary>
    public SegmentCrosswalkSettings Crosswalks { get; } = new();
    public Vector3 CrossWalkOffset { get => Crosswalks.customCrossWalkOffset; set => Crosswalks.customCrossWalkOffset = value; }
    public NodeShapeType CrossWalkNodeShape { get => Crosswalks.crossWalkNodeShape; set => Crosswalks.crossWalkNodeShape = value; }
    public float PedestrianRouteWidth { get => Crosswalks.pedestrianRouteWidth; set => Crosswalks.pedestrianRouteWidth = value; }
    public float CrosswalkNodeWidth { get => Crosswalks.crosswalkNodeWidth; set => Crosswalks.crosswalkNodeWidth = value; }
    public float CrosswalkNodeHeight { get => Crosswalks.crosswalkNodeHeight; set => Crosswalks.crosswalkNodeHeight = value; }
    public PedestrianCornerConnectionType PedestrianCornerConnectionType
    {
        get => Crosswalks.pedestrianCornerConnectionType;
        set => Crosswalks.pedestrianCornerConnectionType = value;
    }
    public bool ConnectCrosswalks { get => Crosswalks.connectCrosswalks; set => Crosswalks.connectCrosswalks = value; }
    public CrosswalkConnectionType CrosswalkConnectionType
    {
        get => Crosswalks.crosswalkConnectionType;
        set => Crosswalks.crosswalkConnectionType = value;
    }
    public float LineInterval { get => Crosswalks.lineInterval; set => Crosswalks.lineInterval = value; }
    public float LineNodeChanceSpawn { get => Crosswalks.lineNodeChanceSpawn; set => Crosswalks.lineNodeChanceSpawn = value; }

    public bool AddPedestrianLights { get; set; } = true;
    public bool AddTrafficLights { get; set; } = true;

    /// <summary>The settings of added nodes that don't copy another node.</summary>
    public TempNodeSettings? NewNodeSettings { get; set; }

    // Placing pieces on a grid and on the ground.
    public bool SnapSegmentPosition { get; set; }

    /// <summary>If true, pieces are placed between the lines of the grid, not on them.</summary>
    public bool AddHalfOffset { get; set; } = true;
    public float CustomSnapSize { get; set; } = 1;
    public float SnapSurfaceOffset { get; set; }
    public float SnapRaycastStartHeight { get; set; } = 100;
    public int SnapLayerMask { get; set; } = -1;

    /// <summary>How many lanes can leave a node together as a new road.</summary>
    public int ExtrudeLaneCount { get; set; } = 1;
    public TrafficNodeDirectionType PathDirection { get; set; } = TrafficNodeDirectionType.Right;

    // Straight roads.
    public float MinStripAngle { get; set; } = 1;
    public float MinStripDistance { get; set; } = 20;
    public float MinSpawnNodeOffset { get; set; } = 15;

    /// <summary>
    /// If true, the walkways of pieces of type <see cref="RoadSegmentType.CustomSegment"/> are updated when a node has moved.
    /// </summary>
    public bool AutoRecalculateCrosswalk { get; set; } = true;

    /// <summary>For road networks that are created from a set of curves.</summary>
    public RoadSceneUtils.MultiSplineSettings Network { get; } = new();

    /// <summary>Is set as the number of points on ten metres, but returned as the number on one metre.</summary>
    public float Resolution { get => Network.Resolution / 10; set => Network.Resolution = value; }
    public float IntersectionOffset { get => Network.IntersectionOffset; set => Network.IntersectionOffset = value; }
    public bool CheckOverlap { get => Network.CheckOverlap; set => Network.CheckOverlap = value; }
    public float OverlapRate { get => Network.OverlapRate; set => Network.OverlapRate = value; }
    public float IntersectionPointMergeDistance
    {
        get => Network.IntersectionPointMergeDistance;
        set => Network.IntersectionPointMergeDistance = value;
    }
    public bool FindIntersectionPoints { get => Network.FindIntersectionPoints; set => Network.FindIntersectionPoints = value; }
    public float FindIntersectionInterval { get => Network.FindIntersectionInterval; set => Network.FindIntersectionInterval = value; }
    public float LengthenLine { get => Network.LengthenLine; set => Network.LengthenLine = value; }
    public bool DestroySourceAfterGeneration { get; set; }
    public bool StripNodes { get; set; } = true;
    public bool GenerateSpawnNodes { get; set; } = true;

    // What the road editor does automatically.

    /// <summary>If true, a dragged end of a road is merged with another end near it.</summary>
    public bool AutoMergeNodes { get; set; } = true;
    public bool AutoMoveMergedNodes { get; set; } = true;
    public bool SelectAfterCreation { get; set; } = true;

    /// <summary>If true, a new piece is placed on the ground below it.</summary>
    public bool SnapOnCreate { get; set; } = true;

    /// <summary>If true, the paths between two pieces are updated while an end of one of them is dragged.</summary>
    public bool AutoRecalculateExternalPaths { get; set; } = true;

    /// <summary>If true, a junction is built where a lane between joined pieces splits into several paths.</summary>
    public bool autoGenerateCrossing = true;

    /// <summary>What else is done with a new straight road.</summary>
    public AdditionalStraightRoadSettings AdditionalSettings { get; set; }

    /// <summary>If true, the rays that search for the ground are shown.</summary>
    public bool DebugCast { get; set; }

    /// <summary>Which objects snap to a grid while they are dragged.</summary>
    public SnapObjectType SnapObjectType { get; set; } = SnapObjectType.All;
    public bool AutoSnapPosition { get; set; }
    public bool AddHalfOffsetObject { get; set; } = true;
    public float AutoSnapCustomSize { get; set; } = 1;
    public bool AutoRoundRotation { get; set; }

    /// <summary>In degrees.</summary>
    public int RoundAngle { get; set; } = 10;

    /// <summary>The keys of the road editor, by what they do.</summary>
    public HotkeyDictionary HotkeyDictionary { get; } = new() { ["RotateRoad"] = Key.CapsLock, ["SelectNode"] = Key.R };

    /// <summary>While this key is held, a click adds to the selection.</summary>
    public Key ActionKey { get; set; } = Key.LeftShift;

    public Key GetKey(string dataKey, Key defaultKey) => HotkeyDictionary.GetKey(dataKey, defaultKey);

    readonly List<ParkingLineSettingsContainer> parkingLineConfigs = [];
    public int SelectedParkingPresetIndex { get; set; }

    /// <summary>The selected preset for parking places.</summary>
    public ParkingLineSettingsContainer? GetParkingLineConfig =>
        SelectedParkingPresetIndex >= 0 && SelectedParkingPresetIndex < parkingLineConfigs.Count
            ? parkingLineConfigs[SelectedParkingPresetIndex]
            : null;

    public IReadOnlyList<ParkingLineSettingsContainer> ParkingLineConfigs => parkingLineConfigs;

    public void AddParkingConfig(ParkingLineSettingsContainer? parkingLineSettings) => parkingLineConfigs.TryToAdd(parkingLineSettings);

    public void RemoveParkingConfig(ParkingLineSettingsContainer? parkingLineSettings) =>
        parkingLineConfigs.TryToRemove(parkingLineSettings);

    public void ClearParkingConfigs() => parkingLineConfigs.Clear();

    public string[] GetParkingConfigNames() => [.. parkingLineConfigs.Select(preset => preset.Name)];
}

/// <summary>Templates of light posts, by the number of their directions.</summary>
public sealed class LightTemplatesDataDictionary : AbstractSerializableDictionary<LightTemplateType, Template>;
