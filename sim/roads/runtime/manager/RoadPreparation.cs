/*
 * Turns the pieces of a batch into plain data that can be added to the road graph later. Prepare
 * numbers each piece, offers its nodes to the open ends if there are any, and converts its paths
 * into graph records, which first settles the lanes that each path joins. For light crossroads it
 * then looks for points where paths cross. Records and crossings collect in the batch, while lane
 * indexes are written back to the paths themselves.
 */
using System.Runtime.InteropServices;

namespace Streethaul.Sim.Roads.Runtime;

/// <summary>Does all work on new road pieces that needs no entities, so that a worker thread can do it while the game runs.</summary>
/// <param name="sharesLanes">If true, neighbouring pieces share lanes, so their paths have to meet exactly.</param>
sealed class RoadPreparation(OpenRoadEnds? openEnds, bool sharesLanes = true)
{
    const int IdStep = 10;

    /// <summary>Paths that are closer to each other than this cross, in metres.</summary>
    const float IntersectionProjectDistance = 0.4f;

    /// <summary>A path turns if the cosine of the angle between it and the road is smaller.</summary>
    const float LeastStraightCosine = 0.8f;

    /// <summary>
    /// Incremented before use, so the IDs run 10, 20, 30 and so on across all batches of this
    /// instance.
    /// </summary>
    int crossroadId;

    public void Prepare(RoadBatch batch)
    {
        foreach (var segment in batch.Segments)
        {
            segment.CrossroadID = ++crossroadId * IdStep;
            foreach (var node in segment.Nodes)
            {
                if (openEnds is not null)
                {
                    node.ConnectedExternalNode = null;
                    openEnds.Add(node);
                }
                // RoadPaths.Add looks up a piece's records by LocalPathIndex, so they have to be
                // appended in that order.
                foreach (var path in segment.GetNodePaths(node))
                    batch.Paths.Add(ConvertPath(segment, node, path));
            }
            if (segment.LightCrossroad)
                FindCrossings(segment, batch);
        }
    }

    /// <summary>Finds the lanes that the path connects, and creates the road graph's record of the path.</summary>
    Roads.PathData ConvertPath(RuntimeSegmentCustom segment, TrafficNodeData node, PathData path)
    {
        var length = LengthOf(path);
        // This has to come before the record is built: it sets the source lane that the record and
        // OptionsOf read, and may move the end points that Turns compares.
        if (segment.StraightRoad)
            FindLanes(segment, node, path);
        else
            FindNearestLanes(segment, node, path);
        var turns = segment.NodeCount == 1 || segment.LightCrossroad && Turns(node, path);
        return new Roads.PathData
        {
            PathLength = length,
            ConnectedPathIndex = -1,
            SourceLaneIndex = path.SourceLaneIndex,
            Options = OptionsOf(segment, node, path),
            // The waypoints already define the shape. Cars read this only to decide whether to indicate.
            PathCurveType = turns ? PathCurveType.BezierCube : PathCurveType.StraightLine,
            PathRoadType = turns ? PathRoadType.TurnRoad : PathRoadType.StraightRoad,
            PathConnectionType = PathConnectionType.TrafficNode,
            TrafficGroup = path.TrafficGroup,
            Priority = PriorityOf(path, turns && segment.LightCrossroad),
        };
    }

    static float LengthOf(PathData path)
    {
        float length = 0;
        for (var i = 1; i < path.Waypoints.Count; i++)
            length += Vector3.Distance(path.Waypoints[i - 1], path.Waypoints[i]);
        return length;
    }

