using System.Collections;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Roads.Runtime;

namespace Streethaul.Content;

/// <summary>
/// Closes dead-end streets for cars, because cars could neither turn round there nor despawn unseen. A street that ends at the border of a
/// tile whose neighbour isn't loaded stays open, because the neighbour may continue it.
/// </summary>
sealed class DeadEndStreets(IReadOnlyList<MapTileRoads> tiles)
{
    /// <summary>Distance in metres from a tile's border within which the end of a street counts as lying on it.</summary>
    const float BorderWidth = 2;

    const int PiecesPerFrame = 300;

    readonly Dictionary<RuntimeSegmentCustom, int> exits = new(ReferenceEqualityComparer.Instance);
    readonly Queue<RuntimeSegmentCustom> deadEnds = [];

    /// <summary>Checks all roads again, because a tile that is added or removed opens and closes streets in its neighbours.</summary>
    public static void Mark(IReadOnlyList<MapTileRoads> tiles, RuntimeRoadManagerCustom manager)
    {
        var streets = new DeadEndStreets(tiles);
        streets.Find();
        foreach (var (piece, square) in streets.Pieces)
            streets.Mark(piece, square, manager);
    }

    /// <summary>Does the same over many frames. A worker task finds the dead ends.</summary>
    public static IEnumerator MarkSlowly(IReadOnlyList<MapTileRoads> tiles, RuntimeRoadManagerCustom manager)
    {
        var streets = new DeadEndStreets(tiles);
        var finding = Workers.Run(streets.Find);
        while (!finding.IsCompleted)
            yield return null;
        foreach (var some in streets.Pieces.Chunk(PiecesPerFrame))
        {
            foreach (var (piece, square) in some)
                streets.Mark(piece, square, manager);
            yield return null;
        }
    }

    IEnumerable<(RuntimeSegmentCustom Piece, TileSquare Square)> Pieces =>
        from tile in tiles
        where tile.Square is not null
        from piece in tile.Pieces
        select (piece, tile.Square!.Value);

    void Find()
    {
        foreach (var (piece, square) in Pieces)
            SetExits(piece, piece.Nodes.Count(node => node.ConnectedExternalNode is not null || LeadsIntoUnknown(node.Position, square)));
        while (deadEnds.TryDequeue(out var piece))
            foreach (var node in piece.Nodes)
                if (node.ConnectedExternalNode?.Owner is { } neighbour && exits.TryGetValue(neighbour, out var count))
                    SetExits(neighbour, count - 1);
    }

    void Mark(RuntimeSegmentCustom piece, TileSquare square, RuntimeRoadManagerCustom manager)
    {
        foreach (var node in piece.Nodes)
        {
            Open(manager, node, external: false, exits.GetValueOrDefault(piece) > 1);

            // An end without a neighbour is closed to cars that would leave there, even if the piece has other exits. It stays open only if
            // it lies at the border to a tile that isn't loaded.
            if (node.ConnectedExternalNode is null)
                Open(manager, node, external: true, LeadsIntoUnknown(node.Position, square));
        }
    }

    /// <summary>
    /// Sets the number of exits of a piece. When fewer than two are left, the piece becomes a dead end, and is queued once.
    /// </summary>
    void SetExits(RuntimeSegmentCustom piece, int count)
    {
        var wasOpen = !exits.TryGetValue(piece, out var before) || before > 1;
        exits[piece] = count;
        if (wasOpen && count < 2)
            deadEnds.Enqueue(piece);
    }

    bool LeadsIntoUnknown(Vector3 end, TileSquare square)
    {
        var from = end - square.Center;
        var (x, z) = (MathF.Abs(from.X), MathF.Abs(from.Z));
        if (MathF.Max(x, z) < square.HalfSize - BorderWidth)
            return false;
        var across = x > z ? new Vector3(MathF.Sign(from.X), 0, 0) : new Vector3(0, 0, MathF.Sign(from.Z));
        var next = square.Center + across * 2 * square.HalfSize;
        return !tiles.Any(tile => tile.Square is { } other && Vector3.Distance(other.Center, next) < square.HalfSize);
    }

    /// <param name="external">True for the lanes that lead out of the piece, and false for those that lead into it.</param>
    static void Open(RuntimeRoadManagerCustom manager, TrafficNodeData node, bool external, bool isOpen)
    {
        var entities = manager.Host.EntityWorld!.Entities;
        for (var i = 0; i < node.GetLaneCount(external); i++)
        {
            var lane = manager.GetTrafficNode(node, i, external);
            if (!entities.Exists(lane))
                continue;
            ref var settings = ref entities.Write<TrafficNodeSettingsComponent>(lane);
            settings.Weight = isOpen ? node.Weight : 0;
            settings.IsAvailableForSpawn = isOpen;
            settings.IsAvailableForSpawnTarget = isOpen;
        }
    }
}
