using System.Collections;

namespace Streethaul.Tiles;

/// <summary>
/// Fills a new tile and refines it group by group. When the tile leaves the store meanwhile, the rest is dropped: a tile
/// that is gone must not be handed out.
/// </summary>
sealed class TileBuild : IDisposable
{
    readonly Tile tile;
    readonly TileConfiguration configuration;
    public readonly TileRoutine Routine;

    public TileBuild(int column, int row, TileRoutine routine, TileConfiguration configuration)
    {
        Routine = routine;
        this.configuration = configuration;
        tile = File(column, row);
    }

    /// <summary>
    /// Makes and files the tile in one go: the first one becomes the floating origin, and the workers read where it lies.
    /// </summary>
    public static Tile File(int column, int row)
    {
        var tile = new Tile(column, row, Helpers.GetTileCenter(column, row, MappingConstants.ZOOM_LEVEL));
        TileData.Instance.AddTileData(tile.TileID, tile);
        _ = tile.SceneTileCenter;
        return tile;
    }

    public void MarkFurnished()
    {
        if (IsStored)
            tile.MarkFurnished();
    }

    public bool IsStored => TileData.Instance.GetTileData(tile.TileID) == tile;

    public IEnumerator Map(TileDelivery delivery)
    {
        yield return Run("Feature mapping", "mapping", TileWork.Mappings(tile, Routine.tileMappings, delivery.Features));
        delivery.Dispose();
    }

    public IEnumerator Refine(string phase, IReadOnlyDictionary<int, IProcessing[]> groups)
    {
        foreach (var (number, steps) in groups)
            if (IsStored)
                yield return Run(
                    $"Tile {phase}-processing",
                    $"{phase} processing step-{number}",
                    TileWork.Steps(tile, steps, configuration));
    }

    /// <summary>The tile is played without what failed, so the log is the only place that tells of it.</summary>
    IEnumerator Run(string groupLabel, string phase, (string Title, Action Work)[] tasks)
    {
        var workers = new WorkerTasks(tile.TileID, groupLabel);
        yield return workers.Run(tasks);
        if (!IsStored)
            yield break;
        foreach (var (_, error) in workers.Errors)
            Log.Warning($"[TileDataRequester] Error in {phase}:  - {error.Message}{error.StackTrace}");
    }

    public void Dispose() => Routine.Dispose();
}
