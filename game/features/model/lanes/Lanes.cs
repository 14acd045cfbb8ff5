using System.Numerics;
using System.Runtime.InteropServices;

namespace Streethaul.Features;

/// <summary>Holds the lines along which trucks drive in one tile, and finds buildings and objects that would block them.</summary>
sealed class Lanes(Vector3 tileCenter)
{
    /// <summary>
    /// Distance from a street's centre line that must be free, in metres. It is the distance to the middle of a lane plus the width of a
    /// truck, because a trailer swings out.
    /// </summary>
    public const float FreeDistance = 4.5f;

    /// <summary>An object farther than this outside a tile can't block the tile's lanes. In metres.</summary>
    public const float Reach = 24;

    // Lines are cut into pieces that are no longer than a square of the grid. Each piece is stored under the square in which its middle
    // lies.
    const float Square = 24;
    const int Squares = (int)(2 * MappingConstants.HalfTileSize / Square) + 1;

    readonly Vector2 southWest = new Vector2(tileCenter.X, tileCenter.Z) - new Vector2(MappingConstants.HalfTileSize);

    // PERF: each row of squares has one list, in which a piece holds the index of the piece before it in the same square. These indexes
    // begin with 1; 0 means that there is none. A list for each square would be thousands of objects.
    readonly List<(GroundSegment Piece, int Before)>?[] rows = new List<(GroundSegment, int)>[Squares];
    readonly int[] lastOfSquare = new int[Squares * Squares];

    public void Add(ReadOnlySpan<Vector3> line)
    {
        for (var i = 1; i < line.Length; i++)
        {
            var pieces = (int)Math.Min(Vector3.Distance(line[i - 1], line[i]) / Square, 2 * Squares) + 1;
            for (var k = 0f; k < pieces; k++)
            {
                var from = Vector3.Lerp(line[i - 1], line[i], k / pieces);
                Store(new GroundSegment(from, Vector3.Lerp(line[i - 1], line[i], (k + 1) / pieces)));
            }
        }
    }

    /// <summary>Frees unused memory. To be called after the last line was added.</summary>
    public void Trim()
    {
        foreach (var row in rows)
            row?.TrimExcess();
    }

    void Store(GroundSegment piece)
    {
        var (x, z) = SquareOf((piece.From + piece.To) / 2);
        var row = rows[z] ??= [];
        row.Add((piece, lastOfSquare[z * Squares + x]));
        lastOfSquare[z * Squares + x] = row.Count;
    }

    (int X, int Z) SquareOf(Vector2 point)
    {
        var square = Vector2.Clamp((point - southWest) / Square, Vector2.Zero, new Vector2(Squares - 1));
        return ((int)square.X, (int)square.Y);
    }

    public bool AreBlockedBy(BuildingPolygon building) => DistanceTo(building, FreeDistance) < FreeDistance || BeginInside(building);

    public bool AreBlockedBy(SpawnPositionFeature thing)
    {
        var (halfWidth, radius) = SolidParts.Of(thing.spawnClass);
        var wing = Vector3.Transform(halfWidth, thing.lookRotation);
        return AreNear(new GroundSegment(thing.position - wing, thing.position + wing), FreeDistance + radius * (1 + thing.scale.X));
    }

    /// <summary>The distance from the building's walls to the nearest stored line, or <paramref name="limit"/> if that is less.</summary>
    public float DistanceTo(BuildingPolygon building, float limit)
    {
        var box = FootprintBox.Around(building.featureWorldPoints, margin: 0);
        var far = new Vector2(limit + Square / 2);
        var (low, high) = (SquareOf(box.Min - far), SquareOf(box.Max + far));
        for (var z = low.Z; z <= high.Z; z++)
        {
            var row = CollectionsMarshal.AsSpan(rows[z]);
            for (var x = low.X; x <= high.X; x++)
                for (var i = lastOfSquare[z * Squares + x]; i > 0; i = row[i - 1].Before)
                    limit = DistanceTo(building, box, row[i - 1].Piece, limit);
        }
        return limit;
    }

    /// <summary>
    /// PERF: compares the bounding boxes first. Most pairs of piece and wall are farther apart than the limit, which the boxes show at
    /// once.
    /// </summary>
    static float DistanceTo(BuildingPolygon building, in FootprintBox box, in GroundSegment piece, float limit)
    {
        var pieceBox = piece.Box;
        if (pieceBox.GapSquared(box) >= limit * limit)
            return limit;
        foreach (ref readonly var edge in building.polygonWorldEdges.AsSpan())
        {
            var wall = new GroundSegment(edge.start, edge.end);
            if (pieceBox.GapSquared(wall.Box) < limit * limit)
                limit = MathF.Min(limit, piece.DistanceTo(wall));
        }
        return limit;
    }

    /// <summary>
    /// All pieces that lie under the building or nearer to its walls than <paramref name="metres"/>. Null if there are more than <paramref
    /// name="maximum"/>.
    /// </summary>
    public List<GroundSegment>? Near(BuildingPolygon building, float metres, int maximum)
    {
        var box = FootprintBox.Around(building.featureWorldPoints, margin: 0);
        var found = new List<GroundSegment>();
        var areTooMany = Any(
            box.Min - new Vector2(metres),
            box.Max + new Vector2(metres),
            (building, box, metres, maximum, found),
            static (piece, query) =>
            {
                if (DistanceTo(query.building, query.box, piece, query.metres) < query.metres
                    || IsUnderRoof(query.building, new Vector3(piece.From.X, 0, piece.From.Y)))
                    query.found.Add(piece);
                return query.found.Count > query.maximum;
            });
        return areTooMany ? null : found;
    }

    public bool AreNear(GroundSegment segment, float metres) =>
        Any(Vector2.Min(segment.From, segment.To) - new Vector2(metres), Vector2.Max(segment.From, segment.To) + new Vector2(metres),
            (segment, metres), static (piece, query) => piece.DistanceTo(query.segment) < query.metres);

    /// <summary>True if a piece begins inside the building. This also finds a street that lies completely inside a large hall.</summary>
    public bool BeginInside(BuildingPolygon building)
    {
        var box = FootprintBox.Of(building);
        return Any(box.Min, box.Max, (building, box), static (piece, query) =>
        {
            var start = new Vector3(piece.From.X, 0, piece.From.Y);
            return query.box.Contains(start) && IsUnderRoof(query.building, start);
        });
    }

    static bool IsUnderRoof(BuildingPolygon building, Vector3 point)
    {
        if (!Rings.Contains(building.featureWorldPoints, point))
            return false;
        foreach (var yard in building.GetHoleWorldPoints())
            if (Rings.Contains(yard, point))
                return false;
        return true;
    }

    bool Any<T>(Vector2 min, Vector2 max, T query, Func<GroundSegment, T, bool> matches)
    {
        var (low, high) = (SquareOf(min - new Vector2(Square / 2)), SquareOf(max + new Vector2(Square / 2)));
        for (var z = low.Z; z <= high.Z; z++)
            for (var x = low.X; x <= high.X; x++)
                for (var i = lastOfSquare[z * Squares + x]; i > 0; i = rows[z]![i - 1].Before)
                    if (matches(rows[z]![i - 1].Piece, query))
                        return true;
        return false;
    }
}
