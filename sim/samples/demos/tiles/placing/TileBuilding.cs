namespace Streethaul.Sim.Samples.Demos;

/// <summary>Places and removes tiles, and replaces their neighbours by tiles of fitting shapes.</summary>
sealed class TileBuilding(TileGridBase grid, TileFactoryBase factory, Transform parent)
{
    readonly TileShapes shapes = new(factory);
    readonly TileNeighbors neighbors = new(grid);

    public RuntimeRoadTile CreateTile(RuntimeRoadTile template, Vector3 position, Quaternion rotation)
    {
        var tile = factory.InstantiateTile(template, parent);
        tile.Transform.Place(position, rotation);
        tile.ID = template.ID;
        tile.Variant = template.Variant;
        tile.Page = template.Page;
        tile.InitFlags();
        FlagUtils.RotateTileFlags(tile.ConnectionFlagArray!, Footprint.YawOf(rotation));
        return tile;
    }

    /// <summary>Adds a tile to the grid. If allowed, the tile and its neighbours first take shapes that fit each other.</summary>
    public void AddSegmentInternal(RuntimeRoadTile tile, bool canRecalcNeighbor)
    {
        if (canRecalcNeighbor && tile.ConnectionFlags != ConnectDirection.None)
        {
            var sides = JoinNeighbors(tile);
            TryToRecalculateSegment(ref tile, sides, isNew: true);
        }
        tile.PlaceSegment();
        grid.AddSegment(tile, tile.LeftBottom, tile.CurrentCellSize);
    }

    ConnectDirection JoinNeighbors(RuntimeRoadTile tile)
    {
        var sides = ConnectDirection.None;
        foreach (var side in FlagUtils.Sides)
        {
            if (!TileNeighbors.CanHaveRoadTo(tile, side))
                continue;
            if (neighbors.HasRoadBeside(tile.LeftBottom, side))
                sides |= side;
            if (neighbors.Find(tile, tile.LeftBottom, side) is not { } neighbor)
                continue;
            sides |= side;
            if (tile.Type.HasFlag(RecalculationType.Other))
                Reshape(neighbor, neighbors.SidesOfNeighbor(neighbor, side));
        }
        return sides;
    }

    void Reshape(RuntimeRoadTile tile, ConnectDirection wantedSides)
    {
        if (TryToRecalculateSegment(ref tile, wantedSides, isNew: false))
            AddSegmentInternal(tile, canRecalcNeighbor: false);
    }

    /// <summary>
    /// Replaces the tile by one with roads to the wanted sides. The new tile isn't added to the grid yet. Returns false if the tile stays.
    /// </summary>
    bool TryToRecalculateSegment(ref RuntimeRoadTile tile, ConnectDirection wantedSides, bool isNew)
    {
        if (shapes.FindChange(tile, wantedSides, isNew) is not { } shape)
            return false;
        var position = tile.Transform.Position;
        var rotation = shape.Rotate(tile.Transform.Rotation);
        RemoveSegment(tile);
        tile = CreateTile(shape.Template, position, rotation);
        return true;
    }

    public bool StaysApart(RuntimeRoadTile tile) => neighbors.StaysApart(tile);

    public void RemoveSegment(RuntimeRoadTile tile)
    {
        tile.RemoveSegment();
        grid.RemoveSegment(tile, tile.LeftBottom, tile.CurrentCellSize);

        // The object is only destroyed at the end of the frame. Until then it is disabled, so that its successor doesn't take it for a
        // neighbour.
        tile.Object.SetActive(false);
        factory.DestroyTile(tile.Object);
    }

    /// <summary>Removes the roads of neighbours that led to a removed tile.</summary>
    public void CloseNeighborsOf(Cell leftBottom, Cell cellSize)
    {
        foreach (var cell in cellSize.From(leftBottom))
            foreach (var side in FlagUtils.Sides)
                if (neighbors.TileAt(cell + FlagUtils.OffsetOf(side)) is { } neighbor)
                    Close(neighbor, side);
    }

    /// <summary>
    /// Joins the tiles round a ready-made quarter to its roads when it has appeared, and closes their roads to it when it is gone.
    /// </summary>
    public void FitTilesBeside(IEnumerable<Cell> quarter)
    {
        foreach (var cell in quarter)
            foreach (var side in FlagUtils.Sides)
                if (neighbors.TileAt(cell + FlagUtils.OffsetOf(side)) is { } tile)
                {
                    var back = FlagUtils.GetOppositeFlag(side);
                    Reshape(tile, neighbors.HasRoadBeside(tile.LeftBottom, back) ? tile.CurrentFlags | back : tile.CurrentFlags & ~back);
                }
    }

    /// <summary>Removes the roads of neighbours that lead to a side of the new tile at which it has no road.</summary>
    public void CloseNeighborsOf(RuntimeRoadTile tile)
    {
        foreach (var (neighbor, side) in neighbors.FindCutOff(tile, tile.CurrentFlags).ToArray())
            Close(neighbor, side);
    }

    void Close(RuntimeRoadTile neighbor, ConnectDirection side) => Reshape(neighbor, TileNeighbors.WithoutRoadTo(neighbor, side));
}
