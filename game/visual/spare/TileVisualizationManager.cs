/*
 * Builds the meshes of one tile at a time with a set of factories, and keeps three proximity
 * visualizers running around a given point. Wake creates both; Visualize starts a tile or puts its
 * id in a queue, which EachFrame looks at in intervals. Start runs a routine for each factory that
 * isn't blocked, and these report to SetFactoryComplete, which marks the tile as shown after the
 * last one. A tile removed in the meantime is cleared at that point instead.
 * currentVisualizedTile, unfinished and isCurrentTileRemoved describe a single tile, so two must
 * not be built at once.
 */
using System.Collections;

namespace Streethaul.Visual;

/// <summary>
/// Shows tiles as a whole, one after another. It is meant for viewing a place, not for driving, because it can't tell when the
/// surroundings are complete.
/// </summary>
public sealed class TileVisualizationManager : VisualizationManager
{
    /// <summary>Seconds between two checks for tiles that wait.</summary>
    public float attemptVisualizationInterval = 2;

    /// <summary>Lamps, trees and street names are shown only near this point.</summary>
    public Transform visualizerTransform = null!;
    public TileConfiguration tileConfiguration = null!;
    public VisualizationConfiguration configuration = null!;

    /// <summary>
    /// These flags are read once, when Wake creates the factories, so a later change has no effect
    /// on them.
    /// </summary>
    public bool blockBuildingVisualization,
        blockLandcoverVisualization,
        blockLanduseVisualization,
        blockWaterVisualization,
        blockMinimapVisualization;

    public bool blockMinimapRoads, blockMinimapBuildings, blockMinimapLandcover, blockMinimapWater, blockMinimapLanduse;

    /// <summary>Each factory, and how the name of the object that holds its meshes ends. The name begins with that of the tile.</summary>
    readonly List<(TileMeshFactory Factory, string Group)> factories = [];
    readonly List<string> visualizationQueue = [];
    /// <summary>
    /// What each factory made for each tile. An entry exists from Start, while its list may still
    /// be filling, until Clear.
    /// </summary>
    readonly Dictionary<(string Tile, TileMeshFactory Factory), List<MeshRenderer>> made = [];
    readonly HashSet<int> unfinished = [];
    RoadSideProximityVisualization roadSide = null!;
    LandcoverSpawnsProximityVisualization landcoverSpawns = null!;
    RoadNamesProximityVisualization roadNames = null!;
    string currentVisualizedTile = "";
    TileData? store;
    bool isCurrentTileRemoved;
    float t; // seconds since the last check

    protected override void Wake()
    {
        base.Wake();
        // The factories are given the mesh pool, and the spawners the other pools, when they are
        // created, so the pools come first.
        pools.Initialize();
        InitFactories(pools.MeshPool);
        InitSpawners();
    }

    void InitFactories(MyMeshPool meshes)
    {
        Add("/Buildings", new BuildingVisualization(meshes, blockBuildingVisualization, 50));
        Add(
            "/Landcovers",
            new GrassVisualization(meshes, blockLandcoverVisualization, 5),
            new ForestVisualization(meshes, blockLandcoverVisualization, 5),
            new FarmlandVisualization(meshes, blockLandcoverVisualization, 5));
        Add(
            "/Water",
            new LakeVisualization(meshes, blockWaterVisualization, 3),
            new RiverVisualization(meshes, blockWaterVisualization, 3));
        Add("/Landuse", new IndustrialLanduseVisualization(meshes, blockLanduseVisualization, 3),
            new ResidentialLanduseVisualization(meshes, blockLanduseVisualization, 3));
        Add("/MinimapObjects",
            new MinimapRoadsVisualization(meshes, blockMinimapVisualization || blockMinimapRoads, 50),
            new MinimapBuildingsVisualization(meshes, blockMinimapVisualization || blockMinimapBuildings, 200),
            new MinimapLandcoverVisualization(meshes, blockMinimapVisualization || blockMinimapLandcover, 3),
            new MinimapWaterVisualization(meshes, blockMinimapVisualization || blockMinimapWater, 3),
            new MinimapLanduseVisualization(meshes, blockMinimapVisualization || blockMinimapLanduse, 3));
        // Ground is never blocked, so each tile has at least one factory that reports. With none,
        // SetFactoryComplete wouldn't run and the tile would never be marked as shown.
        Add("/Ground", new GroundVisualization(meshes, blockVisualization: false));
    }

    void Add(string group, params TileMeshFactory[] members)
    {
        foreach (var factory in members)
        {
            // The position in the list is the number that a factory reports when it is done, and
            // that unfinished holds.
            factory.index = factories.Count;
            factory.onVisualizationDone = SetFactoryComplete;
            factories.Add((factory, group));
        }
    }

    void InitSpawners()
    {
        static float Square(float distance) => distance * distance;
        var c = tileConfiguration;
        var lookup = pools.SpawnClassToPoolLookup;
        roadSide = new(Square(c.RoadSideObjectsDistance), c.RoadSideObjectsPerFrame, lookup, Transform);
        landcoverSpawns = new(Square(c.RoadSideObjectsDistance), c.LandcoverSpawnsPerFrame, lookup, Transform);
        roadNames = new(Square(c.RoadNameDistance), c.RoadNamesPerFrame, pools.RoadNamePool);
        roadSide.SetCenterTransform(visualizerTransform);
        landcoverSpawns.SetCenterTransform(visualizerTransform);
        roadNames.SetCenterTransform(visualizerTransform);
    }

