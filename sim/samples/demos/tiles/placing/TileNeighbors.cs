namespace Streethaul.Sim.Samples.Demos;

/// <summary>Decides at which sides a tile should have roads, by its neighbours.</summary>
sealed class TileNeighbors(TileGridBase grid)
{
    public RuntimeRoadTile? TileAt(Cell cell) => grid.TryToGetTile(cell)?.Get<RuntimeRoadTile>();

    /// <summary>Returns the neighbour at this side if the tile can be connected to it, otherwise null.</summary>
    public RuntimeRoadTile? Find(IRoadTile source, Cell cell, ConnectDirection side) =>
        TileAt(cell + FlagUtils.OffsetOf(side)) is { } neighbor
        && !Covers(source, cell + FlagUtils.OffsetOf(side))
        && IsOfSamePage(source, neighbor, side)
        && CanBeConnected(neighbor, side)
            ? neighbor
            : null;

    /// <summary>What lies there belongs to the tile itself. Below a preview, it is what the new tile will replace.</summary>
    static bool Covers(IRoadTile source, Cell cell) => source.CurrentCellSize.From(source.LeftBottom).Contains(cell);

    static bool IsOfSamePage(IRoadTile source, RuntimeRoadTile neighbor, ConnectDirection side) =>
        neighbor.PageAt(FlagUtils.GetOppositeFlag(side)) == source.PageAt(side);

    /// <summary>A neighbour whose shape can't be changed, such as a park, can only be connected where it already has a road.</summary>
    static bool CanBeConnected(RuntimeRoadTile neighbor, ConnectDirection side) =>
        HasRoadBack(neighbor, side) || neighbor.Type.HasFlag(RecalculationType.ByNeighbor);

    static bool HasRoadBack(RuntimeRoadTile neighbor, ConnectDirection side) =>
        (neighbor.CurrentFlags & FlagUtils.GetOppositeFlag(side)) != 0;

    /// <summary>
    /// Whether the tile lies beside a road of another page without being connected to it, and fewer than two of its own roads lead on.
    /// </summary>
    public bool StaysApart(RuntimeRoadTile tile)
    {
        var connections = 0;
        var isBeside = false;
        foreach (var side in FlagUtils.Sides)
        {
            var neighbor = TileAt(tile.LeftBottom + FlagUtils.OffsetOf(side));
            var leadsOn = neighbor is null ? HasRoadBeside(tile.LeftBottom, side) : HasRoadBack(neighbor, side);
            if (leadsOn && (tile.CurrentFlags & side) != 0)
                connections++;
            else
                isBeside |= neighbor is not null && neighbor.Page != tile.Page && neighbor.CurrentFlags != ConnectDirection.None;
        }
        return isBeside && connections < 2 && tile.CurrentFlags != ConnectDirection.None;
    }

    /// <summary>Whether a road that isn't a tile, such as one of a ready-made quarter, ends at this side of the cell.</summary>
    public bool HasRoadBeside(Cell cell, ConnectDirection side)
    {
        var beside = cell + FlagUtils.OffsetOf(side);
        if (grid.TryToGetTile(beside) is not { Placed: true } segment || segment.Get<RuntimeRoadTile>() is not null)
            return false;
        var edge = (CellUtils.TileToWorld(cell, grid.TileSize) + CellUtils.TileToWorld(beside, grid.TileSize)) / 2;
        return segment.casterTrafficNodes.Any(end => Vector3.Distance(end.Transform.Position, edge) < grid.TileSize / 4);
    }

    /// <summary>The given sides, and all at which a tile is connected to its neighbours. The tile may be a preview.</summary>
    public ConnectDirection AddAllNeigbors(IRoadTile source, ConnectDirection sides = ConnectDirection.None)
    {
        foreach (var side in FlagUtils.Sides)
            if (HasRoadBeside(source.LeftBottom, side) && CanHaveRoadTo(source, side)
                || Find(source, source.LeftBottom, side) is { } neighbor && (HasRoadBack(neighbor, side) || CanHaveRoadTo(source, side)))
                sides |= side;
        return sides;
    }

    /// <summary>Whether the tile has a road at this side, or can take a shape that has one.</summary>
    public static bool CanHaveRoadTo(IRoadTile source, ConnectDirection side) =>
        source.Type.HasFlag(RecalculationType.Self) || (source.CurrentFlags & side) != 0;

    /// <summary>The sides at which a neighbour will have roads after the tile next to it was placed.</summary>
    /// <param name="side">The side of the tile at which the neighbour lies.</param>
    public ConnectDirection SidesOfNeighbor(RuntimeRoadTile neighbor, ConnectDirection side) =>
        AddAllNeigbors(neighbor, FlagUtils.GetOppositeFlag(side));

    /// <summary>The neighbours with a road that ends at a side of the tile at which the tile has no road.</summary>
    public IEnumerable<(RuntimeRoadTile Neighbor, ConnectDirection Side)> FindCutOff(IRoadTile source, ConnectDirection roads)
    {
        foreach (var cell in source.CurrentCellSize.From(source.LeftBottom))
            foreach (var side in FlagUtils.Sides)
                if ((roads & side) == 0 && Find(source, cell, side) is { } neighbor && HasRoadBack(neighbor, side))
                    yield return (neighbor, side);
    }

    /// <summary>The sides at which the neighbour has roads, without the one that leads to the tile.</summary>
    /// <param name="side">The side of the tile at which the neighbour lies.</param>
    public static ConnectDirection WithoutRoadTo(RuntimeRoadTile neighbor, ConnectDirection side) =>
        neighbor.CurrentFlags & ~FlagUtils.GetOppositeFlag(side);
}
