/*
 * Finds the shared template for a kind of tile request, clones it for a tile, and sets log
 * switches on a template or on a single routine. Cloning copies the switches, so a change to a
 * template reaches the tiles cloned afterwards, not those cloned before.
 */
namespace Streethaul.Tiles;

/// <summary>Returns routines by their kind.</summary>
public static class TileRoutineOperations
{
    /// <summary>The shared template. Don't run it: use <see cref="GetRoutineDataInstance"/> for a tile.</summary>
    public static TileRoutine GetRoutineData(eTileRoutine routine) => routine switch
    {
        eTileRoutine.CountingFeatures => QuestionRoutines.Counting,
        eTileRoutine.WarehouseCheck => QuestionRoutines.Warehouse,
        eTileRoutine.PointOfInterestEstimation => QuestionRoutines.PointOfInterest,
        eTileRoutine.HighlightedFeaturesVisualization => HighlightedRoutine.Routine,
        _ => StandardRoutine.Routine,
    };

    /// <summary>A clone of the routine for one tile.</summary>
    public static TileRoutine GetRoutineDataInstance(eTileRoutine routine) => GetRoutineData(routine).Clone();

    /// <summary>
    /// Changes the template; to switch a clone that already exists, pass that clone to the other
    /// overload.
    /// </summary>
    public static void UpdateLogging(ProcessLoggingConfiguration configuration, eTileRoutine routine) =>
        UpdateLogging(configuration, GetRoutineData(routine));

    public static void UpdateLogging(ProcessLoggingConfiguration configuration, TileRoutine? routine)
    {
        if (routine is null)
            return;
        // Mappings are matched by position, so reordering a routine's mappings changes which
        // switch each one gets.
        for (var i = 0; i < routine.tileMappings.Length; i++)
            routine.tileMappings[i].LoggingStatus = configuration.GetMappingStepLoggingStatus(routine.routineType, i);
        foreach (var (group, steps) in routine.preProcessingStepsLookup)
            Switch(steps, configuration.GetPreprocessingStepLoggingStatus(routine.routineType, group));
        // Uses the group's own number, not its number in the single pass, so the first group here
        // is 0 again.
        foreach (var (group, steps) in routine.postProcessingStepsLookup)
            Switch(steps, configuration.GetPostprocessingStepLoggingStatus(routine.routineType, group));
    }

    static void Switch(IProcessing[] steps, bool[] switches)
    {
        // The shorter array decides: with three steps and two switches, the third step keeps its
        // status.
        for (var i = 0; i < Math.Min(steps.Length, switches.Length); i++)
            steps[i].loggingStatus = switches[i];
    }

    public static void DisposeRoutineData() => StandardRoutine.Routine.Dispose();
}
