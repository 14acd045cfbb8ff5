using System.Numerics;

namespace Streethaul.Geometry;

/// <summary>
/// A polygon with holes on the ground; x is east, y is north. It consists of points, and of arrays of indexes that connect them to edges
/// and rings. Outer rings of the map run clockwise, holes counter-clockwise. All other data is computed and stored by the first call of its
/// "calculate…" method, so only one thread may use a polygon at a time.
/// </summary>
public sealed class FlatPolygon
{
    public Vector2[] points = [];
    public int[] edgeStart = [], edgeEnd = [];

    // ---- for each ring ("component"), beginning with the outer one ----

    /// <summary>The index of the ring's first point.</summary>
    public int[] componentStart = [];

    /// <summary>The ring's number of points.</summary>
    public int[] componentCount = [];

    // ---- for each point: its neighbours in the ring, and the edges to them, whose indexes may differ from those of their points ----

    public int[] nextPoint = [], prevPoint = [];
    public int[] nextEdge = [], prevEdge = [];

    // ---- for each edge ----

    public float[] lengths = [];
    public Vector2[] edgeDirections = [];

    /// <summary>For each point: the distance to it along its ring, from the ring's first point.</summary>
    public float[] accumulatedLengths = [];
    public float[] componentLengths = [];
    public float area, signedArea;

    /// <summary>False if the edges of a ring don't lead back to its first point.</summary>
    public bool isValid = true;

    public FlatPolygon()
    {
    }

    public FlatPolygon(Vector2[] linearRing, Vector2[][] holes) => construct(linearRing, holes);

    public FlatPolygon(Vector3[] linearRing, Vector3[][] holes) => construct(Flatten(linearRing), Array.ConvertAll(holes, h => Flatten(h)));

    public FlatPolygon(List<Vector2> linearRing, List<List<Vector2>> holes) =>
        construct([.. linearRing], [.. holes.Select(h => h.ToArray())]);

    public FlatPolygon(List<Vector3> linearRing, List<List<Vector3>> holes) =>
        construct(Flatten(Spans.Of(linearRing)), [.. holes.Select(h => Flatten(Spans.Of(h)))]);

    /// <summary>
    /// Uses the arrays themselves, not copies. <paramref name="startingPoints"/> holds the index of the first point of each ring.
    /// </summary>
    public FlatPolygon(Vector2[] points, int[] edgeStart, int[] edgeEnd, int[] startingPoints)
    {
        this.points = points;
        this.edgeStart = edgeStart;
        this.edgeEnd = edgeEnd;
        calculatePointPointers();
        componentStart = startingPoints;
        componentCount = Array.ConvertAll(startingPoints, start => CountRing(start, null));
    }

    /// <summary>Uses the arrays themselves, not copies, and finds the rings. Each ring begins at its point with the lowest index.</summary>
    public FlatPolygon(Vector2[] points, int[] edgeStart, int[] edgeEnd)
    {
        this.points = points;
        this.edgeStart = edgeStart;
        this.edgeEnd = edgeEnd;
        calculatePointPointers();
        var visited = new bool[points.Length];
        var starts = new List<int>();
        var counts = new List<int>();
        for (var i = 0; i < points.Length; i++)
        {
            if (visited[i])
                continue;
            starts.Add(i);
            counts.Add(CountRing(i, visited));
        }
        componentStart = [.. starts];
        componentCount = [.. counts];
    }

    void construct(Vector2[] linearRing, Vector2[][] holes)
    {
        var pointCount = 0;
        var ringCount = 0;
        for (var ring = -1; ring < holes.Length; ring++)
        {
            var count = OpenRing.Count(ring < 0 ? linearRing : holes[ring]);
            pointCount += count;
            if (count > 0)
                ringCount++;
        }

        if (ringCount == 1 && holes.Length == 0)
        {
            var indexes = RingIndexes.Of(pointCount);
            points = linearRing[..pointCount];
            edgeStart = indexes.EdgeStart;
            edgeEnd = indexes.EdgeEnd;
            componentStart = indexes.ComponentStart;
            componentCount = indexes.ComponentCount;
            return;
        }
        points = new Vector2[pointCount];
        edgeStart = new int[pointCount];
        edgeEnd = new int[pointCount];
        componentStart = new int[ringCount];
        componentCount = new int[ringCount];
        var start = 0;
        var component = 0;
        for (var ring = -1; ring < holes.Length; ring++)
        {
            var source = ring < 0 ? linearRing : holes[ring];
            var count = OpenRing.Count(source);
            if (count == 0)
                continue;
            Array.Copy(source, 0, points, start, count);
            for (var i = 0; i < count; i++)
            {
                edgeStart[start + i] = start + i;
                edgeEnd[start + i] = start + i + 1;
            }
            edgeEnd[start + count - 1] = start;
            componentStart[component] = start;
            componentCount[component++] = count;
            start += count;
        }
    }

    int CountRing(int start, bool[]? visited)
    {
        var count = 0;
        var point = start;
        do
        {
            if (++count > points.Length)
            {
                isValid = false;
                break;
            }
            if (visited is not null)
                visited[point] = true;
            point = nextPoint[point];
        }
        while (point != start);
        return count;
    }

