using System.Numerics;

namespace Streethaul.Features;

/// <summary>Provides the mission's route in scene positions, and the pieces of it that lie in a tile.</summary>
static class RouteInTile
{
    static RouteCoordinateData Data =>
        TileRoutineData.GetTileRoutineData<RouteCoordinateData>(eTileRoutine.HighlightedFeaturesVisualization)!;

    public static Vector3[] ToPickup => ToScene(Data.spawnToPickupRoute);
    public static Vector3[] ToDestination => ToScene(Data.pickupToDestinationRoute);
    public static Vector3[] Outline => ToScene(Data.routeBoundary);

    static Vector3[] ToScene(Vector2d[]? route) =>
        route is null ? [] : Array.ConvertAll(route, new SceneOrigin(Data.referencePoint).ToScene);

    /// <summary>
    /// The pieces of the route inside the tile, cut off at the tile's border. There are several if the route leaves the tile and returns.
    /// </summary>
    public static List<List<Vector3>> Pieces(Tile tile, Vector3[] route)
    {
        var pieces = new List<List<Vector3>> { new() };
        for (var i = 0; i < route.Length; i++)
        {
            var isInside = tile.BoundaryFrame.IsPointWithinEitherHoles(route[i]);
            if (isInside)
                pieces[^1].Add(route[i]);
            if (i == route.Length - 1)
                break;
            if (isInside == tile.BoundaryFrame.IsPointWithinEitherHoles(route[i + 1]))
                continue;
            if (tile.BoundaryFrame.GetIntersectionWithFrame(new Edge(route[i], route[i + 1]), out var crossing))
                pieces[^1].Add(crossing);
            if (isInside)
                pieces.Add([]);
        }
        pieces.RemoveAll(piece => piece.Count < 2);
        return pieces;
    }

    /// <summary>Cuts a piece of the route at sharp turns, but not where it reverses its direction.</summary>
    public static List<Line> CutAtTurns(List<Vector3> piece, Vector3 tileCenter)
    {
        const float sharpTurn = 0.5f;
        Line ToLine(List<Vector3> points) => new(Smoothing.EnsureMinimumThreePoints(points), null, tileCenter);
        var lines = new List<Line>();
        var run = new List<Vector3>();
        var before = Vector3.Zero;
        for (var i = 0; i + 1 < piece.Count; i++)
        {
            var direction = (piece[i + 1] - piece[i]).Normalized();
            run.Add(piece[i]);
            if (run.Count > 1 && MathF.Abs(Vector3.Dot(before, direction)) < sharpTurn)
            {
                lines.Add(ToLine(run));
                run = [piece[i]];
            }
            before = direction;
        }
        run.Add(piece[^1]);
        lines.Add(ToLine(run));
        return lines;
    }

    /// <summary>A rectangle around one segment of the route. It includes ground beside the street and beyond both ends.</summary>
    public static HighlightPolygon Around(Vector3 start, Vector3 end, float lengthBuffer, float widthBuffer)
    {
        PolygonExtensions.GeneratePolygonPointsFromSegment(
            start,
            end,
            out var direction,
            out var points,
            RoadConstants.roadWidth,
            lengthBuffer,
            widthBuffer);
        return new HighlightPolygon(points) { segmentDirection = direction };
    }
}
