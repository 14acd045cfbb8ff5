using System.Collections;
using System.Numerics;

namespace Streethaul.Visual;

/// <summary>
/// Shows the city near a reference point ahead of the truck, and removes it behind the truck. Tiles only pass their features on; each
/// kind of feature is then shown and hidden at its own pace.
/// </summary>
public sealed class FeatureProximityVisualizationManager : VisualizationManager
{
    /// <summary>Seconds for which the initial build waits for one kind of feature at most.</summary>
    const float VISUALIZER_INITIAL_SPAWN_TIMEOUT = 0.5f;

    /// <summary>Metres from the truck to the reference point, before the graphics quality stretches them.</summary>
    public const float ReferenceAhead = 50;

    /// <summary>The reference point, a child of the object that moves. Its position and direction decide what is shown.</summary>
    public Transform visualizerTransform = null!;
    public TileConfiguration tileConfiguration = null!;
    public VisualizationConfiguration proceduralConfiguration = null!;

    /// <summary>If true, no streets with kerbs are bent along splines.</summary>
    public bool noSplineRoadVisualization;

    /// <summary>If true, streets aren't shown as flat ribbons. One of these two flags must be true.</summary>
    public bool noRoadVisualization;

    List<StreamedKind> kinds = [];
    StreamedKinds table = null!;
    TileData? store;
    IQualityLevels? quality;

    IEnumerable<StreamedKind> Wanted => kinds.Where(static kind => kind.IsWanted());

    /// <summary>Knows all roadside objects with which the truck can collide.</summary>
    public RoadSideProximityVisualization RoadSideVisualizer => table.RoadSide;

    /// <summary>
    /// True once the initial build is over, because the surroundings of the truck are complete, or took too long. From then on the city
    /// mostly changes at its edge.
    /// </summary>
    public bool IsFirstFillOver { get; private set; }

    protected override void Wake()
    {
        base.Wake();
        pools.Initialize();
        table = new StreamedKinds(this);
        kinds = table.Build();
    }

    internal Transform ParentFor(string name) => (Object.Child(name) ?? Object.Scene.Create(name, Object)).Transform;

    protected override void FirstFrame()
    {
        store = TileData.Instance;
        store.onTileRemoved += ClearTileVisualization;
        quality = Host.Service<IQualityLevels>();
        if (quality is not null)
            quality.OnQualityLevelChanged += QualityLevelChanged;
    }

    /// <summary>The tile store and the quality service outlive the scene, so they must not refer to it any longer.</summary>
    protected override void Removed()
    {
        if (store is not null)
            store.onTileRemoved -= ClearTileVisualization;
        if (quality is not null)
            quality.OnQualityLevelChanged -= QualityLevelChanged;
    }

    void QualityLevelChanged(int newQualityLevel)
    {
        foreach (var kind in Wanted)
            kind.ReadLimits();
    }

    protected override void EachFrame()
    {
        var ahead = new Vector3(0, 0, TileConfiguration.Reach(ReferenceAhead));
        if (visualizerTransform.LocalPosition != ahead)
            visualizerTransform.LocalPosition = ahead;
        foreach (var kind in kinds)
            if (kind.IsWanted())
                kind.Update();
    }

    // ---- tiles ----

    /// <summary>Only the first tile is used. A tile that was removed in the meantime is skipped.</summary>
    public override void Visualize(string[] tileIDs, eTileRoutine routine, Action? onComplete)
    {
        if (tileIDs.Length == 0)
            return;
        if (TileData.Instance.GetTileData(tileIDs[0]) is { } tile)
        {
            CreateTileObject(tile.TileID).Position = tile.SceneTileCenter;
            foreach (var kind in Wanted)
                kind.Add(tile, kind.Slot(routine));
        }
        onComplete?.Invoke();
    }

    /// <summary>Adds features that were placed only after the tile was ready.</summary>
    public override void PostVisualize(string[] tileIDs, eTileRoutine routine)
    {
        if (tileIDs.Length == 0 || TileData.Instance.GetTileData(tileIDs[0]) is not { } tile)
            return;
        foreach (var kind in Wanted)
            kind.Add(tile, kind.PostSlot(routine));
    }

    protected internal override void ClearTileVisualization(string[] tileIDs)
    {
        if (tileIDs.Length == 0)
            return;
        foreach (var kind in kinds)
            kind.Remove(tileIDs[0]);
    }

    // ---- initial build ----

    public override IEnumerator WaitUntilInitialActorSpawningIsComplete(Action completeCallback)
    {
        // The truck is moved to its street in the frame in which the job begins, so what is shown so far surrounds another place.
        yield return null;
        foreach (var kind in Wanted)
            kind.BeginFirstFill();
        foreach (var kind in Wanted)
            for (var waited = 0f; !kind.IsFilled && waited < VISUALIZER_INITIAL_SPAWN_TIMEOUT; waited += Host.Time.Delta)
                yield return null;
        foreach (var kind in Wanted)
            kind.EndFirstFill();
        IsFirstFillOver = true;
        completeCallback?.Invoke();
    }
}