    /// <summary>Frees the arrays that can be computed again.</summary>
    public void ForgetDerived()
    {
        nextPoint = prevPoint = nextEdge = prevEdge = [];
        lengths = accumulatedLengths = componentLengths = [];
        edgeDirections = [];
    }

    public void calculatePointPointers()
    {
        if (nextPoint.Length == points.Length && prevPoint.Length == points.Length)
            return;
        nextPoint = new int[points.Length];
        prevPoint = new int[points.Length];
        for (var i = 0; i < edgeStart.Length; i++)
        {
            nextPoint[edgeStart[i]] = edgeEnd[i];
            prevPoint[edgeEnd[i]] = edgeStart[i];
        }
    }

    public void calculateEdgePointers()
    {
        if (nextEdge.Length == points.Length && prevEdge.Length == points.Length)
            return;
        nextEdge = new int[points.Length];
        prevEdge = new int[points.Length];
        for (var i = 0; i < edgeStart.Length; i++)
        {
            nextEdge[edgeStart[i]] = i;
            prevEdge[edgeEnd[i]] = i;
        }
    }

    public void calculateLengths()
    {
        if (lengths.Length == edgeStart.Length)
            return;
        lengths = new float[edgeStart.Length];
        for (var i = 0; i < lengths.Length; i++)
            lengths[i] = Vector2.Distance(points[edgeStart[i]], points[edgeEnd[i]]);
    }

    public void calculateEdgeDirections()
    {
        calculateLengths();
        if (edgeDirections.Length == edgeStart.Length)
            return;
        edgeDirections = new Vector2[edgeStart.Length];
        for (var i = 0; i < edgeDirections.Length; i++)
            if (lengths[i] >= float.Epsilon)
                edgeDirections[i] = (points[edgeEnd[i]] - points[edgeStart[i]]) / lengths[i];
    }

    public void calculateAccumulatedLengths()
    {
        calculateLengths();
        calculatePointPointers();
        calculateEdgePointers();
        if (accumulatedLengths.Length == points.Length)
            return;
        accumulatedLengths = new float[points.Length];
        componentLengths = new float[componentStart.Length];
        for (var component = 0; component < componentStart.Length; component++)
        {
            var walked = 0f;
            var point = componentStart[component];
            for (var i = componentCount[component]; i > 0; i--)
            {
                accumulatedLengths[point] = walked;
                walked += lengths[nextEdge[point]];
                point = nextPoint[point];
            }
            componentLengths[component] = walked;
        }
    }

    public float calculateArea()
    {
        if (area > 0)
            return area;
        var doubled = 0f;
        for (var i = 0; i < edgeStart.Length; i++)
            doubled += GeneralGeometry.cross(points[edgeStart[i]], points[edgeEnd[i]]);
        signedArea = doubled / 2;
        return area = MathF.Abs(signedArea);
    }

    public IEnumerable<int> pointsInComponent(int component)
    {
        calculatePointPointers();
        var point = componentStart[component];
        for (var i = componentCount[component]; i > 0; i--)
        {
            yield return point;
            point = nextPoint[point];
        }
    }

    public IEnumerable<Vector2> verticesInComponent(int component) => pointsInComponent(component).Select(p => points[p]);

    /// <summary>Takes one value for each ring, and returns it for each point of that ring.</summary>
    public T[] componentsToPoints<T>(T[] values)
    {
        calculatePointPointers();
        var result = new T[points.Length];
        for (var component = 0; component < componentStart.Length; component++)
        {
            var point = componentStart[component];
            for (var i = componentCount[component]; i > 0; i--, point = nextPoint[point])
                result[point] = values[component];
        }
        return result;
    }

    /// <summary>Returns three indexes of points for each triangle, clockwise.</summary>
    public int[] triangulate() => ConvexFan.Triangulate(this) ?? PolygonTriangulationWithHoles.triangulate(points, edgeStart, edgeEnd);

    public Vector2 calculateCentroid()
    {
        var sum = Vector2.Zero;
        foreach (var vertex in verticesInComponent(0))
            sum += vertex;
        return sum / componentCount[0];
    }

    public List<Vector3> getVertices3d(float height) => [.. points.Select(p => new Vector3(p.X, height, p.Y))];

    public List<Vector3> getNormals()
    {
        calculateEdgeDirections();
        return [.. edgeDirections.Select(d => new Vector3(-d.Y, 0, d.X))];
    }

    public List<Vector4> getTangents()
    {
        calculateEdgeDirections();
        return [.. edgeDirections.Select(d => new Vector4(d.X, 0, d.Y, -1))];
    }

    /// <summary>Reverses every ring. Call it before <see cref="calculateAccumulatedLengths"/>, whose results aren't updated.</summary>
    public void reverse()
    {
        (edgeStart, edgeEnd) = (edgeEnd, edgeStart);
        (nextPoint, prevPoint) = (prevPoint, nextPoint);
        (nextEdge, prevEdge) = (prevEdge, nextEdge);
        for (var i = 0; i < edgeDirections.Length; i++)
            edgeDirections[i] = -edgeDirections[i];
        signedArea = -signedArea;
    }

    static Vector2[] Flatten(ReadOnlySpan<Vector3> ring)
    {
        var flat = new Vector2[ring.Length];
        for (var i = 0; i < flat.Length; i++)
            flat[i] = new Vector2(ring[i].X, ring[i].Z);
        return flat;
    }
}
