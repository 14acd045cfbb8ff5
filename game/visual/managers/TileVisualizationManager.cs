/*
 * Builds map tiles by handing each one to a list of mesh factories, a single tile at a time.
 * Visualize either starts a tile or puts it in a queue, which EachFrame looks at in intervals.
 * Start launches a routine for each factory that isn't blocked, and the last report to
 * SetFactoryComplete marks the tile as shown. Lamps, trees and street names go to three proximity
 * visualizers instead, which are updated every frame. When the tile store drops a tile,
 * ClearTileVisualization gives its meshes back, or leaves that to the last report if the tile is
 * still being built.
 */
using System.Collections;

namespace Streethaul.Visual;

/// <summary>
/// Shows tiles as a whole, one after another: for looking at a place, not for driving on, because it can't tell when the
/// surroundings are complete.
/// </summary>
public sealed class TileVisualizationManager : VisualizationManager
{
    /// <summary>Seconds between two looks at the tiles that wait.</summary>
    public float attemptVisualizationInterval = 2;

    /// <summary>Lamps, trees and street names are shown near here only.</summary>
    public Transform visualizerTransform = null!;
    public TileConfiguration tileConfiguration = null!;
    public VisualizationConfiguration configuration = null!;
    /// <summary>
    /// Read once, when InitFactories passes them to the factories, so a change after Wake has no
    /// effect. The landcover flag covers grass, forest and farmland. The ground has no flag.
    /// </summary>
    public bool blockBuildingVisualization, blockLandcoverVisualization, blockLanduseVisualization, blockWaterVisualization, blockMinimapVisualization;

    readonly List<TileMeshFactory> factories = [];
    readonly List<string> visualizationQueue = [];
    /// <summary>
    /// Keyed by factory as well as by tile, because renderers must go back to the factory that made
    /// them.
    /// </summary>
    readonly Dictionary<(string Tile, TileMeshFactory Factory), List<MeshRenderer>> made = [];
    /// <summary>
    /// Indices of the factories still at work on currentVisualizedTile. The set doesn't say which
    /// tile it belongs to, so two tiles in work at once would be mixed up; Visualize prevents that
    /// by asking IsVisualizationManagerBusy first.
    /// </summary>
    readonly HashSet<int> unfinished = [];
    RoadSideProximityVisualization roadSide = null!;
    LandcoverSpawnsProximityVisualization landcoverSpawns = null!;
    RoadNamesProximityVisualization roadNames = null!;
    string currentVisualizedTile = "";
    /// <summary>
    /// Kept so that Removed unsubscribes from the same instance. It is null if this component goes
    /// before its first frame.
    /// </summary>
    TileData? store;
    float t;

    protected override void Wake()
    {
        base.Wake();
        // Must come before the next two calls, which need the mesh pool and the pools by spawn
        // class. It does nothing if the pools component woke first.
        pools.Initialize();
        InitFactories(pools.MeshPool);
        InitSpawners();
    }

    void InitFactories(MyMeshPool meshes)
    {
        factories.AddRange(
        [
            new BuildingVisualization(meshes, blockBuildingVisualization, 50),
            new GrassVisualization(meshes, blockLandcoverVisualization, 5), new ForestVisualization(meshes, blockLandcoverVisualization, 5),
            new FarmlandVisualization(meshes, blockLandcoverVisualization, 5),
            new LakeVisualization(meshes, blockWaterVisualization, 3), new RiverVisualization(meshes, blockWaterVisualization, 3),
            new IndustrialLanduseVisualization(meshes, blockLanduseVisualization, 3), new ResidentialLanduseVisualization(meshes, blockLanduseVisualization, 3),
            new MinimapRoadsVisualization(meshes, blockMinimapVisualization, 50), new MinimapBuildingsVisualization(meshes, blockMinimapVisualization, 200),
            new MinimapLandcoverVisualization(meshes, blockMinimapVisualization, 3), new MinimapWaterVisualization(meshes, blockMinimapVisualization, 3),
            new MinimapLanduseVisualization(meshes, blockMinimapVisualization, 3), new GroundVisualization(meshes, blockVisualization: false),
        ]);
        // The index is the factory's place in the list, and the key by which SetFactoryComplete
        // strikes it off the unfinished ones.
        for (var i = 0; i < factories.Count; i++) (factories[i].index, factories[i].onVisualizationDone) = (i, SetFactoryComplete);
    }

    void InitSpawners()
    {
        // The visualizers get squared distances: 100 becomes 10000. Landcover spawns share the
        // distance of the roadside objects, but have their own number per frame.
        static float Square(float distance) => distance * distance;
        var (c, lookup) = (tileConfiguration, pools.SpawnClassToPoolLookup);
        roadSide = new(Square(c.RoadSideObjectsDistance), c.RoadSideObjectsPerFrame, lookup, Transform);
        landcoverSpawns = new(Square(c.RoadSideObjectsDistance), c.LandcoverSpawnsPerFrame, lookup, Transform);
        roadNames = new(Square(c.RoadNameDistance), c.RoadNamesPerFrame, pools.RoadNamePool);
        roadSide.SetCenterTransform(visualizerTransform);
        landcoverSpawns.SetCenterTransform(visualizerTransform);
        roadNames.SetCenterTransform(visualizerTransform);
    }

