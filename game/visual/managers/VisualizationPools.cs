/*
 * Creates, hands out and disposes the pools from which meshes, street pieces, junctions, signs and
 * spawned objects are taken. The configuration and the parents must be set before Initialize,
 * which reads them once to build everything. It runs on Wake, or earlier if another component
 * calls it. Fixed kinds of objects have a property each, while spawned objects are found by their
 * class in a lookup, filled first from the spawn templates and then from the ready-made buildings.
 * Dispose undoes all this, after which Initialize can build the pools anew.
 */
namespace Streethaul.Visual;

/// <summary>Holds the pools of all objects with which the city is shown.</summary>
public sealed class VisualizationPools : SceneComponent
{
    /// <summary>
    /// Decides only under which parent a pool's objects are placed; see ParentOf. A class that is
    /// missing here lands among the roadside objects.
    /// </summary>
    static readonly SpawnClass[] landcoverClasses =
        [SpawnClass.BirchTree, SpawnClass.BirchTreeBunch, SpawnClass.PineTree, SpawnClass.PineTreeBunch, SpawnClass.GardenFence];

    /// <summary>
    /// Its templates are read when the pools are created. Replacing it later changes nothing until
    /// Dispose and Initialize have run again.
    /// </summary>
    public VisualizationConfiguration proceduralConfiguration = null!;

    // ---- the parents below which the pools create their objects ----

    public Transform proceduralObjectsParent = null!, roadNamesParent = null!, junctionParent = null!, deformedRoadObjectsParent = null!,
        splineParent = null!, roadsideObjectsParent = null!, landcoverSpawnsParent = null!, buildingDecorationsParent = null!;

    readonly Dictionary<SpawnClass, MyObjectPool> spawnClassToPoolLookup = [];
    bool initialized;

    /// <summary>
    /// This and the pools below are null until Initialize has run. After Dispose they still refer
    /// to the disposed pools, so don't keep using them.
    /// </summary>
    public MyMeshPool MeshPool { get; private set; } = null!;
    public MyProceduralCollisionObjectPool CollisionObjectPool { get; private set; } = null!;
    public MyProceduralBoxCollisionObjectPool BoxCollisionObjectPool { get; private set; } = null!;
    public MyProceduralMeshObjectPool MeshObjectPool { get; private set; } = null!;
    public MyTextMeshPool RoadNamePool { get; private set; } = null!;
    public MySplineObjectPool DeformedRoadPool { get; private set; } = null!;
    public MySplinePool SplineHolderPool { get; private set; } = null!;
    public MyObjectPool MeshJunctionPool_Simple { get; private set; } = null!;
    public MyObjectPool MeshJunctionPool_T { get; private set; } = null!;
    public MyObjectPool MeshJunctionPool_Cross { get; private set; } = null!;
    /// <summary>
    /// Gives out the dictionary itself, not a copy. Whoever holds it sees it become empty on
    /// Dispose and fill up again on Initialize.
    /// </summary>
    public IReadOnlyDictionary<SpawnClass, MyObjectPool> SpawnClassToPoolLookup => spawnClassToPoolLookup;

    /// <summary>Creates all parents as children of this object.</summary>
    public void MakeParents()
    {
        Transform Under(string name) => Object.Scene.Create(name, Object).Transform;
        // The order must match the parameters of SetParents. All of them are transforms, so the
        // compiler wouldn't notice if two were swapped.
        SetParents(Under("ProceduralObjects"), Under("RoadNames"), Under("Junctions"), Under("DeformedRoads"), Under("Splines"),
            Under("RoadsideObjects"), Under("LandcoverSpawns"), Under("BuildingDecorations"));
    }

    /// <summary>
    /// Call it before Initialize. Pools that exist already were given the former parents and aren't
    /// told about new ones.
    /// </summary>
    public void SetParents(
        Transform proceduralObjectsParent,
        Transform roadNamesParent,
        Transform junctionParent,
        Transform deformedRoadObjectsParent,
        Transform splineParent,
        Transform roadsideObjectsParent,
        Transform landcoverSpawnsParent,
        Transform buildingDecorationsParent)
    {
        this.proceduralObjectsParent = proceduralObjectsParent;
        this.roadNamesParent = roadNamesParent;
        this.junctionParent = junctionParent;
        this.deformedRoadObjectsParent = deformedRoadObjectsParent;
        this.splineParent = splineParent;
        this.roadsideObjectsParent = roadsideObjectsParent;
        this.landcoverSpawnsParent = landcoverSpawnsParent;
        this.buildingDecorationsParent = buildingDecorationsParent;
    }

    protected override void Wake() => Initialize();
    protected override void Removed() => Dispose();

