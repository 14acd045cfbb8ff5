/*
 * Compares the square's triangles with exact index triples, which works because the same input
 * gives the same triangles in the same order.
 */
namespace Streethaul.Geometry.YelvarGeometry;

/// <summary>Runs the tests of <see cref="Geometry.GeometryTest"/> with <see cref="Triangulate"/>.</summary>
public static class GeometryTest
{
    public static void test()
    {
        var (points, edges) = G.toEdgesAndPoints(Geometry.GeometryTest.square);
        // The message below is built even if the check holds, so missing triangles must not throw;
        // they show as (0, 0, 0).
        var triangles = Triangulate.triangulate(points, edges);
        (bool, string)[] checks =
        [
            .. Geometry.GeometryTest.RingChecks("(0.5,0) is not in square top indendt"),
            (triangles is [(3, 1, 0), (1, 3, 2)],
                $"{("Wrong triangulation of square", triangles.Length, triangles.FirstOrDefault(), triangles.ElementAtOrDefault(1))}"),
        ];
        if (Geometry.GeometryTest.Hold(checks))
            Log.Info("Geometry all good");
    }
}
