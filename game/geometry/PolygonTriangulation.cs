using System.Numerics;

namespace Streethaul.Geometry;

/// <summary>
/// Divides rings on the ground into triangles by ear clipping. Rings run clockwise as seen from above, holes counter-clockwise.
/// </summary>
public static class PolygonTriangulation
{
    /// <summary>
    /// Returns three indexes for each triangle. If the ring crosses itself, some triangles are missing. Returns null for fewer than three
    /// points.
    /// </summary>
    public static List<int>? Triangulate(List<Vector3> polygon) => EarClipping.Clip(Spans.Of(polygon));

    public static List<int>? Triangulate(Vector3[] polygon) => EarClipping.Clip(polygon);

    /// <summary>The indexes count the points of the outer ring first, and then those of each hole that has at least three points.</summary>
    public static List<int>? TriangulateWithHoles(List<Vector3>? outerPolygon, List<List<Vector3>?> holes)
    {
        if (outerPolygon is not { Count: >= 3 })
        {
            Log.Error("A polygon must have at least 3 vertices.");
            return null;
        }
        var allPoints = new List<Vector3>(outerPolygon);
        var holeStartIndices = new List<(int start, int count)>();
        foreach (var hole in holes)
        {
            if (hole is not { Count: >= 3 })
            {
                Log.Warning("Skipping invalid hole with fewer than 3 points.");
                continue;
            }
            holeStartIndices.Add((allPoints.Count, hole.Count));
            allPoints.AddRange(hole);
        }
        var joined = HoleBridges.ConnectHolesToOuterPolygon(Spans.Of(allPoints), outerPolygon.Count, holeStartIndices);
        var triangles = EarClippingWithHoles.Clip(Spans.Of(allPoints), joined, outerPolygon.Count);
        if (triangles is null)
            Log.Error("No valid ear found. Polygon may be invalid.");
        return triangles;
    }
}
