namespace Streethaul.Tiles;

/// <summary>
/// Builds a tile on the calling thread, stage by stage or in one go: for tools, tests and measurements, which have no frames.
/// </summary>
public sealed class TileAtOnce : IDisposable
{
    readonly TileConfiguration configuration;
    readonly TileTranslation translation;

    /// <summary>Files an empty tile; the first one of a game becomes its floating origin. The bytes may be packed.</summary>
    public TileAtOnce(int column, int row, byte[] bytes, TileConfiguration? configuration = null)
    {
        this.configuration = configuration ?? new TileConfiguration();
        translation = new TileTranslation(column, row);
        translation.Open(bytes);
        translation.Translate();
        Tile = TileBuild.File(column, row);
    }

    public Tile Tile { get; }

    /// <summary>What the mapping makes of the tile. Nothing is filed.</summary>
    public IReadOnlyList<Feature> Map(IMapping mapping) =>
        mapping.CollectFeatures(Array.FindAll(translation.Features, mapping.IsRelevantFeature), Tile);

    public void Collect(IMapping mapping) => TileWork.Map(Tile, mapping, translation.Features);
    public void Process(IProcessing step) => TileWork.Process(Tile, step, configuration);

    public Tile Build(eTileRoutine kind = eTileRoutine.StandardVisualization)
    {
        using var routine = TileRoutineOperations.GetRoutineDataInstance(kind);
        foreach (var mapping in routine.tileMappings)
            Collect(mapping);
        foreach (var group in routine.singlePassProcessingStepsLookup.Values)
            foreach (var step in group)
                Process(step);
        Tile.MarkFurnished();
        return Tile;
    }

    public void Dispose() => translation.Dispose();
}
