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
        ConnectDirection sides = neighbors.AddAllNeigbors(preview, preview.LeftBottom), roads = preview.CurrentFlags;
        if (preview.Type.HasFlag(RecalculationType.Self)
            && sides != ConnectDirection.None
            && shapes.GetTemplate(preview.Page, sides) is { } ownTemplate)
        {
            roads = sides;
            preview.SwitchVisibleState(false);
            var turns = TileShapes.GetRotationCount(sides, ownTemplate.GetFlagArray());
            Show(ownTemplate, preview.Position, Rotations.Yaw(turns * 90), tile: false);
        }
        foreach (var (neighbor, side) in neighbors.FindCutOff(preview, preview.LeftBottom, preview.CurrentCellSize, roads))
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
        var rotation = shape.KeepsRotation ? neighbor.Transform.Rotation : Quaternion.Identity;
        Show(shape.Template, neighbor.Transform.Position, rotation * Rotations.Yaw(shape.Turns * 90), tile: true);
        Hide(neighbor);
    }

    void Show(RuntimeRoadTile template, Vector3 position, Quaternion rotation, bool tile) =>
        tempPreviewTiles.Add(previews.CreatePreview(template, position, rotation, tile));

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
