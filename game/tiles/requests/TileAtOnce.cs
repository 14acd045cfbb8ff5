namespace Streethaul.Tiles;

/// <summary>
/// Builds a tile on the calling thread, completely or step by step. It is for tools, tests and benchmarks, in which no frames run.
/// </summary>
public sealed class TileAtOnce : IDisposable
{
    readonly TileConfiguration configuration;
    readonly TileTranslation translation;

    /// <summary>Stores an empty tile. The first tile sets the floating origin. The bytes may be compressed with gzip.</summary>
    public TileAtOnce(int column, int row, byte[] bytes, TileConfiguration? configuration = null)
    {
        this.configuration = configuration ?? new TileConfiguration();
        translation = new TileTranslation(column, row);
        translation.Translate(bytes);
        Tile = TileBuild.CreateTile(column, row);
    }

    public Tile Tile { get; }

    /// <summary>Returns the features that the mapping creates, without adding them to the tile.</summary>
    public IReadOnlyList<Feature> Map(IMapping mapping) =>
        mapping.CollectFeatures(Array.FindAll(translation.Features, mapping.IsRelevantFeature), Tile);

    public void Collect(IMapping mapping) => TileWork.Map(Tile, mapping, translation.Features);
    public void Process(IProcessing step) => TileWork.Process(Tile, step, configuration);

    /// <summary>Builds the whole tile. The other methods can't be used afterwards, because the map data is freed.</summary>
    public Tile Build(eTileRoutine kind = eTileRoutine.StandardVisualization)
    {
        var routine = TileRoutineOperations.GetRoutineDataInstance(kind);
        using var build = new TileBuild(Tile, routine, configuration, new ImmediateTasks(), isWanted: static () => true);
        ImmediateTasks.RunToEnd(build.Run(translation));
        return Tile;
    }

    public void Dispose() => translation.Dispose();
}
