namespace Streethaul.Tiles;

/// <summary>Which mappings and steps write diagnostics, by routine and by their number.</summary>
public sealed class ProcessLoggingConfiguration : AssetRecord
{
    public readonly Dictionary<(eTileRoutine Routine, int Mapping), bool> mappings = [];
    public readonly Dictionary<(eTileRoutine Routine, int Group), bool[]> preprocessing = [], postprocessing = [];

    public bool GetMappingStepLoggingStatus(eTileRoutine routine, int mapping) => mappings.GetValueOrDefault((routine, mapping));
    public bool[] GetPreprocessingStepLoggingStatus(eTileRoutine routine, int group) => preprocessing.GetValueOrDefault((routine, group)) ?? [];
    public bool[] GetPostprocessingStepLoggingStatus(eTileRoutine routine, int group) => postprocessing.GetValueOrDefault((routine, group)) ?? [];

    /// <summary>Gives every mapping and step that has no switch yet one that is off.</summary>
    public void UpdateLogging()
    {
        foreach (var kind in Enum.GetValues<eTileRoutine>())
        {
            var routine = TileRoutineOperations.GetRoutineData(kind);
            for (var i = 0; i < routine.tileMappings.Length; i++) mappings.TryAdd((kind, i), false);
            foreach (var (group, steps) in routine.preProcessingStepsLookup) preprocessing.TryAdd((kind, group), new bool[steps.Length]);
            foreach (var (group, steps) in routine.postProcessingStepsLookup) postprocessing.TryAdd((kind, group), new bool[steps.Length]);
        }
    }

    public void ClearLogging()
    {
        mappings.Clear();
        preprocessing.Clear();
        postprocessing.Clear();
    }
}
