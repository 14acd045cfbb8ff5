namespace Streethaul.Tiles;

/// <summary>Tells for each routine which of its mappings and processing steps write log lines.</summary>
public sealed class ProcessLoggingConfiguration : AssetRecord
{
    public List<RoutineLoggingConfig> routineConfigs = [];

    public bool GetMappingStepLoggingStatus(eTileRoutine routine, int step) =>
        Find(GetOrCreateConfig(routine).mappingLogging, step)?.substepLoggingStatus[0].substepLoggingStatus ?? false;

    public bool[] GetPreprocessingStepLoggingStatus(eTileRoutine routine, int step) =>
        Switches(GetOrCreateConfig(routine).preprocessingLogging, step);

    public bool[] GetPostprocessingStepLoggingStatus(eTileRoutine routine, int step) =>
        Switches(GetOrCreateConfig(routine).postprocessingLogging, step);

    static bool[] Switches(List<ProcessingStepLogging> steps, int step) =>
        Array.ConvertAll(Find(steps, step)?.substepLoggingStatus ?? [], substep => substep.substepLoggingStatus);

    static ProcessingStepLogging? Find(List<ProcessingStepLogging> steps, int step) => steps.Find(known => known.stepNumber == step);

    RoutineLoggingConfig GetOrCreateConfig(eTileRoutine routine)
    {
        if (routineConfigs.Find(known => known.routine == routine) is { } config)
            return config;
        config = new RoutineLoggingConfig { routineName = routine.ToString(), routine = routine };
        routineConfigs.Add(config);
        return config;
    }

    /// <summary>Adds a switch, turned off, for every mapping and step that has none yet.</summary>
    public void UpdateLogging()
    {
        foreach (var kind in Enum.GetValues<eTileRoutine>())
        {
            var routine = TileRoutineOperations.GetRoutineData(kind);
            var config = GetOrCreateConfig(kind);
            for (var i = 0; i < routine.tileMappings.Length; i++)
                AddMissing(config.mappingLogging, i, [routine.tileMappings[i].MappingHeader]);
            AddMissing(config.preprocessingLogging, routine.preProcessingStepsLookup);
            AddMissing(config.postprocessingLogging, routine.postProcessingStepsLookup);
        }
    }

    static void AddMissing(List<ProcessingStepLogging> logging, IReadOnlyDictionary<int, IProcessing[]> groups)
    {
        foreach (var (group, steps) in groups)
            AddMissing(logging, group, Array.ConvertAll(steps, step => step.StepTitle));
    }

    static void AddMissing(List<ProcessingStepLogging> logging, int step, string[] names)
    {
        if (Find(logging, step) is not null)
            return;
        var substeps = Array.ConvertAll(names, name => new ProcessingSubstepLoging { substepName = name });
        logging.Add(new ProcessingStepLogging { stepNumber = step, substepLoggingStatus = substeps });
    }

    public void ClearLogging() => routineConfigs.Clear();
}

public sealed class RoutineLoggingConfig
{
    public string routineName = "";
    public eTileRoutine routine;
    public List<ProcessingStepLogging> preprocessingLogging = [], postprocessingLogging = [], mappingLogging = [];
}

/// <summary>The log switches of one mapping, or of a group of steps that run in parallel.</summary>
public sealed class ProcessingStepLogging
{
    /// <summary>The mapping's index in its routine, or the group's number.</summary>
    public int stepNumber;

    /// <summary>A mapping has one entry, a group has one for each step.</summary>
    public ProcessingSubstepLoging[] substepLoggingStatus = [];
}

public sealed class ProcessingSubstepLoging
{
    public string substepName = "";
    public bool substepLoggingStatus;
}