    /// <summary>
    /// Does nothing if the pools exist already. A component that wakes before this one calls it, because it needs them at once.
    /// </summary>
    public void Initialize()
    {
        if (initialized)
            return;
        initialized = true;
        var c = proceduralConfiguration;
        MeshPool = new(1000, 5000);
        BoxCollisionObjectPool = new(c.proceduralBoxCollidingObjectTemplate, proceduralObjectsParent, 2000, 5000);
        CollisionObjectPool = new(c.proceduralCollidingObjectTemplate, proceduralObjectsParent, 2000, 5000);
        MeshObjectPool = new(c.proceduralMeshObjectTemplate, proceduralObjectsParent, 2000, 5000);
        RoadNamePool = new(c.proceduralTextMeshObjectTemplate, roadNamesParent, 50, 150);
        DeformedRoadPool = new(c.deformedRoadTemplate, deformedRoadObjectsParent, 300, 500);
        SplineHolderPool = new(c.splineHolderTemplate, splineParent, 300, 500);
        MeshJunctionPool_Simple = new(c.meshJunctionTemplate_Simple, junctionParent, 10, 50);
        MeshJunctionPool_T = new(c.meshJunctionTemplate_T, junctionParent, 10, 50);
        MeshJunctionPool_Cross = new(c.meshJunctionTemplate_X, junctionParent, 10, 50);
        // The keys of spawnTemplates decide which classes get a pool, so a class that has only an
        // entry in spawnLooks gets none. A class with three looks still has a single pool, which
        // receives all three templates.
        foreach (var spawnClass in c.spawnTemplates.Keys)
            spawnClassToPoolLookup[spawnClass] = new(ParentOf(spawnClass), c.LooksOf(spawnClass), 150, 550);
        // Comes after the loop, because it adds only classes that have no pool yet. A class with a
        // spawn template therefore keeps that one, even if a ready-made building has the same
        // class.
        InitializePremadeBuildings(c.premadeBuildingConfiguration);
    }

    /// <summary>
    /// Ready-made buildings replace houses in the tiles of a prepared route. The first model of a class becomes its template.
    /// </summary>
    void InitializePremadeBuildings(PremadeBuildingConfiguration? premadeBuildingConfiguration)
    {
        // Called with null too, so that a configuration without ready-made buildings is also
        // passed on.
        HighlightedRoutine.premadeBuildings_highlight.SetConfiguration(premadeBuildingConfiguration);
        foreach (var footprint in premadeBuildingConfiguration?.AllFootprints ?? [])
            spawnClassToPoolLookup.TryAdd(footprint.spawnClass, new(footprint.template, buildingDecorationsParent, 150, 550));
    }

    /// <summary>
    /// Creates the splines and pieces of street for streets that are all built at once. The pools keep no more than these numbers.
    /// </summary>
    public void InitializeSplineRoadPools(int splineCount, int deformationCount)
    {
        // Needs the pools, so Initialize must have run. At least one object is asked for: counts
        // of 0 and 120 become 1 and 120.
        SplineHolderPool.Fill(Math.Max(splineCount, 1));
        DeformedRoadPool.Fill(Math.Max(deformationCount, 1));
    }

    /// <summary>
    /// Balconies are tested first, then landcover, and the rest counts as roadside: a pine goes
    /// below the landcover parent, a lamp below the roadside one. Ready-made buildings that get
    /// their pool in InitializePremadeBuildings don't pass through here.
    /// </summary>
    Transform ParentOf(SpawnClass spawnClass) =>
        spawnClass == SpawnClass.SimpleBalcony
            ? buildingDecorationsParent : landcoverClasses.Contains(spawnClass) ? landcoverSpawnsParent : roadsideObjectsParent;

    public void Dispose()
    {
        // Makes a second call harmless, for example when Dispose was called by hand and Removed
        // follows. It also covers a component that goes before its pools exist.
        if (!initialized)
            return;
        initialized = false;
        MeshPool.Dispose();
        CollisionObjectPool.Dispose();
        BoxCollisionObjectPool.Dispose();
        MeshObjectPool.Dispose();
        RoadNamePool.Dispose();
        DeformedRoadPool.Dispose();
        SplineHolderPool.Dispose();
        MeshJunctionPool_Simple.Dispose();
        MeshJunctionPool_T.Dispose();
        MeshJunctionPool_Cross.Dispose();
        foreach (var pool in spawnClassToPoolLookup.Values)
            pool.Dispose();
        // Without this, a later Initialize would find the old entries, and TryAdd would keep
        // disposed pools for the ready-made buildings.
        spawnClassToPoolLookup.Clear();
    }
}
