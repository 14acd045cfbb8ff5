using System.Numerics;

namespace Streethaul.Geometry;

/// <summary>
/// Divides the plane into trapezoids by adding one edge after the other. The edges must not cross. The object is reused for many figures,
/// to save memory.
/// </summary>
sealed class TrapezoidMap
{
    public readonly GrowingArray<Trapezoid> trapezoids = new();
    readonly GrowingArray<TriangulateNode> nodes = new();
    readonly GrowingArray<bool> isUsed = new();
    Vector2[] points = [];
    int[] edgeStart = [], edgeEnd = [];

    /// <summary>More steps than any loop needs for a valid figure. For a faulty one, this prevents an endless loop.</summary>
    public int IterationLimit { get; private set; }

    /// <summary>Returns false if the figure is faulty.</summary>
    public bool Build(Vector2[] points, int[] edgeStart, int[] edgeEnd, ReadOnlySpan<int> order)
    {
        this.points = points;
        this.edgeStart = edgeStart;
        this.edgeEnd = edgeEnd;
        IterationLimit = Math.Max(4 * (edgeStart.Length + points.Length) + 17, 1);
        trapezoids.Clear();
        nodes.Clear();
        isUsed.Fill(points.Length, false);
        trapezoids.Add(new Trapezoid(0, -1, -1));
        nodes.Add(new TriangulateNode(0));
        foreach (var edge in order)
            if (!AddEdge(edge))
                return false;
        return true;
    }

    /// <summary>Of two points at the same height, the one farther right counts as above.</summary>
    static bool isAbove(Vector2 a, Vector2 b)
    {
        var width = a.X - b.X;
        var rise = a.Y - b.Y;
        return MathF.Abs(rise) > MathF.Abs(width) * 0.00001f ? rise > 0 : width > 0;
    }

    float EdgeAt(int edge, float y) => GeneralGeometry.horizontalIntersection(points[edgeStart[edge]], points[edgeEnd[edge]], y);

    int query(int node, Vector2 p)
    {
        while (true)
        {
            ref readonly var at = ref nodes[node];
            switch (at.type)
            {
                case TriangulateNodeType.SINK:
                    return node;
                case TriangulateNodeType.Y:
                    node = isAbove(p, points[at.yPoint]) ? at.left : at.right;
                    break;
                default:
                    node = p.X < EdgeAt(at.xEdge, p.Y) ? at.left : at.right;
                    break;
            }
        }
    }

    void updateLeftPointer(int above, int below)
    {
        trapezoids[above].below.left = below;
        trapezoids[below].above.left = above;
    }

    void updateRightPointer(int above, int below)
    {
        trapezoids[above].below.right = below;
        trapezoids[below].above.right = above;
    }

    /// <summary>Divides the trapezoid that contains the point by a horizontal border through it.</summary>
    void addPoint(int p)
    {
        if (isUsed[p])
            return;
        isUsed[p] = true;
        var located = query(0, points[p]);
        var index = nodes[located].face;
        var whole = trapezoids[index];
        var upperNode = nodes.Count;
        var lowerIndex = trapezoids.Count;

        trapezoids[index] = whole with { node = upperNode, bottom = p, below = (lowerIndex, lowerIndex) };
        trapezoids.Add(whole with { node = upperNode + 1, top = p, above = (index, index) });
        if (whole.below.left != -1)
            trapezoids[whole.below.left].above.left = lowerIndex;
        if (whole.below.right != -1)
            trapezoids[whole.below.right].above.right = lowerIndex;

        nodes.Add(new TriangulateNode(index));
        nodes.Add(new TriangulateNode(lowerIndex));
        nodes[located] = new TriangulateNode(TriangulateNodeType.Y, upperNode, upperNode + 1, p);
    }

    bool AddEdge(int edge)
    {
        var upper = edgeStart[edge];
        var lower = edgeEnd[edge];
        if (!isAbove(points[upper], points[lower]))
            (upper, lower) = (lower, upper);
        addPoint(upper);
        addPoint(lower);
        var lowest = FindLowest(edge, lower);
        return lowest != -1 && SplitUpwards(edge, upper, lowest);
    }

    /// <summary>Returns the trapezoid that contains the lower end of the edge, or -1 if it isn't found.</summary>
    int FindLowest(int edge, int lower)
    {
        var middle = (points[edgeStart[edge]] + points[edgeEnd[edge]]) * 0.5f;
        var at = nodes[query(0, middle)].face;
        for (var steps = 0; at != -1 && trapezoids[at].bottom != -1 && steps < IterationLimit; steps++)
        {
            var bottom = trapezoids[at].bottom;
            if (bottom == lower)
                return at;
            var below = trapezoids[at].below;
            at = EdgeAt(edge, points[bottom].Y) > points[bottom].X ? below.right : below.left;
        }
        return -1;
    }

    /// <summary>
    /// Follows the edge upwards and divides each trapezoid on it into a left and a right part. A part's upper border is set only when a
    /// point on its own side is reached. Until then, the next trapezoids on that side become part of it.
    /// </summary>
    bool SplitUpwards(int edge, int upper, int at)
    {
        var left = -1;
        var right = -1;
        var previousLeft = -1;
        var previousRight = -1;
        for (var steps = 1; at != -1 && steps < IterationLimit; steps++)
        {
            var whole = trapezoids[at];
            if (whole.bottom == upper)
                return true;
            var freeIndex = at;
            if (left == -1)
            {
                left = AddPart(whole with { rightEdge = edge }, ref freeIndex);
                if (previousLeft != -1)
                    updateRightPointer(left, previousLeft);
                if (whole.below.left != -1)
                    updateLeftPointer(left, whole.below.left);
            }
            if (right == -1)
            {
                right = AddPart(whole with { leftEdge = edge }, ref freeIndex);
                if (previousRight != -1)
                    updateLeftPointer(right, previousRight);
                if (whole.below.right != -1)
                    updateRightPointer(right, whole.below.right);
            }
            nodes[whole.node] = new TriangulateNode(TriangulateNodeType.X, trapezoids[left].node, trapezoids[right].node, edge);
            if (whole.top == -1)
                return false;

            var done = whole.top == upper;
            var pointIsLeft = EdgeAt(edge, points[whole.top].Y) > points[whole.top].X;
            if (done || pointIsLeft)
            {
                trapezoids[left].top = whole.top;
                if (whole.above.left != -1)
                    updateLeftPointer(whole.above.left, left);
            }
            if (done || !pointIsLeft)
            {
                trapezoids[right].top = whole.top;
                if (whole.above.right != -1)
                    updateRightPointer(whole.above.right, right);
            }
            if (done)
                return true;
            if (pointIsLeft)
            {
                previousLeft = left;
                left = -1;
                at = whole.above.right;
            }
            else
            {
                previousRight = right;
                right = -1;
                at = whole.above.left;
            }
        }
        return false;
    }

    /// <summary>Adds a part at the index of the divided trapezoid. If the other part has taken that index, adds it at the end.</summary>
    int AddPart(in Trapezoid whole, ref int freeIndex)
    {
        var part = new Trapezoid(nodes.Count, -1, whole.bottom) { leftEdge = whole.leftEdge, rightEdge = whole.rightEdge };
        var index = freeIndex;
        if (index == -1)
            index = trapezoids.Add(part);
        else
            trapezoids[index] = part;
        freeIndex = -1;
        nodes.Add(new TriangulateNode(index));
        return index;
    }
}