    protected override void FirstFrame()
    {
        // Kept so that Removed unsubscribes from the very object subscribed to here.
        store = TileData.Instance;
        store.onTileRemoved += ClearTileVisualization;
    }

    protected override void Removed()
    {
        if (store is not null)
            store.onTileRemoved -= ClearTileVisualization;
    }

    public bool IsVisualizationManagerBusy() => factories.Exists(f => f.Factory.IsBusy);

    void SetFactoryComplete(int factoryIndex)
    {
        unfinished.Remove(factoryIndex);
        if (unfinished.Count > 0)
            return;
        // ClearTileVisualization put the removal off until no routine adds to the lists in made
        // any more.
        if (isCurrentTileRemoved)
            Clear(currentVisualizedTile);
        else
            TileData.Instance.SetTileVisualizationState(currentVisualizedTile, true);
    }

    protected override void EachFrame()
    {
        roadSide.Update();
        landcoverSpawns.Update();
        roadNames.Update();
        t += Host.Time.Delta;
        if (t < attemptVisualizationInterval)
            return;
        // Reset even if nothing can start, so a waiting tile has to wait for another full
        // interval, and at most one starts per check.
        t = 0;
        if (visualizationQueue.Count == 0 || IsVisualizationManagerBusy())
            return;
        // Visualize doesn't take ids off the queue, so it happens here, or the same tile would
        // come up again. A tile that has been shown in the meantime is dropped there.
        var next = visualizationQueue[0];
        visualizationQueue.RemoveAt(0);
        Visualize([next], defaultConsumedSlotsRoutine, null);
    }

    /// <summary>
    /// Shows only the first of the tiles. If another tile is still being built, it waits in a queue. <c>onComplete</c> is called only if
    /// the building begins at once.
    /// </summary>
    public override void Visualize(string[] tileIDs, eTileRoutine routine, Action? onComplete)
    {
        if (tileIDs.Length == 0 || TileData.Instance.GetTileData(tileIDs[0]) is not { } tile)
            return;
        var id = tileIDs[0];
        if (TileData.Instance.HasTileVisualization(id))
            return;
        if (IsVisualizationManagerBusy())
        {
            if (visualizationQueue.Contains(id))
                return;
            visualizationQueue.Add(id);
            Log.Info($"[VisualizationManager] A tile is already being visualized. Added to queue: {id}");
            return;
        }
        // Both are set before Start, because SetFactoryComplete reads them, and a factory could
        // report before Start returns.
        currentVisualizedTile = id;
        isCurrentTileRemoved = false;
        TileData.Instance.SetTileVisualizationState(id, false);
        Start(tile, id);
        onComplete?.Invoke();
    }

    void Start(Tile tile, string id)
    {
        var tileObject = CreateTileObject(id);
        tileObject.Position = tile.SceneTileCenter;
        var wanted = factories.FindAll(f => !f.Factory.blockVisualization);
        // All indexes go in before the first routine starts. Otherwise a factory that finishes at
        // once would empty the set, and the tile would count as complete while others haven't
        // begun.
        foreach (var (factory, _) in wanted)
            unfinished.Add(factory.index);
        foreach (var (factory, group) in wanted)
        {
            // Factories of one group share a holder: grass creates the one for landcovers, and
            // forest and farmland find it.
            var parent = tileObject.Object.Child(id + group) ?? Object.Scene.Create(id + group, tileObject.Object);
            made[(id, factory)] = [];
            StartRoutine(factory.Create(tile, id, parent.Transform, configuration, made[(id, factory)]));
        }
        if (tile.GetFeatures<SpawnPositionFeature>(SpawnPositionFeature.RoadSideSlot) is { } besideRoads)
            roadSide.Add(id, besideRoads);
        if (tile.GetFeatures<SpawnPositionFeature>(SpawnPositionFeature.LandcoverSlot) is { } onLandcover)
            landcoverSpawns.Add(id, onLandcover);
        if (tile.GetFeatures<RoadName>(RoadName.Slot) is { } names)
            roadNames.Add(id, names);
    }

    public override void PostVisualize(string[] tileIDs, eTileRoutine routine) { }

    /// <summary>A tile that is still being built is removed when it is finished.</summary>
    protected internal override void ClearTileVisualization(string[] tileIDs)
    {
        if (tileIDs.Length == 0)
            return;
        // The routines of an unfinished tile still write to its lists, so clearing it now would
        // miss what they add later.
        if (tileIDs[0] == currentVisualizedTile && unfinished.Count > 0)
            isCurrentTileRemoved = true;
        else
            Clear(tileIDs[0]);
    }

    void Clear(string id)
    {
        // Release must go before DestroyNow, because it takes the meshes from renderers that sit
        // below the tile's object. Blocked factories have no entry, and a second call for the same
        // tile finds none.
        foreach (var (factory, _) in factories)
            if (made.Remove((id, factory), out var shown))
                factory.Release(shown, destroyImmediate: false);
        roadSide.Remove(id);
        landcoverSpawns.Remove(id);
        roadNames.Remove(id);
        TileData.Instance.SetTileVisualizationState(id, false);
        Host.Find(id)?.DestroyNow();
    }

    /// <summary>
    /// Not an iterator, so it throws at the call and not at the first step.
    /// </summary>
    public override IEnumerator WaitUntilInitialActorSpawningIsComplete(Action completeCallback) =>
        throw new NotSupportedException("This manager only shows a place. A drive needs the streamed city.");
}
