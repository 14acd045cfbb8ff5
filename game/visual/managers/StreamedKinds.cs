/*
 * Assembles the list of feature kinds that the streaming manager works through. Each group method
 * calls Add, which creates a processor with its squared distance and its limit per frame, centres
 * it on the reference point and wraps it in a StreamedKind. Some groups then replace the slot
 * functions or the IsWanted test, which the manager asks again whenever it adds tiles or updates.
 * The pools must be initialized before Build, because the processors take them at creation. The
 * order of the list is also the order in which the manager waits for the kinds during the initial
 * build.
 */
namespace Streethaul.Visual;

/// <summary>Creates the visualizers for everything that the streamed city shows, in the order in which they are updated.</summary>
sealed class StreamedKinds(FeatureProximityVisualizationManager manager)
{
    /// <summary>
    /// The distance and limit functions read from this object each time they are called. Changed
    /// values in it therefore reach the processors when ReadLimits runs.
    /// </summary>
    readonly TileConfiguration c = manager.tileConfiguration;
    readonly VisualizationPools pools = manager.pools;
    /// <summary>
    /// Build returns this very list, not a copy, so a second call to Build would add each kind
    /// again.
    /// </summary>
    readonly List<StreamedKind> all = [];

    /// <summary>
    /// Null until AddSpawns has run within Build.
    /// </summary>
    public RoadSideProximityVisualization RoadSide { get; private set; } = null!;

    public List<StreamedKind> Build()
    {
        AddBuildings();
        AddRibbonRoads();
        AddSplineRoads();
        AddAreas();
        AddWithinBounds();
        AddSpawns();
        AddMinimap();
        return all;
    }

    /// <summary>
    /// Adds a kind. It reads the feature slot that <see cref="ConsumedSlots"/> names for its visualizer, unless the caller then sets
    /// another <see cref="StreamedKind.Slot"/>.
    /// </summary>
    StreamedKind Add<T>(Func<float> distance, Func<int> perFrame, Func<float, int, MemoryVisualizingProximityProcessor<T>> make)
        where T : Feature, IProximityActor, ILODActor
    {
        // Processors get squared distances: 200 metres become 40000. The distance function itself
        // must return plain metres, because ReadLimits squares its result again.
        var processor = make(Square(distance()), perFrame());
        processor.SetCenterTransform(manager.visualizerTransform);
        // The slot is looked up by the processor's run-time type, not by T, because several
        // visualizers share a feature type, as those of farmland and forest do. The lookup runs
        // when a tile is added, with the routine of that tile.
        var kind = new StreamedKind<T>(processor)
        {
            Distance = distance, PerFrame = perFrame, Slot = routine =>
            manager.ConsumedSlot(processor.GetType(), routine)
        };
        all.Add(kind);
        return kind;
    }

    static float Square(float distance) => distance * distance;

    Transform Parent(string name) => manager.ParentFor(name);

    /// <summary>
    /// Kinds that name the same parent share one scene object, because ParentFor creates it only if
    /// no child has that name yet.
    /// </summary>
    MeshDisplay Display(string parent, string name) =>
        new(pools.MeshPool, pools.MeshObjectPool, Parent(parent), manager.proceduralConfiguration, name);

    /// <summary>
    /// The outer distance d arrives already squared from Add. The LOD0 distance is read straight
    /// from the configuration, so it has to be squared here to be of the same measure.
    /// </summary>
    void AddBuildings() => Add(
        () => c.BuildingDistance,
        () => c.BuildingsPerFrame,
        (d, n) => new BuildingProximityVisualization(
            d,
            Square(c.BuildingLOD0Distance),
            n,
            pools.MeshPool,
            pools.CollisionObjectPool,
            Parent("Buildings"),
            manager.proceduralConfiguration));

    void AddRibbonRoads()
    {
        StreamedKind[] kinds =
        [
            Add(() => c.RoadDistance, () => c.RoadsPerFrame, (d, n) => new RoadProximityVisualization(d, n, Display("Roads", "Road"))),
            Add(
                () => c.RoadDistance,
                () => c.RoadsPerFrame,
                (d, n) => new MotorwayProximityVisualization(d, n, Display("Roads", "motorway"))),
            Add(
                () => c.JunctionDistance,
                () => c.JunctionsPerFrame,
                (d, n) => new JunctionProximityVisualization(d, n, Display("Junctions", "Junction"))),
        ];
        // The flag is read on every test, so switching it takes effect without a new Build.
        // Unwanted kinds aren't updated and get no new tiles, but removed tiles still reach them.
        foreach (var kind in kinds)
            kind.IsWanted = () => !manager.noRoadVisualization;
    }

