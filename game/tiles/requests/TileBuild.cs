using System.Collections;

namespace Streethaul.Tiles;

/// <summary>
/// Builds a tile from its translated map data: mappings create features, then groups of processing steps refine them. The tasks of one
/// stage run in parallel, and the next stage begins when all of them are done. All requesters build their tiles with this class.
/// </summary>
/// <param name="isWanted">
/// Called before each group of steps. When it returns false, the remaining groups are skipped. By default it tells whether the tile is
/// still stored.
/// </param>
sealed class TileBuild(Tile tile, TileRoutine routine, TileConfiguration configuration, ITileTasks tasks, Func<bool>? isWanted = null)
    : IDisposable
{
    bool isAnnounced;

    /// <summary>
    /// Creates an empty tile and stores it. The first tile sets the floating origin. The tile's position in the scene is computed here,
    /// before workers need it.
    /// </summary>
    public static Tile CreateTile(int column, int row)
    {
        var tile = new Tile(column, row, Helpers.GetTileCenter(column, row, MappingConstants.ZOOM_LEVEL));
        TileData.Instance.AddTileData(tile.TileID, tile);
        _ = tile.SceneTileCenter;
        return tile;
    }

    public bool IsStored => TileData.Instance.GetTileData(tile.TileID) == tile;
    bool IsWanted => isWanted?.Invoke() ?? IsStored;

    /// <param name="translation">It is disposed after the mappings, which are the last to read it.</param>
    /// <param name="onPrepared">
    /// Called between the steps that run before the tile is announced as ready, and those that run after it.
    /// </param>
    public IEnumerator Run(TileTranslation translation, Action? onPrepared = null)
    {
        yield return RunStage("mapping", TileWork.Mappings(tile, routine.tileMappings, translation.Features));
        translation.Dispose();
        yield return Refine("pre", routine.preProcessingStepsLookup);
        if (onPrepared is not null)
        {
            isAnnounced = true;
            onPrepared();
        }
        yield return Refine("post", routine.postProcessingStepsLookup);
        if (IsWanted)
            tile.MarkFurnished();
        isAnnounced = true;
    }

    IEnumerator Refine(string phase, IReadOnlyDictionary<int, IProcessing[]> groups)
    {
        foreach (var (number, steps) in groups)
            if (IsWanted)
                yield return RunStage($"{phase} processing step-{number}", TileWork.Steps(tile, steps, configuration));
    }

    /// <summary>Logs errors. The tile is shown without the features that are missing because of them.</summary>
    IEnumerator RunStage(string name, NamedWork[] work)
    {
        var errors = new List<Exception>();
        yield return tasks.Run(work, errors);
        if (!IsWanted)
            yield break;
        foreach (var error in errors)
            Log.Warning($"[TileDataRequester] Error in {name}:  - {error.Message}{error.StackTrace}");
    }

    /// <summary>
    /// Removes a tile that nobody was told about, because its requester was switched off on the way. A stored tile is never requested
    /// again, so it would stay half built.
    /// </summary>
    public void Dispose()
    {
        routine.Dispose();
        if (!isAnnounced && TileData.Exists && IsStored)
            TileData.Instance.RemoveTileData(tile.TileID);
    }
}
