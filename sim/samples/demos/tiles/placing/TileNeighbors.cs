namespace Streethaul.Sim.Samples.Demos;

/// <summary>Finds out to which sides a tile should have roads, by what lies there.</summary>
sealed class TileNeighbors(TileGridBase grid)
{
    public RuntimeRoadTile? TileAt(Cell cell) => grid.TryToGetTile(cell)?.Get<RuntimeRoadTile>();

    /// <summary>A neighbour that the tile can be joined to, or null.</summary>
    public RuntimeRoadTile? Find(IRoadTile source, Cell leftBottom, ConnectDirection side) =>
        TileAt(leftBottom + FlagUtils.OffsetOf(side)) is { } neighbor && neighbor.Page == source.Page && CanMeet(neighbor, side)
            ? neighbor
            : null;

    /// <summary>A tile that nobody may change, such as a park, is only joined where its own roads end.</summary>
    static bool CanMeet(RuntimeRoadTile neighbor, ConnectDirection side) =>
        PointsBack(neighbor, side) || neighbor.Type.HasFlag(RecalculationType.ByNeighbor);

    static bool PointsBack(RuntimeRoadTile neighbor, ConnectDirection side) =>
        (neighbor.CurrentFlags & FlagUtils.GetOppositeFlag(side)) != 0;

    /// <summary>The sides to which a tile that lies on the grid, or might, leads on.</summary>
    public ConnectDirection AddAllNeigbors(IRoadTile source, Cell leftBottom, ConnectDirection sides = ConnectDirection.None)
    {
        foreach (ConnectDirection side in FlagUtils.Sides)
            if (Find(source, leftBottom, side) is { } neighbor && (PointsBack(neighbor, side) || ReachesOut(source, side)))
                sides |= side;
        return sides;
    }

    /// <summary>Whether the tile is joined to that side of its own accord.</summary>
    public static bool ReachesOut(IRoadTile source, ConnectDirection side) =>
        source.Type.HasFlag(RecalculationType.Self) || (source.CurrentFlags & side) != 0;

    /// <summary>The sides that a neighbour will have once the tile on the other side of it lies there.</summary>
    public ConnectDirection SidesOfNeighbor(RuntimeRoadTile neighbor, ConnectDirection side) =>
        AddAllNeigbors(neighbor, neighbor.LeftBottom, FlagUtils.GetOppositeFlag(side));

    /// <summary>The neighbours whose roads end at a tile, on sides where it has no road itself.</summary>
    public IEnumerable<(RuntimeRoadTile Neighbor, ConnectDirection Side)> FindCutOff(
        IRoadTile source,
        Cell leftBottom,
        Cell cellSize,
        ConnectDirection roads)
    {
        foreach (Cell cell in cellSize.From(leftBottom))
            foreach (ConnectDirection side in FlagUtils.Sides)
                if ((roads & side) == 0 && Find(source, cell, side) is { } neighbor && neighbor != source && PointsBack(neighbor, side))
                    yield return (neighbor, side);
    }

    /// <param name="side">Of the tile beyond which the neighbour lies.</param>
    public static ConnectDirection WithoutRoadTo(RuntimeRoadTile neighbor, ConnectDirection side) =>
        neighbor.CurrentFlags & ~FlagUtils.GetOppositeFlag(side);
}
