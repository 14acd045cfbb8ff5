namespace Streethaul.Sim.Roads.Runtime;

/// <summary>
/// Builds a set of streets as authored road pieces. The positions of cuts and
/// junctions are calculated as for streets that are created at run time.
/// </summary>
sealed class AuthoredNetwork(
    Scene scene,
    Template template,
    RoadSceneUtils.SegmentSettings segmentSettings,
    RoadSceneUtils.MultiSplineSettings settings,
    Transform? parent)
{
    const float SamePlace = 0.1f;
    const float SharpBend = 20; // degrees
    const int StepsOfBend = 6;
    const float LeastStep = 0.5f; // metres

    /// <summary>
    /// True if the lines were made from splines. Then they already have a point at each crossing, and many more that only define their
    /// shape.
    /// </summary>
    public bool AreLinesFromSplines { get; init; }

    readonly Dictionary<TrafficNodeData, TrafficNode> nodes = [];
    readonly List<RoadSegmentCreator> result = [];

    /// <summary>
    /// Returns the length of the shortest possible street, in metres. Junctions that are closer to each other become one.
    /// </summary>
    public static float GetShortestStreet(RoadSceneUtils.SegmentSettings settings) =>
        settings.DividerWidth + settings.LaneWidth * settings.LaneCount * 2.1f;

    public List<RoadSegmentCreator> Build(List<RoadSceneUtils.RawPathData> paths)
    {
        var common = new RoadSceneUtils.StraightSegmentSettings(segmentSettings);
        List<RoadSceneUtils.RawPathData> streets =
            [.. paths.Select(path => new RoadSceneUtils.RawPathData(path.Waypoints, path.StraightSegmentSettings ?? common))];
        var plan = RawRoadBuild.Plan(GetPlanSettings(), streets, out var lineSettings);
        foreach (var piece in plan)
        {
            var creator = piece.TempPath is { } line
                ? CreateStreet(piece, line.Waypoints, (RoadSceneUtils.StraightSegmentSettings)lineSettings[piece])
                : CreateCrossroad(piece);
            RoadSceneUtils.SetParent(creator.Transform, parent);
            for (var i = 0; i < piece.NodeCount; i++)
                nodes.Add(piece.Nodes[i], creator.createdTrafficNodes[i]);
            result.Add(creator);
        }
        Join();
        return result;
    }

    RawRoadSettings GetPlanSettings() => new()
    {
        LaneCount = segmentSettings.LaneCount,
        LaneWidth = segmentSettings.LaneWidth,
        DividerWidth = segmentSettings.DividerWidth,
        StripPoints = false,
        FindIntersectionPoints = settings.FindIntersectionPoints && !AreLinesFromSplines,
        RunsOnBehindMergedCrossings = AreLinesFromSplines,
        FindIntersectionInterval = settings.FindIntersectionInterval,
        IntersectionPointMergeDistance = settings.IntersectionPointMergeDistance,
        LengthenLine = settings.LengthenLine,
        EndsBeforeWidestRoad = true,
        CheckOverlap = settings.CheckOverlap,
        OverlapRate = settings.OverlapRate,
        IntersectionOffset = settings.IntersectionOffset,
        MinRoadLength = segmentSettings.LaneWidth * segmentSettings.LaneCount / 2,
    };

    RoadSegmentCreator CreateStreet(RuntimeSegmentCustom piece, List<Vector3> line, RoadSceneUtils.StraightSegmentSettings street)
    {
        var creator = RoadSceneUtils.InstantiateTemplate(scene, template, piece.Position);
        List<RoadSceneUtils.NodeSettings> ends =
            [.. piece.Nodes.Select(node => new RoadSceneUtils.NodeSettings(node.Position, node.Rotation, settings: null, paths: null))];
        return RoadSceneUtils.CreateStraightSegment(
            creator,
            WithPointsBetween(Rounded(WithClearEnds(line), street.CalculatedRouteWidth)),
            street,
            ends);
    }

    /// <summary>Removes points right beside the ends, because the lanes would start or end with a tiny step backwards there.</summary>
    static List<Vector3> WithClearEnds(List<Vector3> line)
    {
        var between =
            line[1..^1].Where(point => Vector3.Distance(point, line[0]) > LeastStep && Vector3.Distance(point, line[^1]) > LeastStep);
        return [line[0], .. between, line[^1]];
    }

    /// <summary>Rounds sharp corners, because the lanes of both directions would touch there.</summary>
    static List<Vector3> Rounded(List<Vector3> line, float reach)
    {
        List<Vector3> points = [line[0]];
        for (var i = 1; i < line.Count - 1; i++)
        {
            var back = line[i - 1] - line[i];
            var ahead = line[i + 1] - line[i];
            if (Angles.Between(-back, ahead) < SharpBend)
            {
                points.Add(line[i]);
                continue;
            }
            var length = Math.Min(reach, Math.Min(back.Length(), ahead.Length()) * 0.45f);
            var start = line[i] + back.Normalized() * length;
            var end = line[i] + ahead.Normalized() * length;
            points.AddRange(Bezier.GetCurvePoints(start, line[i], end, StepsOfBend));
            points.Add(end);
        }
        points.Add(line[^1]);
        return points;
    }

    /// <summary>Cars can be spawned and change lanes only at the points of a street, so long segments get more points.</summary>
    List<Vector3> WithPointsBetween(List<Vector3> line)
    {
        List<Vector3> points = [line[0]];
        for (var i = 1; i < line.Count; i++)
        {
            var steps = Math.Max((int)(Vector3.Distance(line[i - 1], line[i]) * settings.Resolution / 10), 1);
            for (var step = 1; step <= steps; step++)
                points.Add(Vector3.Lerp(line[i - 1], line[i], (float)step / steps));
        }
        return points;
    }

    RoadSegmentCreator CreateCrossroad(RuntimeSegmentCustom piece) =>
        RoadSceneUtils.CreateIntersectionWithTemplate(scene, template, [.. piece.Nodes.Select(GetPlace)], segmentSettings);

    RoadSceneUtils.NodeSettings GetPlace(TrafficNodeData node)
    {
        var nodeSettings = node.GetSettings();
        nodeSettings.Settings!.AddCrosswalk = true;
        nodeSettings.Settings.CrosswalkShapeType = segmentSettings.CrosswalkShapeType;
        nodeSettings.Settings.CrosswalkWidth = segmentSettings.CrosswalkWidth;
        nodeSettings.Settings.CrosswalkHeight = segmentSettings.CrosswalkHeight;
        return nodeSettings;
    }

    /// <summary>
    /// Joins streets with the junctions at their ends, and junctions with each other if the street between them was too short.
    /// </summary>
    void Join()
    {
        foreach (var (planned, node) in nodes)
            if (planned.ConnectedExternalNode is { } partner && nodes.TryGetValue(partner, out var other))
                node.SetMerge(other);
        foreach (var node in nodes.Values)
            if (!node.MergeNode.Exists() && FindTouching(node) is { } other)
                node.SetMerge(other);
    }

    TrafficNode? FindTouching(TrafficNode node) =>
        nodes.Values.FirstOrDefault(other => other.TrafficLightCrossroad != node.TrafficLightCrossroad
            && !other.MergeNode.Exists() && Vector3.Distance(other.Transform.Position, node.Transform.Position) < SamePlace);
}
