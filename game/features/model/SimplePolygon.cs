using System.Numerics;

namespace Streethaul.Features;

/// <summary>A ring of points with its area and centre. Unlike <see cref="Polygon"/>, it isn't a feature and has no mesh.</summary>
public sealed class SimplePolygon
{
    const float BufferDistance = 2;

    /// <summary>The points as they were given. If the ring is closed, the last point equals the first.</summary>
    public readonly Vector3[] pointArray;
    public readonly float area;
    public readonly Vector3 centroid;

    // Computed at the first call, because thousands of footprints never need them.
    Edge[]? edges;
    List<Vector3>? buffer;

    public Edge[] polygonEdges => edges ??= Rings.Edges(pointArray);

    /// <summary>
    /// The closed ring moved 2 m inwards, if the ring runs counter-clockwise as seen from above. Empty if too few corners remain.
    /// </summary>
    public List<Vector3> bufferPoints => buffer ??= Buffer(pointArray);

    public SimplePolygon(IReadOnlyList<Vector3> points) : this([.. points]) { }

    /// <summary>Uses the array itself, not a copy.</summary>
    public SimplePolygon(Vector3[] points)
    {
        pointArray = points;
        area = Rings.Area(points);
        centroid = Rings.Mean(points);
    }

    static List<Vector3> Buffer(Vector3[] ring)
    {
        var corners = ring.Length - 1;
        var buffer = new List<Vector3>();
        for (var i = 0; i < corners; i++)
        {
            var previous = ring[i == 0 ? corners - 1 : i - 1];
            var corner = ring[i];
            var next = ring[i == corners - 1 ? 0 : i + 1];
            var outgoing = (next - corner).OnGround().Normalized().LeftOnGround() * BufferDistance;
            var incoming = (corner - previous).OnGround().Normalized().LeftOnGround() * BufferDistance;
            if (Crossing(previous + incoming, corner - previous, next + outgoing, corner - next, out var point))
                buffer.Add(point);
        }
        if (buffer.Count <= 3)
            return [];
        buffer.Add(buffer[0]);
        return buffer;
    }

    static bool Crossing(Vector3 p1, Vector3 d1, Vector3 p2, Vector3 d2, out Vector3 point)
    {
        const float parallel = 1e-4f;
        var cross = d1.X * d2.Z - d1.Z * d2.X;
        point = Vector3.Zero;
        if (!(MathF.Abs(cross) >= parallel))
            return false;
        var between = p2 - p1;
        point = p1 + d1 * ((between.X * d2.Z - between.Z * d2.X) / cross);
        return true;
    }
}
