using System.Numerics;

namespace Streethaul.Geometry.Skeleton;

/// <summary>The moving outline and its future events in order. Each thread has one object and uses it for all polygons.</summary>
sealed class State
{
    public readonly GrowingArray<Point> points = new();
    public readonly GrowingArray<Edge> edges = new();
    public readonly VertexLinks links = new();
    readonly PriorityQueue<Event, ulong> events = new();
    uint eventNumber;

    public float amount { get; private set; }

    /// <summary>The tolerance for lengths and for products of unit vectors: a hundred-thousandth of the polygon's size.</summary>
    public float error { get; private set; }

    public void Begin(FlatPolygon polygon, float amount)
    {
        this.amount = amount;
        error = Tolerance(polygon.points);
        eventNumber = 0;
        points.Clear();
        edges.Clear();
        links.Clear();
        events.Clear();
        polygon.calculatePointPointers();
        polygon.calculateEdgePointers();
        polygon.calculateEdgeDirections();
        for (var i = 0; i < polygon.points.Length; i++)
        {
            var before = polygon.edgeDirections[polygon.prevEdge[i]];
            var after = polygon.edgeDirections[polygon.nextEdge[i]];
            points.Add(new Point
            {
                prevPoint = polygon.prevPoint[i],
                nextPoint = polygon.nextPoint[i],
                edge = i,
                vertex = links.AddVertex(polygon.points[i], 0),
                bisector = CalculateBisector(-before, after, error),
            });
            edges.Add(new Edge(i, after));
        }
    }

    static float Tolerance(Vector2[] points)
    {
        var low = float.MaxValue;
        var high = float.MinValue;
        foreach (var p in points)
        {
            low = MathF.Min(low, MathF.Min(p.X, p.Y));
            high = MathF.Max(high, MathF.Max(p.X, p.Y));
        }
        return (high - low) / 100000;
    }

    /// <summary>Events are handled in the order of their distance. At equal distance, the one that was found first comes first.</summary>
    public void Enqueue(Event e)
    {
        var bits = BitConverter.SingleToUInt32Bits(e.distance);
        var ordered = bits >> 31 == 0 ? bits | 0x80000000 : ~bits;
        events.Enqueue(e, (ulong)ordered << 32 | eventNumber++);
    }

    public bool Dequeue(out Event e) => events.TryDequeue(out e, out _);

    /// <summary>
    /// The direction in which a corner moves. Its length is the distance that the corner moves while its sides move by 1. The first
    /// parameter points from the corner back along the side before it.
    /// </summary>
    public static Vector2 CalculateBisector(Vector2 beforeDir, Vector2 afterDir, float error)
    {
        if (MathF.Abs(GeneralGeometry.cross(beforeDir, afterDir)) <= error)
            return new Vector2(afterDir.Y, -afterDir.X);
        var middle = (beforeDir + afterDir).Normalized();
        return middle / GeneralGeometry.cross(beforeDir, middle);
    }

    /// <summary>The position of the corner after the outline has moved by the distance.</summary>
    public Vector2 GetVertex(int point, float distance)
    {
        ref var p = ref points[point];
        p.vertex = links.FindVertex(p.vertex);
        ref readonly var from = ref links.vertices[p.vertex];
        return from.vertex + p.bisector * (distance - from.distance);
    }

    public Vector2 DirectionOf(int point) => edges[points[point].edge].direction;

    /// <summary>True for a corner that points into the area, and for one whose two sides lie on one line.</summary>
    public bool isReflex(int point) => Vector2.Dot(points[point].bisector, DirectionOf(point)) < error;

    /// <summary>Ends the movement of the corner at the vertex.</summary>
    public void addToSkeleton(int point, int vertex)
    {
        ref var p = ref points[point];
        p.isMerged = true;
        p.vertex = links.FindVertex(p.vertex);
        vertex = links.FindVertex(vertex);
        if (vertex != p.vertex)
            links.Link(p.vertex, vertex);
    }

    public void finish(int edge)
    {
        ref var e = ref edges[edge];
        e.start = -1;
        if (e.splitPrev != -1)
            edges[e.splitPrev].splitNext = e.splitNext;
        if (e.splitNext != -1)
            edges[e.splitNext].splitPrev = e.splitPrev;
    }

    /// <summary>Returns the vertex at which two corners meet. If one was created there at the same distance, it is used again.</summary>
    public int CreateVertex(int a, int b, float distance)
    {
        var vertexA = links.FindVertex(points[a].vertex);
        var vertexB = links.FindVertex(points[b].vertex);
        var freshA = IsFresh(vertexA, distance);
        var freshB = IsFresh(vertexB, distance);
        if (freshA && freshB)
            return links.MergeVertices(vertexA, vertexB);
        if (freshA)
            return vertexA;
        return freshB ? vertexB : links.AddVertex(GetVertex(a, distance), distance);
    }

    public bool IsFresh(int vertex, float distance) => links.vertices[vertex].distance > distance - error;

    /// <summary>Adds a corner to the side that ended at <paramref name="after"/>.</summary>
    public int CreatePoint(int before, int after, int vertex)
    {
        var edge = points[points[after].prevPoint].edge;
        var point = points.Add(new Point
        {
            prevPoint = before,
            nextPoint = after,
            edge = edge,
            vertex = vertex,
            bisector = CalculateBisector(-DirectionOf(before), edges[edge].direction, error),
        });
        points[before].nextPoint = point;
        points[after].prevPoint = point;
        return point;
    }

    public int CreateEdgeSplit(int edge, int start)
    {
        var next = edges[edge].splitNext;
        var piece = edges.Add(new Edge(start, edges[edge].direction) { splitNext = next, splitPrev = edge });
        if (next != -1)
            edges[next].splitPrev = piece;
        return edges[edge].splitNext = piece;
    }
}
