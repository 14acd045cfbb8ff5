namespace Streethaul.Sim.Samples.Demos;

/// <summary>
/// Lets the player build roads from tiles. It moves a preview of the selected template with the pointer, and places and removes tiles. The
/// other files of this folder decide how neighbouring tiles fit each other.
/// </summary>
public sealed class RuntimeRoadTilePlacer : SceneComponent
{
    /// <summary>How high a preview floats above a tile that it can't replace, in metres.</summary>
    const float PreviewTileYOffset = 0.2f;

    public Transform tilesParent = null!;
    public GridBoundsBase gridBoundsBase = null!;
    public GridSceneViewBase gridViewBase = null!;
    public TileGridBase tileGridBase = null!;
    public TileFactoryBase tileFactoryBase = null!;
    public PreviewServiceBase previewServiceBase = null!;
    public TileGameSettings tileGameSettings = new();

    TileBuilding building = null!;
    TilePreviews changes = null!;
    PlacingType placingType;

    // The cell and the position under the pointer. The cell is null for a new preview, so that the next position of the pointer always
    // moves the preview.
    Cell? currentLeftBottom;
    Vector3 currentPos;

    RuntimeRoadTile? selectedTileTemplate;
    PreviewMeshBase? selectedMeshData;

    public bool TileSelected => selectedMeshData is not null;

    /// <summary>The template that the player has chosen, or null.</summary>
    public RuntimeRoadTile? SelectedTile => TileSelected ? selectedTileTemplate : null;

    /// <summary>Raised when the player has placed this tile, or with null when he has removed one.</summary>
    public event Action<RuntimeRoadTile?>? Changed;

    public CollisionTileType CollisionTileType => tileGameSettings.CollisionTileType;
    public bool AutoRecalcAfterDestroy => tileGameSettings.AutoRecalcAfterDestroy;
    public bool AutoRecalcNeighbors => tileGameSettings.AutoRecalcNeighbors;
    public bool ShowPreviewTile => tileGameSettings.ShowPreviewTile;
    public bool ShowRecalculatedNeigbourPreviewTile => tileGameSettings.ShowRecalculatedNeigbourPreviewTile;

    protected override void Wake()
    {
        building = new(tileGridBase, tileFactoryBase, tilesParent);
        changes = new(tileGridBase, tileFactoryBase, previewServiceBase);
    }

    // ---- building ----

    public bool PlaceSegment() => AddSegment();

    /// <summary>Places a tile at the position of the preview. Returns false if it can't be placed there.</summary>
    public bool AddSegment()
    {
        if (selectedMeshData is not { } preview || !IsAvailable(preview.Position, preview.CurrentCellSize))
            return false;
        while (TileUnder(preview.Position, preview.CurrentCellSize) is { } covered)
            building.RemoveSegment(covered);
        preview.SwitchVisibleState(false);
        preview.SetY(0);
        AddSegmentInternal(building.CreateTile(selectedTileTemplate!, preview.Position, preview.Rotation), canRecalcNeighbor: true);
        var placed = TileUnder(preview.Position, preview.CurrentCellSize)!;
        if (AutoRecalcNeighbors)
            building.CloseNeighborsOf(placed);
        Changed?.Invoke(placed);
        return true;
    }

    /// <summary>Creates a tile that isn't part of the city yet.</summary>
    public RuntimeRoadTile CreateTile(RuntimeRoadTile template, Vector3 position, Quaternion rotation) =>
        building.CreateTile(template, position, rotation);

    /// <summary>Adds an existing tile to the grid, and its road to the city.</summary>
    public void AddSegmentInternal(RuntimeRoadTile tile, bool canRecalcNeighbor) =>
        building.AddSegmentInternal(tile, canRecalcNeighbor && AutoRecalcNeighbors);

    /// <summary>Has to be called when roads that aren't tiles have appeared on these cells, or are gone.</summary>
    public void FitTilesBeside(IEnumerable<Cell> cells) => building.FitTilesBeside(cells);

    /// <summary>
    /// Whether the tile lies beside a road of another page without being connected to it, and fewer than two of its own roads lead on.
    /// </summary>
    public bool StaysApart(RuntimeRoadTile tile) => building.StaysApart(tile);

    /// <summary>Removes the tile under the pointer. Returns false if there is none.</summary>
    public bool RemoveSegment()
    {
        if (TileUnder(currentPos, Cell.One) is not { } tile)
            return false;
        var leftBottom = tile.LeftBottom;
        var cellSize = tile.CurrentCellSize;
        building.RemoveSegment(tile);
        if (AutoRecalcAfterDestroy)
            building.CloseNeighborsOf(leftBottom, cellSize);
        Changed?.Invoke(null);
        return true;
    }

