/*
 * Passes each call on unchanged to GeneralGeometry and keeps no state, so a change of behaviour
 * there shows here too. The points and index pairs from toEdgesAndPoints have the form that
 * Triangulate.triangulate takes.
 */
using System.Numerics;

namespace Streethaul.Geometry.YelvarGeometry;

/// <summary>Other names for the methods of <see cref="GeneralGeometry"/>, which the debugging tools for tiles use.</summary>
public static class G
{
    /// <summary>
    /// Callers get the value compiled in, so after a change in GeneralGeometry other assemblies
    /// must be rebuilt too.
    /// </summary>
    public const int HOLE_TRIES = GeneralGeometry.HOLE_TRIES;

    /// <summary>
    /// Positive if b is counter-clockwise from a, as with (1, 0) and (0, 1), and negative if it is
    /// clockwise.
    /// </summary>
    public static float Cross(Vector2 a, Vector2 b) => GeneralGeometry.cross(a, b);

    public static float horizontalIntersection((Vector2 start, Vector2 end) line, float point) =>
        GeneralGeometry.horizontalIntersection(line, point);

    public static bool IsPointInPolygon(Vector2 point, Vector2[] polygon) => GeneralGeometry.inPolygon(point, polygon);
    /// <summary>
    /// Both arguments have the same type, so swapping them still compiles but asks a different
    /// question.
    /// </summary>
    public static bool IsAnyPointInPolygon(Vector2[] points, Vector2[] polygon) => GeneralGeometry.anyPointInPolygon(points, polygon);
    public static bool IsPolygonInPolygon(Vector2[] polygonA, Vector2[] polygonB) => GeneralGeometry.polygonInPolygon(polygonA, polygonB);
    public static bool IsCounterClockwise(Vector2[] polygon) => GeneralGeometry.isCounterClockwise(polygon);

    public static (Vector2[] points, (int start, int end)[] edges) toEdgesAndPoints(Vector2[] polygon) =>
        GeneralGeometry.toEdgesAndPoints(polygon);

    public static (Vector2[] points, (int start, int end)[] edges) toEdgesAndPointsBig(Vector2[][] polygons) =>
        GeneralGeometry.toEdgesAndPointsBig(polygons);

    public static (Vector2[] points, (int start, int end)[] edges) union(
        (Vector2[] points, (int start, int end)[] edges) a, (Vector2[] points, (int start, int end)[] edges) b) =>
        GeneralGeometry.union(a, b);

    public static List<List<Vector2[]>> collectHoles(List<Vector2[]> polygons) => GeneralGeometry.collectHoles(polygons);
}
