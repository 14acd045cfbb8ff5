namespace Streethaul.Tiles;

/// <summary>
/// How a fetched tile is processed: mappings create features, then numbered groups of steps refine them. The steps of a group run in
/// parallel, and a group begins when the group before it has ended. The shared routines are templates: each tile uses a clone, because
/// mappings and steps keep data of their tile.
/// </summary>
public sealed class TileRoutine : IDisposable
{
    public readonly eTileRoutine routineType;
    public readonly IMapping[] tileMappings;

    /// <summary>The groups of steps that run before the tile is announced as ready.</summary>
    public readonly IReadOnlyDictionary<int, IProcessing[]> preProcessingStepsLookup;

    /// <summary>The groups of steps that run after the tile is announced as ready.</summary>
    public readonly IReadOnlyDictionary<int, IProcessing[]> postProcessingStepsLookup;

    /// <summary>The groups from before and after the announcement in one sequence.</summary>
    public readonly IReadOnlyDictionary<int, IProcessing[]> singlePassProcessingStepsLookup;

    public TileRoutine(eTileRoutine routineType, IMapping[] tileMappings,
        IReadOnlyDictionary<int, IProcessing[]> preProcessingStepsLookup, IReadOnlyDictionary<int, IProcessing[]> postProcessingStepsLookup)
    {
        this.routineType = routineType;
        this.tileMappings = tileMappings;
        this.preProcessingStepsLookup = preProcessingStepsLookup;
        this.postProcessingStepsLookup = postProcessingStepsLookup;
        var all = new Dictionary<int, IProcessing[]>(preProcessingStepsLookup);
        foreach (var group in postProcessingStepsLookup.Values)
            all.Add(all.Count, group);
        singlePassProcessingStepsLookup = all;
    }

    /// <summary>The clone's mappings and steps have the same log switches.</summary>
    public TileRoutine Clone()
    {
        var clone = new TileRoutine(
            routineType,
            Array.ConvertAll(tileMappings, m => (IMapping)m.Clone()),
            CloneStepsLookup(preProcessingStepsLookup),
            CloneStepsLookup(postProcessingStepsLookup));
        for (var i = 0; i < tileMappings.Length; i++)
            clone.tileMappings[i].LoggingStatus = tileMappings[i].LoggingStatus;
        foreach (var (group, steps) in singlePassProcessingStepsLookup)
            for (var i = 0; i < steps.Length; i++)
                clone.singlePassProcessingStepsLookup[group][i].loggingStatus = steps[i].loggingStatus;
        return clone;
    }

    public static Dictionary<int, IProcessing[]> CloneStepsLookup(IReadOnlyDictionary<int, IProcessing[]> groups)
    {
        var clones = new Dictionary<int, IProcessing[]>(groups.Count);
        foreach (var (number, steps) in groups)
            clones.Add(number, Array.ConvertAll(steps, s => (IProcessing)s.Clone()));
        return clones;
    }

    public void Dispose()
    {
        foreach (var group in singlePassProcessingStepsLookup.Values)
            foreach (var step in group)
                step.Dispose();
    }
}