    void AddSplineRoads()
    {
        // Junction meshes belong to the same flag as the bent streets, just as flat junctions go
        // with the ribbons, so that streets and junctions switch together.
        StreamedKind[] kinds =
        [
            Add(() => c.JunctionDistance, () => c.JunctionsPerFrame, (d, n) => new JunctionMeshProximityVisualization(
                d, n, pools.MeshJunctionPool_T, pools.MeshJunctionPool_Cross, Parent("Junctions"))),
            Add(() => c.RoadDistance, () => c.RoadsPerFrame, (d, n) => new SplineRoadProximityVisualization(
                d, n, Display("Roads", "Road"), pools.DeformedRoadPool, pools.SplineHolderPool)),
        ];
        foreach (var kind in kinds)
            kind.IsWanted = () => !manager.noSplineRoadVisualization;
    }

    void AddAreas()
    {
        // Street names have no flag of their own and are shown with either form of street.
        Add(() => c.RoadNameDistance, () => c.RoadNamesPerFrame, (d, n) => new RoadNamesProximityVisualization(d, n, pools.RoadNamePool));
        // The four landcover kinds share a distance, but the limit applies to each of them alone:
        // with a limit of 10, up to 40 landcover features may be checked in one frame.
        Add(
            () => c.LandcoverDistance,
            () => c.LandcoversPerFrame,
            (d, n) => new FarmlandProximityVisualization(d, n, Display("Landcover", "Farmland")));
        Add(
            () => c.LandcoverDistance,
            () => c.LandcoversPerFrame,
            (d, n) => new ForestProximityVisualization(d, n, Display("Landcover", "Forest")));
        Add(
            () => c.LandcoverDistance,
            () => c.LandcoversPerFrame,
            (d, n) => new GrassProximityVisualization(d, n, Display("Landcover", "Grass")));
        Add(
            () => c.LandcoverDistance,
            () => c.LandcoversPerFrame,
            (d, n) => new GardenProximityVisualization(d, n, Display("Landcover", "Garden")));
        Add(() => c.LakeDistance, () => c.LakesPerFrame, (d, n) => new LakeProximityVisualization(d, n, Display("Water", "Lake")));
        Add(() => c.RiverDistance, () => c.RiversPerFrame, (d, n) => new RiverProximityVisualization(d, n, Display("Water", "River")));
    }

    /// <summary>Only tiles of a prepared route have these features.</summary>
    void AddWithinBounds()
    {
        const string inside = " (Within Bounds)";
        Func<float> distance = () => c.LandcoverDistance;
        Func<int> perFrame = () => c.LandcoversPerFrame;
        StreamedKind[] kinds =
        [
            Add(
                () => c.BuildingDistance,
                () => c.BuildingsPerFrame,
                (d, n) => new BuildingWithinBoundsProximityVisualization(
                    d,
                    Square(c.BuildingLOD0Distance),
                    n,
                    pools.MeshPool,
                    pools.CollisionObjectPool,
                    Parent("Buildings"),
                    manager.proceduralConfiguration)),
            Add(
                distance,
                perFrame,
                (d, n) => new FarmlandWithinBoundsProximityVisualization(d, n, Display("Landcover", "Farmland" + inside))),
            Add(distance, perFrame, (d, n) => new ForestWithinBoundsProximityVisualization(d, n, Display("Landcover", "Forest" + inside))),
            Add(distance, perFrame, (d, n) => new GrassWithinBoundsProximityVisualization(d, n, Display("Landcover", "Grass" + inside))),
            Add(distance, perFrame, (d, n) => new GardenWithinBoundsProximityVisualization(d, n, Display("Landcover", "Garden" + inside))),
            Add(
                () => c.LakeDistance,
                () => c.LakesPerFrame,
                (d, n) => new LakeWithinBoundsProximityVisualization(d, n, Display("Water", "Lake" + inside))),
            Add(
                () => c.RiverDistance,
                () => c.RiversPerFrame,
                (d, n) => new RiverWithinBoundsProximityVisualization(d, n, Display("Water", "River" + inside))),
        ];
        foreach (var kind in kinds)
        {
            // The old function is kept in a variable of this iteration. If the new function read
            // kind.Slot instead, it would call itself without end.
            var slotByRoutine = kind.Slot;
            // With HighlightedFeaturesVisualization the usual slot is read. Any other routine
            // gives null, which Add takes as nothing to add, so the kind stays without features
            // from that tile.
            kind.Slot = routine => routine == eTileRoutine.HighlightedFeaturesVisualization ? slotByRoutine(routine) : null;
        }
        // The walls are added after the loop and so escape its restriction to one routine.
        var walls = Add(
            () => c.RouteBoundaryDistance,
            () => c.RouteBoundariesPerFrame,
            (d, n) => new RouteBoundaryLineProximityVisualization(
                d,
                n,
                pools.MeshPool,
                pools.BoxCollisionObjectPool,
                Parent("RouteBoundaries"),
                manager.proceduralConfiguration,
                "RouteBoundary"));
        // Replaces the lookup by type: the walls come from the same slot whatever the routine is.
        walls.Slot = static _ => RouteBoundaryLine.Slot;
    }

