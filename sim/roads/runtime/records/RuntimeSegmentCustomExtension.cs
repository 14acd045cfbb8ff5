/*
 * Walks the nodes, paths and lanes of a road piece through struct enumerators, and searches for
 * the node or lane nearest to a point. The Get methods for nodes, paths and lanes return
 * enumerators for foreach, and the Iterate methods run a callback over the same enumerators. The
 * public searches reject a point for which IsNone holds and pass others to NearestNode or
 * NearestLane, which compare squared distances in node order. Walking one node's paths relies on
 * the index range stored in that node.
 */
using System.Runtime.InteropServices;

namespace Streethaul.Sim.Roads.Runtime;

/// <summary>Iterates over parts of a road piece without allocating, and finds what is nearest to a point.</summary>
public static class RuntimeSegmentCustomExtension
{
    public static NodeEnumerator GetNodes(this RuntimeSegmentCustom segment) => new(segment);
    /// <summary>
    /// The node must belong to this piece, because its stored index range is applied to this
    /// piece's AllPaths.
    /// </summary>
    public static NodePathEnumerator GetNodePaths(this RuntimeSegmentCustom segment, TrafficNodeData node) => new(segment.AllPaths, node);
    public static AllPathEnumerator GetAllPaths(this RuntimeSegmentCustom segment) => new(segment.AllPaths);
    public static LaneEnumerator GetLanes(this RuntimeSegmentCustom segment, bool includeExternal) => new(segment, includeExternal);

    public static void IterateAllNodes(this RuntimeSegmentCustom segment, Action<TrafficNodeData> action)
    {
        foreach (var node in segment.GetNodes())
            action(node);
    }

    public static void IterateAllNodePaths(this RuntimeSegmentCustom segment, TrafficNodeData node, Action<PathData> action)
    {
        foreach (var path in segment.GetNodePaths(node))
            action(path);
    }

    public static void IterateAllPaths(this RuntimeSegmentCustom segment, Action<PathData> action)
    {
        foreach (var path in segment.GetAllPaths())
            action(path);
    }

    public static void IterateAllLanes(this RuntimeSegmentCustom segment, Action<TrafficNodeData, int, bool>? action, bool includeExternal)
    {
        // A null action is accepted; the lanes are then walked without effect.
        foreach (var (node, lane, isExternal) in segment.GetLanes(includeExternal))
            action?.Invoke(node, lane, isExternal);
    }

    /// <summary>Returns the first path that leads from the source lane to the connected lane, or null.</summary>
    public static PathData? TryToGetPath(
        this RuntimeSegmentCustom segment,
        TrafficNodeData node,
        int sourceLane,
        int connectedLane,
        TrafficNodeData connectedNode)
    {
        // The connected node must be one of this piece's nodes. For a foreign node the index is
        // -1, which is also the value of a path whose end node isn't known yet.
        var connectedIndex = segment.GetNodeIndex(connectedNode);
        foreach (var path in segment.GetNodePaths(node))
            if (path.ConnectedNodeIndex == connectedIndex && path.SourceLaneIndex == sourceLane && path.ConnectedLaneIndex == connectedLane)
                return path;
        return null;
    }

    public static TrafficNodeData? GetClosestNode(this RuntimeSegmentCustom segment, Vector3 point, bool checkClosestLane = false)
    {
        if (point.IsNone())
            throw new ArgumentException("GetClosestNode point is Vector3.zero");
        return NearestNode([segment], point, checkClosestLane);
    }

    public static TrafficNodeData? GetClosestNode(this List<RuntimeSegmentCustom> segments, Vector3 point, bool checkClosestLane = false)
    {
        if (point.IsNone())
            throw new ArgumentException("GetClosestNode point is Vector.zero");
        // The span looks directly into the list's storage, so the list must not grow or shrink
        // until the search has ended.
        return NearestNode(CollectionsMarshal.AsSpan(segments), point, checkClosestLane);
    }

    /// <summary>Also accepts the world's origin, which the public methods refuse.</summary>
    internal static TrafficNodeData? NearestNode(ReadOnlySpan<RuntimeSegmentCustom> segments, Vector3 point, bool checkClosestLane = false)
    {
        TrafficNodeData? nearest = null;
        var least = float.MaxValue;
        foreach (var segment in segments)
            foreach (var node in segment.Nodes)
            {
                var position = node.Position;
                // Replaces the node's own position by that of its nearest lane, so a node whose
                // position is farther away can still win through a lane close to the point.
                if (checkClosestLane)
                    node.NearestLane(point, out position);
                var distance = Vector3.DistanceSquared(position, point);
                // On a tie the earlier node stays: with squared distances 9, 4 and 4, the second
                // node is returned. Squares keep the order of the distances and save the root.
                if (distance >= least)
                    continue;
                least = distance;
                nearest = node;
            }
        return nearest;
    }

