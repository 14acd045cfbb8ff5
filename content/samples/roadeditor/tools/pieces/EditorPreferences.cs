using Streethaul.Sim.Roads;

namespace Streethaul.Content.Samples;

/// <summary>The editor's own settings: what it shows, and what it does automatically. They don't belong to single pieces.</summary>
sealed class EditorPreferences
{
    public bool OnlyShortNames = true;
    public bool ShowMovementHandlers = true;
    public bool ShowLightInfo;
    public bool SelectAfterCreation = true;
    public bool SnapOnCreate = true;
    public AdditionalStraightRoadSettings AdditionalSettings;
    public bool AutoMergeNodes = true;
    public bool AutoMoveMergedNodes = true;
    public bool AutoRecalculateExternalPaths = true;
    public bool AutoGenerateCrossing = true;
    public bool AutoSnapPosition;
    public bool AddHalfOffsetObject = true;
    public float AutoSnapCustomSize = 1; // metres
    public SnapObjectType SnapObjectType = SnapObjectType.All;
    public bool AutoRoundRotation;
    public int RoundAngle = 10; // degrees
    public float MinStripAngle = 1; // degrees
    public float MinStripDistance = 20; // metres
    public float MinSpawnNodeOffset = 15; // metres
    public bool DebugCast;

    public void ApplyTo(RoadSegmentPlacer placer)
    {
        placer.onlyShortNames = OnlyShortNames;
        placer.showMovementHandlers = ShowMovementHandlers;
        placer.showLightInfo = ShowLightInfo;
        var config = placer.roadSegmentCreatorConfig!;
        config.SelectAfterCreation = SelectAfterCreation;
        config.SnapOnCreate = SnapOnCreate;
        config.AdditionalSettings = AdditionalSettings;
        config.AutoMergeNodes = AutoMergeNodes;
        config.AutoMoveMergedNodes = AutoMoveMergedNodes;
        config.AutoRecalculateExternalPaths = AutoRecalculateExternalPaths;
        config.autoGenerateCrossing = AutoGenerateCrossing;
        config.AutoSnapPosition = AutoSnapPosition;
        config.AddHalfOffsetObject = AddHalfOffsetObject;
        config.AutoSnapCustomSize = MathF.Max(AutoSnapCustomSize, 0.1f);
        config.SnapObjectType = SnapObjectType;
        config.AutoRoundRotation = AutoRoundRotation;
        config.RoundAngle = Math.Max(RoundAngle, 1);
        config.MinStripAngle = MinStripAngle;
        config.MinStripDistance = MinStripDistance;
        config.MinSpawnNodeOffset = MinSpawnNodeOffset;
        config.DebugCast = DebugCast;
    }
}
