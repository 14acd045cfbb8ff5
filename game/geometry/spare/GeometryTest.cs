/*
 * Runs the geometry methods on small fixed rings with known answers and logs each mismatch. test
 * computes a triangulation and an inset of the square, joins them with the results of RingChecks
 * and passes the list to Hold, which logs the faults and decides whether the success line appears.
 * The expected numbers depend on the corners and their order in the shared rings.
 */
using System.Numerics;

namespace Streethaul.Geometry;

/// <summary>
/// Tests the geometry methods while the game runs. A debugging tool calls this before it draws a tile. Faults are logged as errors.
/// </summary>
public static class GeometryTest
{
    /// <summary>
    /// Closed counter-clockwise rings that repeat their first corner at the end. thickSide has an
    /// extra corner at (-1,0), level with the tested point (0,0); both notches reach in to (0,0),
    /// level with (0.5,0).
    /// </summary>
    internal static readonly Vector2[]
        square = [new(1, 1), new(-1, 1), new(-1, -1), new(1, -1), new(1, 1)],
        thickSide = [new(1, 1), new(-1, 1), new(-1, 0), new(-1, -1), new(1, -1), new(1, 1)],
        topNotch = [new(1, 1), new(0, 0), new(-1, 1), new(-1, -1), new(1, -1), new(1, 1)],
        bottomNotch = [new(1, 1), new(-1, 1), new(-1, -1), new(0, 0), new(1, -1), new(1, 1)];

    /// <summary>
    /// inner[0] has the same Y as the second corner of outer, so its check covers a point level
    /// with a corner.
    /// </summary>
    static readonly Vector2[]
        outer =
        [
            new(12.552738f, -489.92682f), new(31.864643f, -494.46365f), new(27.358532f, -500.81525f), new(31.220913f, -501.72263f),
            new(28.967857f, -504.62619f), new(6.1154366f, -499.18198f), new(12.552738f, -489.92682f),
        ],
        inner = [new(18.024445f, -494.46365f), new(15.449524f, -497.91165f), new(22.20869f, -499.54492f), new(24.461746f, -496.09692f),
            new(18.024445f, -494.46365f)];

    public static void test()
    {
        var (points, edges) = GeneralGeometry.toEdgesAndPoints(square);
        // The check compares exact indices, so an equally valid triangulation in another order
        // fails too.
        var triangles = PolygonTriangulationWithHoles.triangulate(points, [.. edges.Select(e => e.start)], [.. edges.Select(e => e.end)]);
        // The wavefront moves sides to their right, so the ring must run clockwise to shrink.
        var inset = new StraightSkeleton(new FlatPolygon(Enumerable.Reverse(square).ToArray(), []), 0.5f);
        var pointCount = inset.points.Length;
        var edgeCount = inset.edges.Length;
        // Expects 30 = 3 * 10: two triangles inside the inner square and two in each of the four
        // strips around it.
        var indexCount = inset.triangulateFull().Length;
        (bool, string)[] checks =
        [
            .. RingChecks("(0.5,0) is not in square top indent"),
            (triangles is [3, 1, 0, 1, 3, 2],
                $"{("Wrong triangulation of square", triangles.Length, triangles.FirstOrDefault(), triangles.ElementAtOrDefault(1))}"),
            ((pointCount, edgeCount, indexCount) == (8, 8, 30), $"{("Wrong intrusion of the square", pointCount, edgeCount, indexCount)}"),
        ];
        if (Hold(checks))
            Log.Info("GeneralGeometryeometry all good");
    }

    internal static (bool holds, string fault)[] RingChecks(string topNotchFault)
    {
        var edges = GeneralGeometry.toEdgesAndPoints(square).edges;
        return
        [
            (GeneralGeometry.inPolygon(new(0, 0), square), "(0,0) is not in square"),
            (GeneralGeometry.inPolygon(new(0, 0), thickSide), "(0,0.1234567) is not in square thick side"),
            (!GeneralGeometry.inPolygon(new(2, 0), square), "(2,0) is in square"),
            (!GeneralGeometry.inPolygon(new(0, 2), square), "(0,2) is in square"),
            (!GeneralGeometry.inPolygon(new(2, 2), square), "(2,2) is in square"),
            (GeneralGeometry.inPolygon(new(0.5f, 0), topNotch), topNotchFault),
            (GeneralGeometry.inPolygon(new(0.5f, 0), bottomNotch), "(0.5,0) is not in square bottom indent"),
            (GeneralGeometry.inPolygon(inner[0], outer), $"{inner[0]} is not in outer test."),
            (GeneralGeometry.polygonInPolygon(inner, outer), "inner is not in outer"),
            (GeneralGeometry.isCounterClockwise(square), "Square is clockwise"),
            (edges is [(0, 1), (1, 2), (2, 3), (3, 0)], $"Wrong edges of a square: {string.Join(", ", edges)}"),
        ];
    }

    internal static bool Hold((bool holds, string fault)[] checks)
    {
        // Logs all faults before answering, so one run shows every failed check.
        foreach (var (holds, fault) in checks)
            if (!holds)
                Log.Error(fault);
        return Array.TrueForAll(checks, check => check.holds);
    }
}