    /// <summary>Returns no node and lane -1 if the piece has no lanes.</summary>
    public static void GetClosestLaneOnSegment(this RuntimeSegmentCustom segment, Vector3 point,
        out TrafficNodeData? closestNode, out int lane, out bool external, out Vector3 position)
    {
        if (point.IsNone())
            throw new ArgumentException("Point is Vector3.zero");
        segment.NearestLane(point, out closestNode, out lane, out external, out position);
    }

    /// <summary>Also accepts the world's origin, which the public method refuses.</summary>
    internal static void NearestLane(this RuntimeSegmentCustom segment, Vector3 point,
        out TrafficNodeData? closestNode, out int lane, out bool external, out Vector3 position)
    {
        closestNode = null;
        lane = -1;
        external = false;
        position = default;
        var least = float.MaxValue;
        foreach (var node in segment.Nodes)
        {
            var (nearestLane, isExternal) = node.NearestLane(point, out var lanePosition);
            var distance = Vector3.DistanceSquared(lanePosition, point);
            // A negative lane means that the node offered none, so its position must not compete.
            // If no node passes, the out values keep the defaults set above.
            if (nearestLane < 0 || distance >= least)
                continue;
            least = distance;
            closestNode = node;
            lane = nearestLane;
            external = isExternal;
            position = lanePosition;
        }
    }

    public struct NodeEnumerator(RuntimeSegmentCustom segment)
    {
        int index = -1;

        public readonly TrafficNodeData Current => segment.Nodes[index];
        /// <summary>
        /// Lets foreach accept the enumerator itself by pattern, without an interface and so
        /// without boxing. It returns a copy, so the loop doesn't advance the value it was called
        /// on.
        /// </summary>
        public readonly NodeEnumerator GetEnumerator() => this;
        public bool MoveNext() => ++index < segment.NodeCount;
    }

    public struct NodePathEnumerator(List<PathData> paths, TrafficNodeData node)
    {
        /// <summary>
        /// The range is read once, at creation. With a minimum of 3 and a maximum of 5 the index
        /// starts at 2 and the paths 3 and 4 follow; equal bounds give none. Adding paths during
        /// the walk can shift the entries without moving this range.
        /// </summary>
        readonly int end = node.MaxLocalPathIndex;
        int index = node.MinLocalPathIndex - 1;

        public readonly PathData Current => paths[index];
        public readonly NodePathEnumerator GetEnumerator() => this;
        public bool MoveNext() => ++index < end;
    }

    public struct AllPathEnumerator(List<PathData> paths)
    {
        int index = -1;

        public readonly PathData Current => paths[index];
        public readonly AllPathEnumerator GetEnumerator() => this;
        public bool MoveNext() => ++index < paths.Count;
    }

    /// <summary>The lanes of each node in turn: first its own, then the external ones.</summary>
    public struct LaneEnumerator(RuntimeSegmentCustom segment, bool includeExternal)
    {
        int nodeIndex;
        int lane = -1;
        bool isExternal;

        public readonly (TrafficNodeData Node, int Lane, bool IsExternal) Current => (segment.Nodes[nodeIndex], lane, isExternal);
        public readonly LaneEnumerator GetEnumerator() => this;

        public bool MoveNext()
        {
            lane++;
            // Loops rather than tests once, so that nodes without lanes of the wanted kind are
            // skipped. For a node with two own lanes and one external, the results are own 0, own
            // 1, external 0, and then the next node follows.
            while (nodeIndex < segment.NodeCount)
            {
                if (lane < segment.Nodes[nodeIndex].GetLaneCount(isExternal))
                    return true;
                lane = 0;
                // Must run before isExternal changes below, because it asks which group has just
                // ended. The node is finished after its external lanes, or after its own if
                // external ones aren't wanted.
                if (isExternal || !includeExternal)
                    nodeIndex++;
                isExternal = !isExternal && includeExternal;
            }
            return false;
        }
    }
}