    protected override void FirstFrame()
    {
        store = TileData.Instance;
        store.onTileRemoved += ClearTileVisualization;
    }

    protected override void Removed()
    {
        if (store is not null) store.onTileRemoved -= ClearTileVisualization;
    }

    public bool IsVisualizationManagerBusy() => factories.Exists(f => f.IsBusy);

    void SetFactoryComplete(int factoryIndex)
    {
        unfinished.Remove(factoryIndex);
        if (unfinished.Count > 0) return;
        // The store may have dropped the tile while it was being built. ClearTileVisualization
        // refused it then; now that nothing is unfinished, the same call goes through.
        if (TileData.Instance.HasTile(currentVisualizedTile)) TileData.Instance.SetTileVisualizationState(currentVisualizedTile, true);
        else ClearTileVisualization([currentVisualizedTile]);
    }

    protected override void EachFrame()
    {
        roadSide.Update();
        landcoverSpawns.Update();
        roadNames.Update();
        t += Host.Time.Delta;
        if (t < attemptVisualizationInterval) return;
        // Reset even if nothing can start, so after a busy moment the queue waits for another full
        // interval.
        t = 0;
        if (visualizationQueue.Count == 0 || IsVisualizationManagerBusy()) return;
        var next = visualizationQueue[0];
        // Taken off before the call. If the tile's data is gone by now, Visualize returns at once
        // and the tile is forgotten.
        visualizationQueue.RemoveAt(0);
        Visualize([next], defaultConsumedSlotsRoutine, null);
    }

    /// <summary>Takes the first tile only. While another one is in work it waits, and nobody is called back.</summary>
    public override void Visualize(string[] tileIDs, eTileRoutine routine, Action? onComplete)
    {
        if (tileIDs.Length == 0 || TileData.Instance.GetTileData(tileIDs[0]) is not { } tile) return;
        var id = tileIDs[0];
        if (TileData.Instance.HasTileVisualization(id)) return;
        if (IsVisualizationManagerBusy())
        {
            if (visualizationQueue.Contains(id)) return;
            visualizationQueue.Add(id);
            Log.Info($"[VisualizationManager] A tile is already being visualized. Added to queue: {id}");
            return;
        }
        currentVisualizedTile = id;
        TileData.Instance.SetTileVisualizationState(id, false);
        Start(tile, id);
        // Runs once the routines are started, not when the meshes are ready. Completion shows only
        // in the tile's visualization state.
        onComplete?.Invoke();
    }

    void Start(Tile tile, string id)
    {
        // Named after the tile, because ClearTileVisualization finds it again by that name.
        var parent = Object.Scene.Create(id, Object).Transform;
        var wanted = factories.FindAll(f => !f.blockVisualization);
        // All are entered before the first routine starts. Otherwise a factory that reported
        // during StartRoutine would empty the set, and the tile would count as shown while others
        // had yet to begin.
        foreach (var factory in wanted) unfinished.Add(factory.index);
        // Create gets the same list that is stored in made, so whatever it puts there can be
        // released later.
        foreach (var factory in wanted) StartRoutine(factory.Create(tile, id, parent, configuration, made[(id, factory)] = []));
        if (tile.GetFeatures<SpawnPositionFeature>(SpawnPositionFeature.RoadSideSlot) is { } besideRoads) roadSide.Add(id, besideRoads);
        if (tile.GetFeatures<SpawnPositionFeature>(SpawnPositionFeature.LandcoverSlot) is { } onLandcover) landcoverSpawns.Add(id, onLandcover);
        if (tile.GetFeatures<RoadName>(RoadName.Slot) is { } names) roadNames.Add(id, names);
    }

    public override void PostVisualize(string[] tileIDs, eTileRoutine routine) { }

    /// <summary>A tile that is still being built goes when it is finished.</summary>
    protected override void ClearTileVisualization(string[] tileIDs)
    {
        if (tileIDs.Length == 0 || tileIDs[0] == currentVisualizedTile && unfinished.Count > 0) return;
        var id = tileIDs[0];
        // Blocked factories have no entry in made and are skipped. This comes before the tile's
        // parent is destroyed, which would take the renderers below it along.
        foreach (var factory in factories)
            if (made.Remove((id, factory), out var shown)) factory.Release(shown, destroyImmediate: false);
        roadSide.Remove(id);
        landcoverSpawns.Remove(id);
        roadNames.Remove(id);
        TileData.Instance.SetTileVisualizationState(id, false);
        Object.Child(id)?.Destroy();
    }

    /// <summary>
    /// This is no iterator, so the exception comes at the call itself and not at the first step of
    /// a coroutine.
    /// </summary>
    public override IEnumerator WaitUntilInitialActorSpawningIsComplete(Action completeCallback) =>
        throw new NotSupportedException("Whole tiles are for looking at a place. A drive needs the streamed city.");
}
