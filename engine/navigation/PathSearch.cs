/*
 * Searches for a path in steps, so that a caller can spread the work over several calls. Begin
 * resets the state and queues the start polygon, Update takes the most promising polygon from the
 * queue and expands it, and End follows the Previous indices back to build the result that CopyTo
 * hands out. Nodes live in one array that is reused between searches; the dictionary and the queue
 * refer to them by index.
 */
using System.Numerics;

namespace Streethaul.Engine;

/// <summary>
/// Finds a path with the A* algorithm, from polygon to polygon. The path is assumed to cross each shared edge as near as possible to the
/// straight line to the target.
/// </summary>
sealed class PathSearch(int nodeMax)
{
    struct Node
    {
        public NavigationPolygon Polygon;
        public int Previous;

        /// <summary>The point at which the path enters the polygon.</summary>
        public Vector3 Entry;
        public float Cost;
        public bool IsDone;
    }

    readonly Dictionary<NavigationPolygon, int> known = [];
    readonly PriorityQueue<int, float> open = new();
    readonly List<NavigationPolygon> result = [];
    Node[] nodes = [];
    int count, nearest;
    float nearestDistance;
    bool ranOut;
    NavigationLocation end;
    int areaMask;

    public void Begin(NavigationLocation start, NavigationLocation end, int areaMask)
    {
        // The array is kept for later searches. Old nodes in it do no harm, since the count
        // restarts at 0 and Reach overwrites each slot before it is read.
        if (nodes.Length == 0)
            nodes = new Node[nodeMax];
        this.end = end;
        this.areaMask = areaMask;
        known.Clear();
        open.Clear();
        result.Clear();
        count = nearest = 0;
        nearestDistance = float.MaxValue;
        ranOut = false;
        Reach(start.Polygon!, -1, start.Position, 0);
    }

    public PathQueryStatus Update(int iterations)
    {
        for (; iterations > 0; iterations--)
        {
            if (!open.TryDequeue(out var index, out _))
                return PathQueryStatus.Success | PathQueryStatus.PartialResult | (ranOut ? PathQueryStatus.OutOfNodes : 0);
            // Reach queues a polygon again when it finds a cheaper way, and leaves the older entry
            // in the queue. That entry is skipped here, though it still uses up an iteration.
            if (nodes[index].IsDone)
                continue;
            nodes[index].IsDone = true;
            if (nodes[index].Polygon == end.Polygon)
            {
                nearest = index;
                return PathQueryStatus.Success;
            }
            Expand(index);
        }
        return PathQueryStatus.InProgress;
    }

    public int End()
    {
        result.Clear();
        if (count == 0)
            return 0;
        // Without a complete path, this starts at the polygon entered nearest to the target. The
        // start's cost of 0 can't be beaten, so its Previous stays -1 and ends the loop.
        for (var index = nearest; index >= 0; index = nodes[index].Previous)
            result.Add(nodes[index].Polygon);
        result.Reverse();
        return result.Count;
    }

    public int CopyTo(Span<NavigationPolygon?> path)
    {
        var length = Math.Min(path.Length, result.Count);
        for (var i = 0; i < length; i++)
            path[i] = result[i];
        return length;
    }

    void Expand(int index)
    {
        var node = nodes[index];
        foreach (var portal in node.Polygon.Portals)
        {
            if ((portal.To.AreaBit & areaMask) == 0)
                continue;
            var entry = Crossing(portal, node.Entry, end.Position);
            Reach(portal.To, index, entry, node.Cost + Vector3.Distance(node.Entry, entry));
        }
    }

    void Reach(NavigationPolygon polygon, int previous, Vector3 entry, float cost)
    {
        if (!known.TryGetValue(polygon, out var index))
        {
            if (count == nodes.Length)
            {
                // Polygons already known can still get cheaper ways, so the search goes on and may
                // yet reach the target.
                ranOut = true;
                return;
            }
            index = count++;
            known.Add(polygon, index);
        }
        else if (nodes[index].Cost <= cost)
            return;
        // The new node also clears IsDone, so a finished polygon is expanded again if a cheaper
        // way to it turns up.
        nodes[index] = new Node { Polygon = polygon, Previous = previous, Entry = entry, Cost = cost };
        var rest = Vector3.Distance(entry, end.Position);
        // With 10 m behind and 5 m straight ahead, the priority is 15; the lowest comes out first.
        open.Enqueue(index, cost + rest);
        if (rest >= nearestDistance)
            return;
        nearestDistance = rest;
        nearest = index;
    }

    /// <summary>The point where the straight line crosses the edge, or the nearer end of the edge.</summary>
    static Vector3 Crossing(in NavigationPortal portal, Vector3 from, Vector3 to)
    {
        var edge = (portal.Right - portal.Left).OnGround();
        var side = (to - from).OnGround().RightOnGround();
        var across = Vector3.Dot(edge, side);
        // The line runs along the edge, or has no length on the ground. The division below would
        // fail, so the middle is used.
        if (MathF.Abs(across) < 1e-6f)
            return (portal.Left + portal.Right) * 0.5f;
        // For an edge from x 0 to 4 and a line straight across it at x 1, the share is 0.25. At x
        // 6 it would be 1.5, which is limited to 1, the right end.
        return Vector3.Lerp(portal.Left, portal.Right, Math.Clamp(Vector3.Dot(from - portal.Left, side) / across, 0, 1));
    }
}
