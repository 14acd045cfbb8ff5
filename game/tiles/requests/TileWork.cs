/*
 * Wraps each mapping or processing step in a named task that does its main work without a lock.
 * The last part, which hands the result to the tile, runs under a lock on that tile, so parallel
 * tasks take turns there.
 */
using System.Text.Json;

namespace Streethaul.Tiles;

/// <summary>Creates the tasks for the stages of <see cref="TileBuild"/>. The tasks of one stage can run in parallel.</summary>
static class TileWork
{
    public static NamedWork[] Mappings(Tile tile, IMapping[] mappings, JsonElement[] features) =>
        Array.ConvertAll(mappings, mapping => new NamedWork(mapping.MappingHeader, () => Map(tile, mapping, features)));

    /// <summary>
    /// If nothing was collected, it returns before the lock and the mapping assigns nothing to its
    /// slot.
    /// </summary>
    public static void Map(Tile tile, IMapping mapping, JsonElement[] features)
    {
        var collected = mapping.CollectFeatures(Array.FindAll(features, mapping.IsRelevantFeature), tile);
        if (collected.Count == 0)
            return;
        lock (tile)
            mapping.AssignFeaturesToTile(tile, mapping.GetFeatureSlot(), collected);
    }

    public static NamedWork[] Steps(Tile tile, IProcessing[] steps, TileConfiguration configuration) =>
        Array.ConvertAll(steps, step => new NamedWork(step.StepTitle, () => Process(tile, step, configuration)));

    /// <summary>
    /// Only FinalizeProcessing holds the lock. ProcessTile can overlap with the other steps of its
    /// stage, so it must not rely on their results.
    /// </summary>
    public static void Process(Tile tile, IProcessing step, TileConfiguration configuration)
    {
        step.ProcessTile(tile, configuration);
        lock (tile)
            step.FinalizeProcessing(tile);
    }
}
