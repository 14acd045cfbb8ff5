namespace Streethaul.Sim.Roads.Runtime;

/// <summary>
/// Adds lanes, turns, crosswalks and walkways to road pieces. Serves one thread at a time, so each builder of roads has its own.
/// </summary>
public sealed partial class RuntimeGenerationUtils
{
    readonly RecordSource records;
    readonly PathShapes shapes;
    readonly StraightSegments straights;
    readonly CrossroadPaths crossroadPaths;
    readonly CrossroadCorners corners;
    readonly PedestrianLines pedestrianLines;

    public RuntimeGenerationUtils(RuntimeGenerationPool? pool = null)
    {
        records = new RecordSource(pool);
        shapes = new PathShapes(records);
        pedestrianLines = new PedestrianLines(records);
        straights = new StraightSegments(records, pedestrianLines);
        crossroadPaths = new CrossroadPaths(shapes);
        corners = new CrossroadCorners(pedestrianLines);
    }

    /// <summary>
    /// Joins road ends by a junction. The end of an existing road looks into the junction, so its copy is turned round to look out of it.
    /// </summary>
    public RuntimeSegmentCustom GenerateAutoCrossroad(List<TrafficNodeData> nodes, SharedLightStateContainer? lightStateContainer,
        GenerationSettings settings, bool exists)
    {
        var segment = records.Segment();
        segment.LightStateContainer = lightStateContainer;
        foreach (var _ in nodes)
            segment.Nodes.Add(records.TrafficNode());
        segment.AddNodesNonAlloc(nodes, exists);
        GenerateAutoCrossroad(segment, settings);
        return segment;
    }

    public RuntimeSegmentCustom GenerateAutoCrossroad(
        List<RoadSceneUtils.NodeSettings> nodes,
        SharedLightStateContainer? lightStateContainer,
        GenerationSettings settings)
    {
        var segment = records.Segment();
        segment.LightStateContainer = lightStateContainer;
        segment.AddNodes(nodes, ignoreEmptyPaths: true);
        GenerateAutoCrossroad(segment, settings);
        return segment;
    }

    /// <summary>Replaces all paths and pedestrian nodes of a junction.</summary>
    public void GenerateAutoCrossroad(RuntimeSegmentCustom segment, GenerationSettings settings)
    {
        segment.AllPaths.Clear();
        segment.DestroyPedestrianNodes();
        crossroadPaths.AddTo(segment, settings);
        if (segment.NodeCount == 1)
            return;
        Vector3 sum = default;
        foreach (var node in segment.Nodes)
            sum += node.Position;
        segment.Position = sum / segment.NodeCount;
        corners.AddTo(segment, settings);
    }

    /// <summary>Creates a straight piece without lanes, which can still be cut.</summary>
    public RuntimeSegmentCustom GetTempStraight(PathData centreLine, RoadSceneUtils.BaseSettings settings) =>
        straights.GetTempStraight(centreLine, settings);

    public static void CutSegment(RuntimeSegmentCustom segment, TrafficNodeData node, float distance) =>
        StraightSegments.CutSegment(segment, node, distance);

    /// <summary>Shortens the centre line at both ends.</summary>
    public static void CutSegment(RuntimeSegmentCustom segment, float startOffset, float endOffset) =>
        StraightSegments.CutSegment(segment, startOffset, endOffset);

    public void GenerateStraightSegmentFromTempPath(RuntimeSegmentCustom segment, RoadSceneUtils.StraightSegmentSettings settings) =>
        straights.GenerateFromTempPath(segment, settings);

    /// <summary>The speed limit is in metres a second.</summary>
    public void GenerateStraightSegment(RuntimeSegmentCustom segment, List<Vector3> centrePoints,
        RoadSceneUtils.StraightSegmentSettings settings, float speedLimit) =>
        straights.Generate(segment, centrePoints, settings, speedLimit);

    /// <summary>Creates a path on which cars turn round: from an external lane at the free end of a road, else from an own lane.</summary>
    public PathData CreateUTurnPath(TrafficNodeData node, int lane, bool external, int waypointCount = 9) =>
        shapes.CreateUTurnPath(node, lane, external, waypointCount);

    /// <summary>Start and end of a path through a junction, from an own lane of the first node to an external lane of the second.</summary>
    public static (Vector3 Start, Vector3 End) GetLaneConnectionPoints(
        TrafficNodeData current,
        TrafficNodeData next,
        int sourceLane,
        int nextLane) =>
        PathShapes.GetLaneConnectionPoints(current, next, sourceLane, nextLane);

    /// <summary>Adds waypoints along a curve with three or four control points.</summary>
    public static void CreateCurvedPath(PathData path, ReadOnlySpan<Vector3> controlPoints, int waypointCount = 9) =>
        PathShapes.AddCurve(path, controlPoints, waypointCount);

    /// <summary>
    /// Creates linked pedestrian nodes along a line, but not at its ends. A positive offset lies to the right of its direction.
    /// </summary>
    public List<PedestrianNodeData> CreatePedestrianLine(
        RuntimeSegmentCustom segment,
        List<Vector3> line,
        float spacing,
        float width,
        float lateralOffset) =>
        pedestrianLines.Create(segment, line, spacing, width, lateralOffset);
}
