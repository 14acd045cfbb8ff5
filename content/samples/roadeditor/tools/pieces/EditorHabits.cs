using Streethaul.Sim.Roads;

namespace Streethaul.Content.Samples;

/// <summary>What the tools show and do by themselves. Settings of single pieces aren't among it.</summary>
sealed class EditorHabits(RoadSegmentPlacer placer, RoadSegmentCreatorConfig config)
{
    public bool OnlyShortNames { get => placer.onlyShortNames; set => placer.onlyShortNames = value; }
    public bool ShowMovementHandlers { get => placer.showMovementHandlers; set => placer.showMovementHandlers = value; }
    public bool ShowLightInfo { get => placer.showLightInfo; set => placer.showLightInfo = value; }
    public bool SelectAfterCreation { get => config.SelectAfterCreation; set => config.SelectAfterCreation = value; }
    public bool SnapOnCreate { get => config.SnapOnCreate; set => config.SnapOnCreate = value; }
    public AdditionalStraightRoadSettings AdditionalSettings { get => config.AdditionalSettings; set => config.AdditionalSettings = value; }
    public bool AutoMergeNodes { get => config.AutoMergeNodes; set => config.AutoMergeNodes = value; }
    public bool AutoMoveMergedNodes { get => config.AutoMoveMergedNodes; set => config.AutoMoveMergedNodes = value; }
    public bool AutoRecalculateExternalPaths
    {
        get => config.AutoRecalculateExternalPaths;
        set => config.AutoRecalculateExternalPaths = value;
    }

    public bool AutoGenerateCrossing { get => config.autoGenerateCrossing; set => config.autoGenerateCrossing = value; }
    public bool AutoSnapPosition { get => config.AutoSnapPosition; set => config.AutoSnapPosition = value; }
    public bool AddHalfOffsetObject { get => config.AddHalfOffsetObject; set => config.AddHalfOffsetObject = value; }
    public float AutoSnapCustomSize { get => config.AutoSnapCustomSize; set => config.AutoSnapCustomSize = MathF.Max(value, 0.1f); }
    public SnapObjectType SnapObjectType { get => config.SnapObjectType; set => config.SnapObjectType = value; }
    public bool AutoRoundRotation { get => config.AutoRoundRotation; set => config.AutoRoundRotation = value; }
    public int RoundAngle { get => config.RoundAngle; set => config.RoundAngle = Math.Max(value, 1); }
    public float MinStripAngle { get => config.MinStripAngle; set => config.MinStripAngle = value; }
    public float MinStripDistance { get => config.MinStripDistance; set => config.MinStripDistance = value; }
    public float MinSpawnNodeOffset { get => config.MinSpawnNodeOffset; set => config.MinSpawnNodeOffset = value; }
    public bool DebugCast { get => config.DebugCast; set => config.DebugCast = value; }
}
