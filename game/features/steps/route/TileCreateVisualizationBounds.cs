/*
 * Checks the route's outline as a whole, without cutting it at the tile's border, and stores it as
 * one polygon in the slot that TileCategorizeFeature reads as the important area. ValidatePolygon
 * runs three checks in turn and stops at the first fault. An empty or faulty outline adds no
 * polygon, and TileCategorizeFeature then keeps only the features near the route.
 */
using System.Numerics;

namespace Streethaul.Features;

/// <summary>
/// Creates a polygon from the route's boundary. Creates none if the boundary is faulty, for example if it crosses itself.
/// </summary>
public sealed class TileCreateVisualizationBounds : TileStep
{
    /// <summary>
    /// Compared with squared lengths, so it means a length of 0.01. It limits both the shortest
    /// edge and the gap between two edges.
    /// </summary>
    const float DegenerateEdgeSqrThreshold = 1e-4f;

    List<HighlightPolygon> missionBoundaryPolygons = [];

    public override string StepTitle => "Mission boundary polygon";

    public override void ProcessTile(Tile tile, TileConfiguration configuration)
    {
        missionBoundaryPolygons = [];
        var outline = RouteInTile.Outline;
        if (outline.Length == 0)
            return;
        var polygon = new HighlightPolygon(outline);
        if (ValidatePolygon(polygon, out _))
            missionBoundaryPolygons.Add(polygon);
    }

    public static bool ValidatePolygon(HighlightPolygon polygon, out string error)
    {
        // Each check returns null if it finds no fault, which lets the next one run. The later
        // checks can therefore rely on at least three edges.
        error = FindShapeFault(polygon.WorldPointArray.Length, polygon.polygonEdges)
            ?? FindEdgeFault(polygon.polygonEdges)
            ?? FindCrossing(polygon.polygonEdges)
            ?? "";
        return error == "";
    }

    static string? FindShapeFault(int points, Edge[] edges) =>
        points < 3 ? $"fewer than 3 points ({points})"
        : edges.Length != points ? $"edge count ({edges.Length}) does not match point count ({points})"
        : null;

    static string? FindEdgeFault(Edge[] edges)
    {
        for (var i = 0; i < edges.Length; i++)
        {
            var next = (i + 1) % edges.Length;
            if (edges[i].direction.LengthSquared() < DegenerateEdgeSqrThreshold)
                return $"degenerate (near zero-length) edge at index {i}";
            if (Vector3.DistanceSquared(edges[i].end, edges[next].start) >= DegenerateEdgeSqrThreshold)
                return $"boundary does not close between edge {i} and edge {next}";
        }
        return null;
    }

    static string? FindCrossing(Edge[] edges)
    {
        // Neighbouring edges share a point, which is no fault, so j starts at i + 2 and the pair
        // of first and last edge is left out. With four edges, only 0 with 2 and 1 with 3 are
        // tested.
        for (var i = 0; i < edges.Length; i++)
            for (var j = i + 2; j < edges.Length; j++)
                if (!(i == 0 && j == edges.Length - 1) && PolygonExtensions.DoEdgesIntersect(edges[i], edges[j]))
                    return $"boundary self-intersects between edge {i} and edge {j} - points are not consecutive";
        return null;
    }

    public override void FinalizeProcessing(Tile tile) =>
        tile.AddFinalFeatures(HighlightPolygon.ImportantAreaSlot, missionBoundaryPolygons);

    public override object Clone() => new TileCreateVisualizationBounds();
}