    /// <summary>
    /// Lanes that are all set already are kept. A single -1 is enough to have them found again,
    /// including those that were set.
    /// </summary>
    void FindLanes(RuntimeSegmentCustom segment, TrafficNodeData node, PathData path)
    {
        if (path.SourceLaneIndex != -1 && path.ConnectedLaneIndex != -1 && path.ConnectedNodeIndex != -1)
            return;
        if (!sharesLanes)
            path.External = node.NearestLane(path.StartPosition, out _).IsExternal;
        var target = FindTarget(segment, path, out _);
        // If both ends have the same lane layout, the path keeps its lane, so the index found at
        // the target serves for the start too. FindTarget must have run before.
        var isUniform = node.LaneCountData == target.LaneCountData && !node.CustomLaneCount;
        path.SourceLaneIndex = isUniform ? path.ConnectedLaneIndex : node.NearestLane(path.StartPosition, out _).Lane;
    }

    void FindNearestLanes(RuntimeSegmentCustom segment, TrafficNodeData node, PathData path)
    {
        var (lane, isExternal) = node.NearestLane(path.StartPosition, out var start);
        path.SourceLaneIndex = lane;
        FindTarget(segment, path, out var end);
        if (!sharesLanes)
        {
            path.External = isExternal;
            return;
        }
        // With shared lanes, both ends move onto the exact lane positions, so that the next
        // piece's path starts where this one stops.
        path.StartPosition = start;
        path.EndPosition = end;
    }

    static TrafficNodeData FindTarget(RuntimeSegmentCustom segment, PathData path, out Vector3 position)
    {
        segment.NearestLane(path.EndPosition, out var target, out var lane, out _, out position);
        path.ConnectedLaneIndex = lane;
        path.ConnectedNodeIndex = target!.LocalNodeIndex;
        return target;
    }

    /// <summary>
    /// The absolute value makes the sign of Forward irrelevant. The limit of 0.8 is about 37
    /// degrees: a path at 30 degrees (0.87) is straight, one at 45 (0.71) turns.
    /// </summary>
    static bool Turns(TrafficNodeData node, PathData path) =>
        Math.Abs(Vector3.Dot((path.EndPosition - path.StartPosition).Normalized(), node.Forward)) < LeastStraightCosine;

    static int PriorityOf(PathData path, bool givesWay)
    {
        if (!path.DefaultPriority)
            return path.Priority;
        return givesWay ? PathShapes.TurnPriority : 0;
    }

    static PathOptions OptionsOf(RuntimeSegmentCustom segment, TrafficNodeData node, PathData path)
    {
        if (segment.LightCrossroad)
            return PathOptions.EnterOfCrossroad;
        if (!segment.StraightRoad || node.IsOneWay || path.SourceLaneIndex != 0 || node.LaneCount != node.PathCount)
            return PathOptions.None;
        // Only lane 0 at a two-way end gets this far. The other end must have paths, because
        // RoadPaths.AddParallels takes its lowest path index as the opposite one.
        var other = segment.Nodes[1 - node.LocalNodeIndex];
        return other.TotalLaneCount == node.TotalLaneCount && other.PathCount > 0 ? PathOptions.HasOppositeLane : PathOptions.None;
    }

    /// <summary>Skips paths from the same node, because they don't cross.</summary>
    static void FindCrossings(RuntimeSegmentCustom segment, RoadBatch batch)
    {
        // Starting j after i visits each pair of nodes once, so four nodes give six pairs.
        // RoadPaths.Add later enters a crossing for both paths.
        for (var i = 0; i < segment.NodeCount; i++)
            for (var j = i + 1; j < segment.NodeCount; j++)
                foreach (var a in segment.GetNodePaths(segment.Nodes[i]))
                    foreach (var b in segment.GetNodePaths(segment.Nodes[j]))
                        if (PathHelper.TryGetPathIntersection(
                                CollectionsMarshal.AsSpan(a.Waypoints),
                                CollectionsMarshal.AsSpan(b.Waypoints),
                                IntersectionProjectDistance,
                                out var point,
                                out var index1,
                                out var index2))
                            batch.Crossings.Add(new(segment, a.LocalPathIndex, b.LocalPathIndex, index1, index2, point));
    }
}
