/*
 * Widens each segment of the routes into buffer points, gathers them in one list and wraps that
 * list in a single convex outline.
 */
namespace Streethaul.Shell;

/// <summary>
/// Calculates a convex outline round both routes of a job, with room beside the streets. Points are latitude and longitude.
/// </summary>
static class RouteBoundary
{
    const float LengthBuffer = 200, WidthBuffer = 300;

    public static Vector2d[] Around(params Vector2d[]?[] routes)
    {
        var corners = new List<Vector2d>();
        foreach (var route in routes)
            AddSegmentBufferPoints(route ?? [], corners);
        return ConvexOutline.Around(corners);
    }

    public static Vector2d[] RectangleAround(Vector2d[] points)
    {
        // Min and Max throw on an empty sequence, so no points give no rectangle.
        if (points.Length == 0)
            return [];
        var low = new Vector2d(points.Min(p => p.x), points.Min(p => p.y));
        var high = new Vector2d(points.Max(p => p.x), points.Max(p => p.y));
        // The corners go round the rim, so neighbours share a side: (1, 2) and (3, 5) give (3, 5),
        // (3, 2), (1, 2), (1, 5).
        return [high, new(high.x, low.y), low, new(low.x, high.y)];
    }

    static void AddSegmentBufferPoints(Vector2d[] route, List<Vector2d> corners)
    {
        // Starts at 1 because each segment needs its predecessor; a route with fewer than two
        // points adds nothing.
        for (var i = 1; i < route.Length; i++)
        {
            PolygonExtensions.GeneratePolygonPointsFromSegmentCoordinateSpace(
                route[i - 1],
                route[i],
                out var points,
                RoadConstants.roadWidth,
                LengthBuffer,
                WidthBuffer);
            corners.AddRange(points);
        }
    }
}
