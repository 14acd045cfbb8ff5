using Streethaul.Sim.Roads;
using Streethaul.Sim.Roads.Runtime;

namespace Streethaul.Content;

/// <summary>
/// Keeps cars out of streets that lead nowhere, since they could neither turn round there nor vanish without being seen. A street that ends
/// at the border to a tile without roads counts as going on: those roads may come.
/// </summary>
sealed class BlindStreets
{
    /// <summary>Metres from a tile's border within which a street's end lies on it.</summary>
    const float AtBorder = 2;

    readonly Dictionary<RuntimeSegmentCustom, int> waysOn = new(ReferenceEqualityComparer.Instance);
    readonly Queue<RuntimeSegmentCustom> blind = [];

    /// <summary>Looks at all roads anew: a tile that comes or goes opens and closes ways in its neighbours.</summary>
    public void Mark(IReadOnlyList<TileRoads> tiles, RuntimeRoadManagerCustom manager)
    {
        waysOn.Clear();
        foreach (var tile in tiles)
            if (tile.Square is { } square)
                foreach (var piece in tile.Pieces) Count(piece, square, tiles);
        while (blind.TryDequeue(out var piece))
            foreach (var node in piece.Nodes)
                if (node.ConnectedExternalNode?.Owner is { } neighbour && waysOn.TryGetValue(neighbour, out var ways)) SetWays(neighbour, ways - 1);
        var entities = manager.Host.EntityWorld!.Entities;
        foreach (var (piece, ways) in waysOn)
            foreach (var node in piece.Nodes)
                for (var lane = 0; lane < node.LaneCount; lane++) Open(entities, manager.GetTrafficNode(node, lane, external: false), node, ways > 1);
    }

    void Count(RuntimeSegmentCustom piece, TileSquare square, IReadOnlyList<TileRoads> tiles) =>
        SetWays(piece, piece.Nodes.Count(node => node.ConnectedExternalNode is not null || LeadsIntoUnknown(node.Position, square, tiles)));

    /// <summary>A piece is taken up once, when its last way but one closes.</summary>
    void SetWays(RuntimeSegmentCustom piece, int ways)
    {
        var wasOpen = !waysOn.TryGetValue(piece, out var before) || before > 1;
        waysOn[piece] = ways;
        if (wasOpen && ways < 2) blind.Enqueue(piece);
    }

    static bool LeadsIntoUnknown(Vector3 end, TileSquare square, IReadOnlyList<TileRoads> tiles)
    {
        var from = end - square.Center;
        var (x, z) = (MathF.Abs(from.X), MathF.Abs(from.Z));
        if (MathF.Max(x, z) < square.HalfSize - AtBorder) return false;
        var across = x > z ? new Vector3(MathF.Sign(from.X), 0, 0) : new Vector3(0, 0, MathF.Sign(from.Z));
        var next = square.Center + across * 2 * square.HalfSize;
        return !tiles.Any(tile => tile.Square is { } other && Vector3.Distance(other.Center, next) < square.HalfSize);
    }

    /// <summary>For the lane that leads into the piece.</summary>
    static void Open(EntityManager entities, Entity lane, TrafficNodeData node, bool isOpen)
    {
        if (!entities.Exists(lane)) return;
        ref var settings = ref entities.Write<TrafficNodeSettingsComponent>(lane);
        settings.Weight = isOpen ? node.Weight : 0;
        settings.IsAvailableForSpawn = isOpen;
        settings.IsAvailableForSpawnTarget = isOpen;
    }
}
