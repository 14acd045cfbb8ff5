/*
 * Combines the side streets that cross the route with the route's own lines in one list, which
 * FinalizeProcessing adds to the tile. The side streets are chosen with the polygons in
 * HighlightPolygon.Slot, so these must be stored before ProcessTile runs; without them, only the
 * route's lines remain.
 */
using System.Numerics;

namespace Streethaul.Features;

/// <summary>Selects the tile's streets: the route itself, and the side streets that meet it nearly at a right angle.</summary>
public sealed class TileRouteLineCrossMatchPreprocessing : TileStep
{
    const float minimumGoodIntersectionAngle = 70;

    List<Line> finalizedLines = [];

    public override string StepTitle => "Route and Line cross matching";

    public override void ProcessTile(Tile tile, TileConfiguration configuration)
    {
        var besideRoute = tile.GetFeatures<HighlightPolygon>(HighlightPolygon.Slot) ?? [];
        // This assignment replaces the list, so it has to come before the route's lines are
        // appended below.
        finalizedLines = [.. (tile.GetFeatures<Line>(Line.HighlightSlot) ?? [])
            .Where(line => besideRoute.Exists(polygon => CrossesSteeply(line, polygon)) && !IsCovered(line, besideRoute))];
        foreach (var route in (Vector3[][])[RouteInTile.ToPickup, RouteInTile.ToDestination])
        {
            GetAllSegmentsContainedInTile(tile, route, out var pieces);
            foreach (var piece in pieces)
                AddRouteSegmentAsLines(piece, tile.SceneTileCenter);
        }
    }

    public static void GetAllSegmentsContainedInTile(Tile tile, Vector3[] route, out List<List<Vector3>> pieces) =>
        pieces = RouteInTile.Pieces(tile, route);

    public void AddRouteSegmentAsLines(List<Vector3> piece, Vector3 tileCenter) =>
        finalizedLines.AddRange(RouteInTile.CutAtTurns(piece, tileCenter));

    /// <summary>
    /// The angle is measured only at the pair of edges that the intersection test reports. A
    /// crossing at 80 degrees counts, one at 60 doesn't.
    /// </summary>
    static bool CrossesSteeply(Line line, HighlightPolygon polygon) =>
        PolygonExtensions.DoEdgeArraysIntersect(line.edges, polygon.parallelEdges, out var i, out var j)
        && PolygonExtensions.GetIntersectionAngleAcute(line.edges[i], polygon.parallelEdges[j]) >= minimumGoodIntersectionAngle;

    /// <summary>
    /// The points may lie in different polygons, so a line running along several segments of the
    /// route is covered too.
    /// </summary>
    static bool IsCovered(Line line, List<HighlightPolygon> polygons) =>
        Array.TrueForAll(
            line.featureWorldPoints,
            point => polygons.Exists(polygon => PolygonExtensions.PolygonContainsPoint(polygon, point)));

    public override void FinalizeProcessing(Tile tile) => tile.AddFinalFeatures(Line.FinalizedSlot, finalizedLines);

    public override object Clone() => new TileRouteLineCrossMatchPreprocessing();
}