    void AddSpawns()
    {
        var lookup = pools.SpawnClassToPoolLookup;
        // Add calls the make function once and at once, so RoadSide is set as soon as Add returns.
        // The default Slot stays in place, so this kind reads features both when the tile is ready
        // and after its smaller objects have been placed.
        var roadSide = Add(() => c.RoadSideObjectsDistance, () => c.RoadSideObjectsPerFrame,
            (d, n) => RoadSide = new RoadSideProximityVisualization(d, n, lookup, Parent("RoadsideObjects")));
        roadSide.PostSlot = routine => manager.ConsumedSlotPost(typeof(RoadSideProximityVisualization), routine);

        var decorations = Add(() => c.BuildingDecorationsDistance, () => c.BuildingDecorationsPerFrame,
            (d, n) => new BuildingDecorationsProximityVisualization(d, n, lookup, Parent("BuildingDecorations")));
        // Nothing is read when the tile becomes ready. Decorations come only through PostSlot,
        // when PostVisualize is called for the tile.
        decorations.Slot = static _ => null;
        decorations.PostSlot = routine => manager.ConsumedSlotPost(typeof(BuildingDecorationsProximityVisualization), routine);

        // A second processor of the same class as the decorations, but with the distance, limit
        // and parent of buildings. A lookup by type couldn't tell the two apart, so its slot is
        // set explicitly below.
        var premadeBuildings = Add(() => c.BuildingDistance, () => c.BuildingsPerFrame,
            (d, n) => new BuildingDecorationsProximityVisualization(d, n, lookup, Parent("Buildings")));
        premadeBuildings.Slot = static _ => PolygonalSpawnPositionFeature.PremadeBuildingSlot;

        // Shares the distance of the roadside objects but has its own limit per frame, and keeps
        // the default slot.
        Add(() => c.RoadSideObjectsDistance, () => c.LandcoverSpawnsPerFrame,
            (d, n) => new LandcoverSpawnsProximityVisualization(d, n, lookup, Parent("LandcoverSpawns")));
    }

    /// <summary>
    /// The minimap comes last, so in each frame it is updated after the city itself, and the
    /// initial build waits for it last.
    /// </summary>
    void AddMinimap()
    {
        // Building clusters use the distance and limit of the real buildings, whereas water and
        // roads on the minimap have settings of their own.
        Add(() => c.BuildingDistance, () => c.BuildingsPerFrame,
            (d, n) => new MinimapBuildingsProximityVisualization(d, n, Display("Minimap", "MinimapBuildingCluster")));
        Add(() => c.minimapWaterDistance, () => c.minimapWatersPerFrame,
            (d, n) => new MinimapWaterProximityVisualization(d, n, Display("Minimap", "MinimapWater")));
        Add(() => c.minimapRoadDistance, () => c.minimapRoadsPerFrame,
            (d, n) => new MinimapRoadProximityVisualization(d, n, Display("Minimap", "MinimapRoad")));
    }
}
