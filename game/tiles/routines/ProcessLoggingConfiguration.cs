namespace Streethaul.Tiles;

/// <summary>Which mappings and steps write diagnostics, by routine and by their number.</summary>
public sealed class ProcessLoggingConfiguration : AssetRecord
{
    public readonly Dictionary<(eTileRoutine Routine, int Mapping), bool> mappings = [];
    public readonly Dictionary<(eTileRoutine Routine, int Group), bool[]> preprocessing = [], postprocessing = [];

    public bool GetMappingStepLoggingStatus(eTileRoutine routine, int mapping) => mappings.GetValueOrDefault((routine, mapping));
    public bool[] GetPreprocessingStepLoggingStatus(eTileRoutine routine, int group) => preprocessing.GetValueOrDefault((routine, group)) ?? [];
    public bool[] GetPostprocessingStepLoggingStatus(eTileRoutine routine, int group) => postprocessing.GetValueOrDefault((routine, group)) ?? [];
}
