using Streethaul.Sim.Roads.Runtime;

namespace Streethaul.Content;

/// <summary>
/// The road pieces of some tiles that have fewer than two exits. A street that ends at the border of a tile whose neighbour isn't loaded
/// isn't one of them, because the neighbour may continue it.
/// </summary>
sealed class DeadEnds
{
    /// <summary>Distance in metres from a tile's border within which the end of a street counts as lying on it.</summary>
    const float BorderWidth = 2;

    readonly IReadOnlyList<MapTileRoads> tiles;
    readonly Dictionary<RuntimeSegmentCustom, int> exits = new(ReferenceEqualityComparer.Instance);
    readonly Queue<RuntimeSegmentCustom> found = [];

    public DeadEnds(IReadOnlyList<MapTileRoads> tiles)
    {
        this.tiles = tiles;
        foreach (var (piece, square) in Pieces)
            SetExits(piece, piece.Nodes.Count(node => node.ConnectedExternalNode is not null || LeadsIntoUnknown(node.Position, square)));
        while (found.TryDequeue(out var piece))
            foreach (var node in piece.Nodes)
                if (node.ConnectedExternalNode?.Owner is { } neighbour && exits.TryGetValue(neighbour, out var count))
                    SetExits(neighbour, count - 1);
    }

    /// <summary>All pieces that were checked. Those of prepared routes aren't, since they really end where their lines end.</summary>
    public IEnumerable<(RuntimeSegmentCustom Piece, TileSquare Square)> Pieces =>
        from tile in tiles
        where tile.Square is not null
        from piece in tile.Pieces
        select (piece, tile.Square!.Value);

    public bool Contains(RuntimeSegmentCustom piece) => exits.GetValueOrDefault(piece) < 2;

    /// <summary>
    /// Sets the number of exits of a piece. When fewer than two are left, the piece becomes a dead end, and is queued once.
    /// </summary>
    void SetExits(RuntimeSegmentCustom piece, int count)
    {
        var wasOpen = !exits.TryGetValue(piece, out var before) || before > 1;
        exits[piece] = count;
        if (wasOpen && count < 2)
            found.Enqueue(piece);
    }

    public bool LeadsIntoUnknown(Vector3 end, TileSquare square)
    {
        var from = end - square.Center;
        var (x, z) = (MathF.Abs(from.X), MathF.Abs(from.Z));
        if (MathF.Max(x, z) < square.HalfSize - BorderWidth)
            return false;
        var across = x > z ? new Vector3(MathF.Sign(from.X), 0, 0) : new Vector3(0, 0, MathF.Sign(from.Z));
        var next = square.Center + across * 2 * square.HalfSize;
        return !tiles.Any(tile => tile.Square is { } other && Vector3.Distance(other.Center, next) < square.HalfSize);
    }
}
