using System.Numerics;

namespace Streethaul.Geometry;

/// <summary>Distributes points over an area on the ground or along its outline.</summary>
public static class PolygonSampling
{
    /// <summary>Returns a regular grid of points inside the ring.</summary>
    public static List<Vector3> GeneratePointsUniform(float radius, Vector3[] polygon) =>
        GeneratePointsUniform(radius, Bounds.Around(polygon), polygon);

    public static List<Vector3> GeneratePointsUniform(float radius, Bounds bounds, Vector3[] polygon) =>
        GridSampling.Inside(radius, bounds, polygon);

    /// <summary>Returns a grid of points that becomes thinner the farther it is from the middles of the sides.</summary>
    public static List<Vector3> GeneratePointsUniformContour(float radius, Vector3[] polygon) => GridSampling.NearContour(radius, polygon);

    /// <summary>Returns random points on small arcs along each side. The arcs bend to the right of the side.</summary>
    public static List<Vector3> GeneratePointsOnContour(float radius, Vector3[] polygon, float tStartEndOffset)
    {
        var result = new List<Vector3>();
        for (var i = 0; i < polygon.Length && radius > 0; i++)
        {
            var a = polygon[i];
            var b = polygon[(i + 1) % polygon.Length];
            var length = Vector3.Distance(a, b);
            var from = a;
            for (var j = 1; j <= MathF.Ceiling(length / radius); j++)
            {
                var to = Vector3.Lerp(a, b, Math.Clamp(j * radius / length, 0, 1));
                var t = Helpers.ThreadSafeRandom(tStartEndOffset, 1 - tStartEndOffset);
                result.Add(SlerpCentered(from, to, t, (to - from).Normalized().RightOnGround()));
                from = to;
            }
        }
        return result;
    }

    /// <summary>Returns random points that are at least the radius apart, so that they don't form groups.</summary>
    public static List<Vector3> GeneratePointsWithNoise(float radius, Vector3[] polygon)
    {
        var bounds = Bounds.Around(polygon);
        return GeneratePointsWithNoise(radius, bounds.Min.X, bounds.Max.X, bounds.Min.Z, bounds.Max.Z, p => IsPointInPolygon(p, polygon));
    }

    /// <summary>Returns no points in the holes.</summary>
    public static List<Vector3> GeneratePointsWithNoise(float radius, FlatPolygon? polygon)
    {
        if (polygon is null || polygon.points.Length == 0 || polygon.edgeStart.Length <= 2)
            return [];
        var (low, high) = (polygon.points[0], polygon.points[0]);
        foreach (var p in polygon.points)
            (low, high) = (Vector2.Min(low, p), Vector2.Max(high, p));
        return GeneratePointsWithNoise(radius, low.X, high.X, low.Y, high.Y, p => IsPointInPolygon(p, polygon));
    }

    public static List<Vector3> GeneratePointsWithNoise(
        float radius,
        float minX,
        float maxX,
        float minZ,
        float maxZ,
        Predicate<Vector3> isInside) =>
        radius <= 0 || maxX <= minX || maxZ <= minZ ? [] : new BlueNoise(radius, minX, maxX, minZ, maxZ, isInside).Sample();

    public static bool IsPointInPolygon(Vector3 point, Vector3[] polygon) => Rings.Contains(polygon, point);

    public static bool IsPointInPolygon(Vector3 point, FlatPolygon polygon)
    {
        var inside = false;
        for (var i = 0; i < polygon.edgeStart.Length; i++)
        {
            var a = polygon.points[polygon.edgeStart[i]];
            var b = polygon.points[polygon.edgeEnd[i]];
            if (Rings.IsCrossedRightOf(point.X, point.Z, a.X, a.Y, b.X, b.Y))
                inside = !inside;
        }
        return inside;
    }

    /// <summary>
    /// Returns a point on an arc from one point to the other. The arc's centre is the middle between them minus <paramref
    /// name="directionOffset"/>.
    /// </summary>
    public static Vector3 SlerpCentered(Vector3 p1, Vector3 p2, float slerpT, Vector3 directionOffset)
    {
        var center = (p1 + p2) / 2 - directionOffset;
        return center + Vectors.Slerp(p1 - center, p2 - center, slerpT);
    }

    public static float ThreadSafeRandom(float min, float max, Random? random = null) => Helpers.ThreadSafeRandom(min, max, random);

    public static int ThreadSafeRandom(int min, int max, Random? random = null) => Helpers.ThreadSafeRandom(min, max, random);
}
