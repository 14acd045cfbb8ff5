using System.Collections;
using System.Diagnostics;

namespace Streethaul.Visual;

/// <summary>
/// Builds the whole city of a prepared route before the drive. The work is spread over many frames, so that the loading screen keeps
/// moving.
/// </summary>
public sealed class FullMapVisualizationManager : VisualizationManager
{
    public VisualizationConfiguration proceduralConfiguration = null!;

    /// <summary>The truck whose driver reads the street names.</summary>
    public Transform player = null!;

    /// <summary>
    /// The pools are filled for this many streets, which is nearly all of a short route. Their splines and pieces return to the pools in
    /// the next frame, so a longer route doesn't need more of them.
    /// </summary>
    const int StreetsAtOnce = 40;

    List<FullMapKind> kinds = [];
    FullMapRoadNamesVisualization roadNames = null!;
    Stopwatch watch = new();

    readonly FullMapProgress progress = new();

    // ---- finished share of each part while a route is being built ----

    public float buildingProgress => progress[FullMapPart.Buildings];
    public float groundProgress => progress[FullMapPart.Ground];
    public float bridgeProgress => progress[FullMapPart.Bridges];
    public float splineRoadProgress => progress[FullMapPart.SplineRoads];
    public float lakeProgress => progress[FullMapPart.Lakes];
    public float riverProgress => progress[FullMapPart.Rivers];
    public float farmlandProgress => progress[FullMapPart.Farmland];
    public float grassProgress => progress[FullMapPart.Grass];
    public float forestProgress => progress[FullMapPart.Forest];
    public float gardenProgress => progress[FullMapPart.Gardens];
    public float routeBoundaryProgress => progress[FullMapPart.RouteBoundary];
    public float junctionMeshProgress => progress[FullMapPart.JunctionMeshes];
    public float roadNamesProgress => progress[FullMapPart.RoadNames];
    public float roadSideProgress => progress[FullMapPart.RoadSide];
    public float landcoverSpawnsProgress => progress[FullMapPart.LandcoverSpawns];
    public float buildingDecorationsProgress => progress[FullMapPart.BuildingDecorations];

    protected override void Wake()
    {
        base.Wake();
        pools.Initialize();
        kinds = new FullMapKinds(this).Build();
        roadNames = kinds.Select(static kind => kind.Visualizer).OfType<FullMapRoadNamesVisualization>().Single();
    }

    protected override void EachFrame() => roadNames.TurnToReader();

    internal Transform ParentFor(string name) => (Object.Child(name) ?? Object.Scene.Create(name, Object)).Transform;

    internal FeatureSlot SlotOf(Type visualizer, eTileRoutine routine) => ConsumedSlot(visualizer, routine);
    internal FeatureSlot PostSlotOf(Type visualizer, eTileRoutine routine) => ConsumedSlotPost(visualizer, routine);

    /// <summary>Leaves out tiles that could not be loaded.</summary>
    public static string[] GetLoadedTileIDs(string[] tileIDs) =>
        Array.TrueForAll(tileIDs, TileData.Instance.HasTile) ? tileIDs : Array.FindAll(tileIDs, TileData.Instance.HasTile);

    public override void Visualize(string[] tileIDs, eTileRoutine routine, Action? onComplete)
    {
        if (tileIDs.Length == 0)
            return;
        tileIDs = GetLoadedTileIDs(tileIDs);
        InitializeSplineRoadVisualizer(tileIDs, routine);
        foreach (var id in tileIDs)
        {
            var tile = TileData.Instance.GetTileData(id)!;
            CreateTileObject(id).Position = tile.SceneTileCenter;
            foreach (var kind in kinds)
                kind.Add(tile, routine);
        }
        StartRoutine(CreateRoutine(onComplete));
    }

    /// <summary>
    /// Fills the pools with what the streets of these tiles need while they are being built, so that no template has to be copied then.
    /// </summary>
    /// <returns>The streets of each tile.</returns>
    public Dictionary<string, List<Road>> InitializeSplineRoadVisualizer(string[] tileIDs, eTileRoutine routine)
    {
        var slot = ConsumedSlot(typeof(FullMapSplineRoadVisualization), routine);
        var streets = tileIDs.Distinct().ToDictionary(id => id, id => TileData.Instance.GetTileData(id)!.GetFeatures<Road>(slot) ?? []);
        var longest = streets.Values
            .SelectMany(static roads => roads)
            .Select(road => SplineDeformationMath.GetDeformationCount(road.distance, proceduralConfiguration.deformationLength))
            .OrderDescending()
            .Take(StreetsAtOnce)
            .ToArray();
        pools.InitializeSplineRoadPools(longest.Length, longest.Sum());
        return streets;
    }

    IEnumerator CreateRoutine(Action? onComplete)
    {
        watch = StartWatch();
        progress.Reset();
        foreach (var kind in kinds)
            for (; !Forward(kind.Visualizer); watch.Restart())
                yield return null;
        onComplete?.Invoke();
    }

    /// <summary>In a repeatable game the stopwatch doesn't run, so the time limit never ends a frame's work early.</summary>
    Stopwatch StartWatch() => Host.IsRepeatable ? new() : Stopwatch.StartNew();

    bool Forward(IFullMapVisualization visualizer)
    {
        var isDone = visualizer.ForwardAll(out var share, watch);
        progress[FullMapProgress.PartOf(visualizer)] = share;
        return isDone;
    }

    /// <summary>For tiles whose roadside objects were placed only later. They are built together with the next tiles.</summary>
    public override void PostVisualize(string[] tileIDs, eTileRoutine routine)
    {
        var roadSide = kinds.Find(kind => kind.Visualizer is FullMapRoadSideVisualization)!;
        foreach (var id in GetLoadedTileIDs(tileIDs))
            roadSide.Add(TileData.Instance.GetTileData(id)!, routine);
    }

    protected internal override void ClearTileVisualization(string[] tileIDs)
    {
        if (tileIDs.Length > 0)
            StartRoutine(KillRoutine(tileIDs));
    }

    /// <summary>Removes everything that is shown. The features of other tiles appear again with the next build.</summary>
    IEnumerator KillRoutine(string[] tileIDs)
    {
        watch = StartWatch();
        foreach (var kind in kinds)
        {
            kind.Visualizer.BeginAtLast();
            for (; !Backwards(kind.Visualizer); watch.Restart())
                yield return null;
        }
        foreach (var kind in kinds)
            foreach (var id in tileIDs)
                kind.Visualizer.Remove(id);
    }

    bool Backwards(IFullMapVisualization visualizer)
    {
        var isDone = visualizer.BackwardsAll(out var share, watch);
        progress[FullMapProgress.PartOf(visualizer)] = share;
        return isDone;
    }

    public override IEnumerator WaitUntilInitialActorSpawningIsComplete(Action completeCallback)
    {
        yield return null;
        completeCallback?.Invoke();
    }
}
