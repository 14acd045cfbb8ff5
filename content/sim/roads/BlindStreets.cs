using System.Collections;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Roads.Runtime;

namespace Streethaul.Content;

/// <summary>
/// Keeps cars out of streets that lead nowhere, since they could neither turn round there nor vanish without being seen. A street that ends
/// at the border to a tile without roads counts as going on: those roads may come.
/// </summary>
sealed class BlindStreets(IReadOnlyList<TileRoads> tiles)
{
    /// <summary>Metres from a tile's border within which a street's end lies on it.</summary>
    const float AtBorder = 2;

    const int PiecesPerFrame = 300;

    readonly Dictionary<RuntimeSegmentCustom, int> waysOn = new(ReferenceEqualityComparer.Instance);
    readonly Queue<RuntimeSegmentCustom> blind = [];

    /// <summary>Looks at all roads anew: a tile that comes or goes opens and closes ways in its neighbours.</summary>
    public static void Mark(IReadOnlyList<TileRoads> tiles, RuntimeRoadManagerCustom manager)
    {
        var streets = new BlindStreets(tiles);
        streets.Find();
        foreach (var (piece, square) in streets.Pieces)
            streets.Mark(piece, square, manager);
    }

    /// <summary>The same in many frames. A worker finds the streets.</summary>
    public static IEnumerator MarkSlowly(IReadOnlyList<TileRoads> tiles, RuntimeRoadManagerCustom manager)
    {
        var streets = new BlindStreets(tiles);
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
            SetWays(piece, piece.Nodes.Count(node => node.ConnectedExternalNode is not null || LeadsIntoUnknown(node.Position, square)));
        while (blind.TryDequeue(out var piece))
            foreach (var node in piece.Nodes)
                if (node.ConnectedExternalNode?.Owner is { } neighbour && waysOn.TryGetValue(neighbour, out var ways))
                    SetWays(neighbour, ways - 1);
    }

    void Mark(RuntimeSegmentCustom piece, TileSquare square, RuntimeRoadManagerCustom manager)
    {
        foreach (var node in piece.Nodes)
        {
            Open(manager, node, external: false, waysOn.GetValueOrDefault(piece) > 1);

            // Also a junction with enough other ways may have an arm that nothing goes on from.
            if (node.ConnectedExternalNode is null)
                Open(manager, node, external: true, LeadsIntoUnknown(node.Position, square));
        }
    }

    /// <summary>A piece is taken up once, when its last way but one closes.</summary>
    void SetWays(RuntimeSegmentCustom piece, int ways)
    {
        var wasOpen = !waysOn.TryGetValue(piece, out var before) || before > 1;
        waysOn[piece] = ways;
        if (wasOpen && ways < 2)
            blind.Enqueue(piece);
    }

    bool LeadsIntoUnknown(Vector3 end, TileSquare square)
    {
        var from = end - square.Center;
        var (x, z) = (MathF.Abs(from.X), MathF.Abs(from.Z));
        if (MathF.Max(x, z) < square.HalfSize - AtBorder)
            return false;
        var across = x > z ? new Vector3(MathF.Sign(from.X), 0, 0) : new Vector3(0, 0, MathF.Sign(from.Z));
        var next = square.Center + across * 2 * square.HalfSize;
        return !tiles.Any(tile => tile.Square is { } other && Vector3.Distance(other.Center, next) < square.HalfSize);
    }

    /// <param name="external">The lanes that lead out of the piece, not those that lead into it.</param>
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
