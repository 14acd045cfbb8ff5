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
        var pieces = new List<List<Vector3>>();
        for (var i = 1; i < route.Length; i++)
        {
            if (Clip(new Edge(route[i - 1], route[i]), tile.BoundaryFrame) is not var (start, end))
                continue;
            if (pieces.Count == 0 || pieces[^1][^1] != start)
                pieces.Add([start]);
            pieces[^1].Add(end);
        }
        return pieces;
    }

    /// <summary>Returns the part of a segment that lies in the tile. Both ends may lie outside, where a street cuts off a corner.</summary>
    static (Vector3 Start, Vector3 End)? Clip(Edge segment, Frame frame)
    {
        var ends = frame.Crossings(segment);
        foreach (var point in (Vector3[])[segment.start, segment.end])
            if (frame.IsPointWithinEitherHoles(point))
                ends.Add(point);
        if (ends.Count < 2)
            return null;
        float FromStart(Vector3 point) => Vector3.DistanceSquared(segment.start, point);
        var (start, end) = (ends.MinBy(FromStart), ends.MaxBy(FromStart));
        return start == end ? null : (start, end); // a segment may only touch the border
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
