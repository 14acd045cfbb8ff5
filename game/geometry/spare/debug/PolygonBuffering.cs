using System.Numerics;

namespace Streethaul.Geometry;

/// <summary>A debugging tool that moves the sides of a ring of objects to the left. So a counter-clockwise ring shrinks.</summary>
public sealed class PolygonBuffering : SceneComponent
{
    /// <summary>How far the sides are moved, in metres.</summary>
    public float bufferDistance;
    public List<Transform> polygonPoints = [];
    public List<Vector3> bufferPoints = [];

    public void TryBuffer()
    {
        bufferPoints = [];
        for (var i = 0; i < polygonPoints.Count; i++)
        {
            var corner = polygonPoints[i].Position;
            var previous = polygonPoints[i == 0 ? ^1 : i - 1].Position;
            var next = polygonPoints[(i + 1) % polygonPoints.Count].Position;
            var before = Orthogonal(previous - corner).OnGround().Normalized();
            var after = Orthogonal(corner - next).OnGround().Normalized();
            LineIntersection(
                previous + before * bufferDistance,
                corner - previous,
                next + after * bufferDistance,
                corner - next,
                out var crossing);
            bufferPoints.Add(crossing);
        }
    }

    public static Vector3 Orthogonal(Vector3 input) => new(input.Z, 0, -input.X);

    /// <summary>
    /// Assumes that the lines meet ahead of the first point, as neighbouring sides of a polygon do. For others use
    /// <see cref="LineMath.LineIntersection"/>.
    /// </summary>
    public static bool LineIntersection(Vector3 p1, Vector3 d1, Vector3 p2, Vector3 d2, out Vector3 intersection)
    {
        const float parallel = 1e-4f;
        var divisor = Vector3.Cross(d1, d2).Length();
        intersection = divisor < parallel ? Vector3.Zero : p1 + d1 * (Vector3.Cross(p2 - p1, d2).Length() / divisor);
        return divisor >= parallel;
    }

    protected override void EachFrame()
    {
        if (bufferPoints.Count != polygonPoints.Count)
            return;
        for (var i = 0; i < bufferPoints.Count; i++)
        {
            var next = (i + 1) % bufferPoints.Count;
            DebugDraw.Line(polygonPoints[i].Position, polygonPoints[next].Position, Color.White);
            DebugDraw.Line(bufferPoints[i], bufferPoints[next], Color.White);
        }
    }
}
