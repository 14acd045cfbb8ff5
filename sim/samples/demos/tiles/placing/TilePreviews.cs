namespace Streethaul.Sim.Samples.Demos;

/// <summary>
/// Shows what a click will change, before the player clicks. It hides the tiles that would be removed, and shows previews of those that
/// would replace them.
/// </summary>
sealed class TilePreviews(TileGridBase grid, TileFactoryBase factory, PreviewServiceBase previews)
{
    readonly TileShapes shapes = new(factory);
    readonly TileNeighbors neighbors = new(grid);
    readonly List<RuntimeRoadTile> existHiddenTiles = [];
    readonly List<PreviewMeshBase> tempPreviewTiles = [];

    public void Hide(RuntimeRoadTile tile)
    {
        tile.SwitchVisibleState(false);
        existHiddenTiles.Add(tile);
    }

    /// <summary>
    /// Shows the shapes that a new tile and its neighbours will take. If the new tile changes its shape, its first preview is hidden.
    /// </summary>
    public void ShowChanges(RuntimeRoadTile template, PreviewMeshBase preview)
    {
        ConnectDirection sides = neighbors.AddAllNeigbors(preview), roads = preview.CurrentFlags;
        if (shapes.FindChange(preview, sides, isNew: true) is { } shape)
        {
            roads = sides;
            preview.SwitchVisibleState(false);
            Show(shape, preview.Position, preview.Rotation, tile: false);
        }
        foreach (var (neighbor, side) in neighbors.FindCutOff(preview, roads))
            ShowChange(neighbor, TileNeighbors.WithoutRoadTo(neighbor, side));
        if (!template.Type.HasFlag(RecalculationType.Other))
            return;
        foreach (var side in FlagUtils.Sides)
            if ((sides & side) != 0
                && TileNeighbors.CanHaveRoadTo(preview, side)
                && neighbors.Find(preview, preview.LeftBottom, side) is { } neighbor)
                ShowChange(neighbor, neighbors.SidesOfNeighbor(neighbor, side));
    }

    void ShowChange(RuntimeRoadTile neighbor, ConnectDirection wantedSides)
    {
        if (shapes.FindChange(neighbor, wantedSides, isNew: false) is not { } shape)
            return;
        Show(shape, neighbor.Transform.Position, neighbor.Transform.Rotation, tile: true);
        Hide(neighbor);
    }

    void Show(TileShapes.Shape shape, Vector3 position, Quaternion rotation, bool tile) =>
        tempPreviewTiles.Add(previews.CreatePreview(shape.Template, position, shape.Rotate(rotation), tile));

    /// <summary>Removes the previews, and shows the hidden tiles again.</summary>
    public void Reset()
    {
        foreach (var tile in existHiddenTiles)
            if (tile.Exists())
                tile.SwitchVisibleState(true);
        existHiddenTiles.Clear();
        foreach (var preview in tempPreviewTiles)
            previews.DestroyPreview(preview);
        tempPreviewTiles.Clear();
    }
}
