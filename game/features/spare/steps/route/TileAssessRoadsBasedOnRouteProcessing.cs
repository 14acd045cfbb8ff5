/*
 * Turns the pieces of both routes in the tile into roads, then sorts the tile's raw lines by how
 * they meet them. ProcessTile puts a polygon around each edge of these roads, and FindStrict picks
 * the ones that decide what counts as a crossing. Lines that cross steeply become roads too,
 * unless a polygon contains them, and lines clear of all polygons are kept as lines. The results
 * wait in three fields until FinalizeProcessing adds them to the tile.
 */
using System.Numerics;

namespace Streethaul.Features;

/// <summary>
/// Builds roads from the route itself and from the lines that cross it. Also stores the lines that don't touch the route.
/// </summary>
public sealed class TileAssessRoadsBasedOnRouteProcessing : TileStep
{
    const float roadSegmentLengthBuffering = 25, roadSegmentWidthBuffering = 22.5f;

    List<Road> roads = [];
    List<HighlightPolygon> strictRouteRoadSegmentPolygons = [];
    List<Line> linesAwayFromRoute = [];

    public override string StepTitle => "Assess roads based on route";

    public override void ProcessTile(Tile tile, TileConfiguration configuration)
    {
        roads = [];
        foreach (var route in (Vector3[][])[RouteInTile.ToPickup, RouteInTile.ToDestination])
            foreach (var piece in RouteInTile.Pieces(tile, route))
                AddSegmentAsRoads(piece, tile.SceneTileCenter);

        // Built before the crossing lines join the list of roads, so that only the route's own
        // roads get polygons.
        var routeRoadSegmentPolygons = new List<HighlightPolygon>();
        foreach (var road in roads)
            foreach (var edge in road.edges)
                routeRoadSegmentPolygons.Add(
                    RouteInTile.Around(edge.start, edge.end, roadSegmentLengthBuffering, roadSegmentWidthBuffering));
        strictRouteRoadSegmentPolygons = FindStrict(routeRoadSegmentPolygons);

        // ToLookup tests all lines right here, so the strict polygons must already be set. A line
        // that touches a polygon without a steep crossing ends up in neither result.
        var lines = (tile.GetFeatures<Line>(Line.RawSlot) ?? []).ToLookup(CrossesRoute);
        foreach (var line in lines[true])
            if (!routeRoadSegmentPolygons.Exists(polygon =>
                PolygonExtensions.PointsContainPoints(polygon.WorldPointArray, line.featureWorldPoints)))
                roads.Add(new Road(line, RoadConstants.roadWidth));
        linesAwayFromRoute = [.. lines[false].Where(line => !routeRoadSegmentPolygons.Exists(polygon => Touches(line, polygon)))];
    }

    public void AddSegmentAsRoads(List<Vector3> piece, Vector3 tileCenter)
    {
        foreach (var line in RouteInTile.CutAtTurns(piece, tileCenter))
            roads.Add(new Road(line, RoadConstants.roadWidth));
    }

    /// <summary>
    /// Returns the polygons whose direction is nearly that of the first one, or differs from it by at least 90 degrees. The first one
    /// itself is left out, and so is each polygon that overlaps the one before it.
    /// </summary>
    static List<HighlightPolygon> FindStrict(List<HighlightPolygon> polygons)
    {
        const float sameDirection = 0.95f;
        var first = polygons.FindIndex(polygon => polygon.segmentDirection != Vector3.Zero);
        if (first == -1)
            return [];
        // For unit vectors, 0.95 is the cosine of about 18 degrees: a segment turned by 10 degrees
        // stays (0.98), one turned by 45 is dropped (0.71), and one turned by 120 stays (-0.5).
        var strict = polygons.Skip(first + 1)
            .Where(polygon => Vector3.Dot(polygons[first].segmentDirection, polygon.segmentDirection) is <= 0 or >= sameDirection).ToList();
        // Going backwards, a removal doesn't shift the entries still to be tested. If A, B and C
        // overlap in a chain, C is removed because of B, then B because of A.
        for (var i = strict.Count - 1; i > 0; i--)
            if (PolygonExtensions.DoEdgeArraysIntersect(strict[i].polygonEdges, strict[i - 1].polygonEdges))
                strict.RemoveAt(i);
        return strict;
    }

    bool CrossesRoute(Line line)
    {
        const float leastAngle = 75;
        return strictRouteRoadSegmentPolygons.Exists(polygon =>
            PolygonExtensions.DoEdgeArraysIntersect(line.edges, polygon.parallelEdges, out var i, out var j)
            && PolygonExtensions.GetIntersectionAngleAcute(line.edges[i], polygon.parallelEdges[j]) >= leastAngle);
    }

    /// <summary>
    /// The edges catch a line that passes through without a point inside, and the points catch one
    /// that lies wholly inside.
    /// </summary>
    static bool Touches(Line line, HighlightPolygon polygon) =>
        PolygonExtensions.DoEdgeArraysIntersect(line.edges, polygon.polygonEdges)
        || PolygonExtensions.PolygonContainsAtLeastOnePoint(polygon, line.featureWorldPoints);

    public override void FinalizeProcessing(Tile tile)
    {
        tile.AddFinalFeatures(Road.Slot, roads);
        tile.AddFinalFeatures(Line.FinalizedSlot, linesAwayFromRoute);
        tile.AddFinalFeatures(HighlightPolygon.Slot, strictRouteRoadSegmentPolygons);
    }

    public override object Clone() => new TileAssessRoadsBasedOnRouteProcessing();
}
