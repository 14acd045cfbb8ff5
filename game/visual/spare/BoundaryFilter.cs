using System.Numerics;

namespace Streethaul.Visual;

/// <summary>Removes objects whose outlines on the ground intersect roads or each other.</summary>
public static class BoundaryFilter
{
    /// <summary>Keeps the objects whose outline isn't crossed by a road.</summary>
    public static List<T> FilterObjectsByBoundaryAndLinesIntersection<T>(
        List<T> objects,
        Func<T, Vector2[]> getBoundary,
        List<Vector2[]> roads) =>
        objects.FindAll(o =>
        {
            var boundary = getBoundary(o);
            return !roads.Exists(road => Crosses(boundary, road));
        });

    /// <summary>Keeps the largest objects, and removes those that touch, surround or lie in one that is kept.</summary>
    public static List<T> FilterObjectsWithBoundaryIntersection<T>(List<T> objects, Func<T, float> getArea, Func<T, Vector2[]> getBoundary)
    {
        var kept = new List<T>();
        foreach (var candidate in objects.OrderByDescending(getArea))
        {
            var boundary = getBoundary(candidate);
            if (!kept.Exists(k => Overlap(boundary, getBoundary(k))))
                kept.Add(candidate);
        }
        return kept;
    }

    static bool Overlap(Vector2[] a, Vector2[] b) =>
        BoundariesIntersect(a, b) || Array.TrueForAll(a, p => PointInPolygon(p, b)) || Array.TrueForAll(b, p => PointInPolygon(p, a));

    static bool BoundariesIntersect(Vector2[] a, Vector2[] b) => a.Length >= 3 && b.Length >= 3 && Crosses(a, [.. b, b[0]]);

    static bool Crosses(Vector2[] ring, Vector2[] line)
    {
        for (var i = 0; i < ring.Length; i++)
            for (var k = 0; k + 1 < line.Length; k++)
                if (LinesIntersect(ring[i], ring[(i + 1) % ring.Length], line[k], line[k + 1]))
                    return true;
        return false;
    }

    /// <summary>Uses the even-odd rule, so a point on the edge between two polygons belongs to only one of them.</summary>
    public static bool PointInPolygon(Vector2 point, Vector2[] polygon)
    {
        var isInside = false;
        for (int i = 0, j = polygon.Length - 1; i < polygon.Length; j = i++)
        {
            var a = polygon[i];
            var b = polygon[j];
            if (Rings.IsCrossedRightOf(point.X, point.Y, a.X, a.Y, b.X, b.Y))
                isInside = !isInside;
        }
        return isInside;
    }

    /// <summary>Lines that only touch with an end intersect, too. Parallel lines never do.</summary>
    public static bool LinesIntersect(Vector2 a1, Vector2 a2, Vector2 b1, Vector2 b2) =>
        SegmentCrossing.Find(ToGround(a1), ToGround(a2), ToGround(b1), ToGround(b2), out _);

    static Vector3 ToGround(Vector2 point) => new(point.X, 0, point.Y);
}
