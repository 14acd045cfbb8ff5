/*
 * Turns a centre line into a road piece in two stages. GetTempStraight places the two end nodes
 * and keeps the line as TempPath, CutSegment may then shorten it, and GenerateFromTempPath builds
 * the lanes from what is left and drops the line. Generate can also be called directly with
 * points, for a piece that already has its two nodes. It shifts the line sideways once per lane,
 * hands the paths to the segment, and adds crosswalks and walkways last. The nodePaths buffer is
 * shared by these calls, so one instance can't build two pieces at once.
 */
namespace Streethaul.Sim.Roads.Runtime;

/// <summary>
/// Creates road pieces with two ends from centre lines. The first node looks back from the start of the line, and its lanes run along the
/// line; those of the second node run back.
/// </summary>
sealed class StraightSegments(RecordSource records, PedestrianLines lines)
{
    readonly List<PathData> nodePaths = [];

    public RuntimeSegmentCustom GetTempStraight(PathData centreLine, RoadSceneUtils.BaseSettings settings)
    {
        var points = centreLine.Waypoints;
        var segment = records.Segment();
        // Five points give index 2; with only two points the index is 1, which is the end of the
        // line.
        segment.Position = points[points.Count / 2];
        // The line isn't copied here, so later cuts also shorten the caller's list of waypoints.
        segment.TempPath = centreLine;
        for (var i = 0; i < 2; i++)
        {
            var node = records.TrafficNode();
            node.Init(segment, i, settings);
            var isStart = i == 0;
            var outwards = RoadUtils.GetTangent(points, isStart) * (isStart ? -1 : 1);
            node.SetPositionAndRotation(isStart ? points[0] : points[^1], Rotations.Look(outwards));
            segment.Nodes.Add(node);
        }
        // The two ends of a one-way piece must differ: if IsEndOfOneWay is false at the first
        // node, it becomes true at the second.
        if (segment.Nodes[0].IsOneWay)
            segment.Nodes[1].IsEndOfOneWay = !segment.Nodes[0].IsEndOfOneWay;
        return segment;
    }

    public static void CutSegment(RuntimeSegmentCustom segment, float startOffset, float endOffset)
    {
        CutSegment(segment, segment.Nodes[0], startOffset);
        // Without a line, the first cut has already logged the error, and a second one would only
        // repeat it.
        if (segment.TempPath is not null)
            CutSegment(segment, segment.Nodes[1], endOffset);
    }

    /// <summary>Shortens the centre line at one of its ends. At least two points remain.</summary>
    public static void CutSegment(RuntimeSegmentCustom segment, TrafficNodeData node, float distance)
    {
        if (segment.TempPath is not { Waypoints: var points })
        {
            Log.Error($"CutSegment crossroad {segment.CrossroadID} failed {segment.AllPaths.Count} segment should contain TempPath");
            return;
        }
        if (distance <= 0)
            return;
        var atEnd = node != segment.Nodes[0];
        RoadSceneUtils.CutLine(points, atEnd, distance, out var position, out var rotation, out var cutCount);
        node.SetPositionAndRotation(position, rotation);
        // With 5 points and a cutCount of 4, only 3 are removed. Of the two left, the one at the
        // cut end is then moved to the new position, so its index is worked out after the removal.
        var removed = Math.Min(cutCount, points.Count - 2);
        points.RemoveRange(atEnd ? points.Count - removed : 0, removed);
        points[atEnd ? points.Count - 1 : 0] = position;
    }

    public void GenerateFromTempPath(RuntimeSegmentCustom segment, RoadSceneUtils.StraightSegmentSettings settings)
    {
        if (segment.TempPath is not { } centreLine)
        {
            Log.Error(
                $"GenerateStraightSegmentFromTempPath crossroad {segment.CrossroadID} failed {segment.AllPaths.Count} segment should contain TempPath");
            return;
        }
        Generate(segment, centreLine.Waypoints, settings, centreLine.SpeedLimit);
        // From now on the piece can't be cut or generated from a line again; such calls only log
        // an error.
        segment.TempPath = null;
    }