    public bool IsAvailable(Vector3 position, Cell cellSize) =>
        gridBoundsBase.IsAvailable(position, cellSize) && SegmentsUnder(position, cellSize).All(CanBeReplaced);

    /// <summary>Only tiles can be replaced. Other roads on the grid can't.</summary>
    bool CanBeReplaced(RuntimeSegment segment) =>
        CollisionTileType == CollisionTileType.Replace && segment.Get<RuntimeRoadTile>() is not null;

    IEnumerable<RuntimeSegment> SegmentsUnder(Vector3 position, Cell cellSize) =>
        cellSize.From(CellUtils.GetLeftBottomCellFromObjectPosition(position, cellSize, tileGridBase.TileSize))
            .Select(tileGridBase.TryToGetTile)
            .OfType<RuntimeSegment>();

    RuntimeRoadTile? TileUnder(Vector3 position, Cell cellSize) =>
        tileGridBase.TryToGetFirstTile(position, cellSize)?.Get<RuntimeRoadTile>();

    // ---- selection ----

    public void SetPlacingType(PlacingType newPlacingType)
    {
        placingType = newPlacingType;
        gridViewBase.SetPlacingType(newPlacingType);
    }

    public void SelectTile(RuntimeRoadTile template)
    {
        UnselectTile();
        selectedTileTemplate = template;
        selectedMeshData = previewServiceBase.CreatePreview(template, tile: false);
    }

    public void UnselectTile()
    {
        currentLeftBottom = null;
        if (selectedMeshData is { } preview)
        {
            preview.SwitchAvailableState(true); // restores the colour, because the next preview uses the same material
            previewServiceBase.DestroyPreview(preview);
            selectedMeshData = null;
        }
        changes.Reset();
    }

    /// <summary>Rotates the preview by a quarter turn to the right.</summary>
    public void RotateSegment()
    {
        if (selectedMeshData is not { } preview)
            return;
        preview.Rotate(new Vector3(0, 90, 0));
        FlagUtils.ShiftFlags(preview.ConnectionFlagArray!);
        if (currentLeftBottom is not { } leftBottom)
            return;
        preview.Position =
            currentPos = CellUtils.GetObjectPositionFromLeftBottomCell(leftBottom, preview.CurrentCellSize, tileGridBase.TileSize);
        OnTilePosChanged();
    }

    // ---- the preview's position ----

    public void UpdatePos(Vector3 position)
    {
        if (selectedMeshData is { } preview)
            UpdatePos(position, preview.CurrentCellSize, centre => preview.Position = centre);
    }

    /// <param name="onChanged">Called with the middle of the covered cells when the pointer has moved to another cell.</param>
    public void UpdatePos(Vector3 position, Cell cellSize, Action<Vector3>? onChanged)
    {
        currentPos = CellUtils.GetRoundedObjectPosition(position, cellSize, tileGridBase.TileSize, out var leftBottom);
        if (leftBottom != currentLeftBottom)
        {
            onChanged?.Invoke(currentPos);
            currentLeftBottom = leftBottom;
            OnTilePosChanged();
        }
        gridViewBase.SetPosition(currentPos);
    }

    void OnTilePosChanged()
    {
        if (placingType == PlacingType.Add && selectedMeshData is { } preview)
            ShowPreview(preview);
        else if (placingType == PlacingType.Remove)
            gridViewBase.SetRemoveColor(TileUnder(currentPos, Cell.One) is not null);
    }

    void ShowPreview(PreviewMeshBase preview)
    {
        preview.SwitchVisibleState(true);
        changes.Reset();
        var isAvailable = IsAvailable(currentPos, preview.CurrentCellSize);
        var replaces = CollisionTileType == CollisionTileType.Replace;
        if (ShowPreviewTile || !replaces)
            preview.SwitchAvailableState(isAvailable);
        if (!replaces)
            preview.SetY(TileUnder(currentPos, preview.CurrentCellSize) is null ? 0 : PreviewTileYOffset);
        if (!ShowPreviewTile || !isAvailable)
            return;
        HideCovered(preview);
        if (ShowRecalculatedNeigbourPreviewTile)
            changes.ShowChanges(selectedTileTemplate!, preview);
    }

    void HideCovered(PreviewMeshBase preview)
    {
        foreach (var covered in SegmentsUnder(preview.Position, preview.CurrentCellSize))
            changes.Hide(covered.Get<RuntimeRoadTile>()!);
    }
}