    /// <summary>The speed limit is in metres a second.</summary>
    public void Generate(
        RuntimeSegmentCustom segment,
        List<Vector3> points,
        RoadSceneUtils.StraightSegmentSettings settings,
        float speedLimit)
    {
        var first = segment.Nodes[0];
        var isOneWay = settings.IsOneWay || first.IsOneWay;
        var runsBack = settings.IsOneWay ? settings.IsEndOfOneWay : first.IsEndOfOneWay;
        foreach (var node in segment.Nodes)
        {
            // If runsBack is false, the second node is closed and only the first gets lanes; if it
            // is true, it is the other way round. A closed node is still added below, with an
            // empty list.
            var isClosed = isOneWay && runsBack == (node == first);
            if (!isClosed)
                CreateLanes(node, points, settings, speedLimit);
            segment.AddNodeData(node, nodePaths, registerNode: false);
            // The next node collects its lanes in the same list, and would otherwise get those of
            // this node too.
            nodePaths.Clear();
        }
        if (segment.Position.IsNone())
            segment.Position = points[points.Count / 2];
        if (settings.AddPedestrianNodes)
            AddPedestrianNodes(segment, points, settings);
    }

    void CreateLanes(TrafficNodeData node, List<Vector3> points, RoadSceneUtils.BaseSettings settings, float speedLimit)
    {
        var runsBack = node.LocalNodeIndex != 0;
        // All four values come from the same source, so a width from the settings is never mixed
        // with a lane count from the node.
        var (laneCount, laneWidth, dividerWidth, isOneWay) = HasLanes(settings)
            ? (settings.LaneCount, settings.LaneWidth, settings.DividerWidth, settings.IsOneWay)
            : (node.GetLaneCount(external: false), node.LaneWidth, node.DividerWidth, node.IsOneWay);
        for (var lane = 0; lane < laneCount; lane++)
        {
            var toTheRight = isOneWay
                ? LaneLayout.Centred(lane, laneCount, laneWidth)
                : LaneLayout.BesideCentre(lane, laneWidth, dividerWidth);
            // The offset is measured to the right of the line, but these lanes run against it: 2
            // to their own right is -2 here.
            if (runsBack)
                toTheRight = -toTheRight;
            var path = records.Path();
            path.SpeedLimit = speedLimit;
            path.ConnectedLaneIndex = lane;
            path.ConnectedNodeIndex = 1 - node.LocalNodeIndex;
            path.Waypoints.EnsureCapacity(points.Count);
            // Waypoints are appended, so a path must arrive from the records without any. The
            // tangent is taken at each point, which makes the lane follow the bends.
            for (var i = 0; i < points.Count; i++)
                path.Waypoints.Add(points[i] + RoadUtils.GetTangent(points, i, inverse: false).RightOnGround() * toTheRight);
            // The points were added in the order of the line, but this path has to start at the
            // second node.
            if (runsBack)
                path.Waypoints.Reverse();
            nodePaths.Add(path);
        }
    }

    /// <summary>Without lanes in the settings, those of the nodes are built.</summary>
    static bool HasLanes(RoadSceneUtils.BaseSettings settings) => settings is { LaneCount: > 0, LaneWidth: > 0 };

    /// <summary>
    /// Adds crosswalks at both ends and, if the settings ask for them, walkways between the crosswalks. The nodes look in opposite
    /// directions, so right leads to left.
    /// </summary>
    void AddPedestrianNodes(RuntimeSegmentCustom segment, List<Vector3> points, RoadSceneUtils.StraightSegmentSettings settings)
    {
        var first = segment.Nodes[0];
        var second = segment.Nodes[1];
        // The crosswalks must come first, because the walkways below start and end at their nodes.
        lines.AddCrosswalk(first, settings.CrosswalkWidth);
        lines.AddCrosswalk(second, settings.CrosswalkWidth);
        if (!settings.AddPedestrianAlongLine)
            return;
        // A width of 8 and an offset of 1 put the walkways at 9 and -9, one on each side of the
        // line.
        var toTheRight = (HasLanes(settings) ? settings.CalculatedRouteWidth : first.CalculatedRouteWidth) + first.CrosswalkOffset.X;
        Connect(first.CrosswalkNodeRight!, second.CrosswalkNodeLeft!, toTheRight);
        Connect(first.CrosswalkNodeLeft!, second.CrosswalkNodeRight!, -toTheRight);

        void Connect(PedestrianNodeData start, PedestrianNodeData end, float lateralOffset) =>
            lines.Connect(segment, start, end, points, settings.PedestrianNodeSpacing, settings.CrosswalkWidth, lateralOffset);
    }
}
