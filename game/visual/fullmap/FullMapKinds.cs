/*
 * Ties each visualizer of a prepared route to the tile slots that feed it. Build runs the methods
 * below, which wrap visualizers around the manager's pools, parents and configuration and append a
 * FullMapKind for each. Later, a kind's Add takes a tile with its routine, resolves the slots and
 * passes them to the visualizer. Slots are either fixed when the kind is created or looked up
 * through the manager for the routine at hand.
 */
namespace Streethaul.Visual;

/// <summary>One kind of feature on a prepared route: the visualizer that shows it, and the slots of a tile that it reads.</summary>
sealed record FullMapKind(IFullMapVisualization Visualizer, Func<eTileRoutine, FeatureSlot[]> SlotsOf)
{
    /// <summary>
    /// Resolves the slots anew on each call, because some depend on the routine.
    /// </summary>
    public void Add(Tile tile, eTileRoutine routine)
    {
        // A kind with two slots calls its visualizer twice for the same tile, so the second call
        // must add to the first and not replace it.
        foreach (var slot in SlotsOf(routine))
            Visualizer.Add(tile, slot);
    }
}

/// <summary>Creates the visualizers for everything on a prepared route, in the order in which it is built.</summary>
sealed class FullMapKinds(FullMapVisualizationManager manager)
{
    /// <summary>Milliseconds of work in a frame.</summary>
    const int FrameLimit = 33;

    /// <summary>
    /// Read when this object is created, so the manager must have its pools by then. Its player and
    /// configuration are read only during Build.
    /// </summary>
    readonly VisualizationPools pools = manager.pools;
    readonly List<FullMapKind> all = [];

    /// <summary>
    /// Call this once per instance: it appends to the field and returns that same list, so a second
    /// call would leave each kind in it twice.
    /// </summary>
    public List<FullMapKind> Build()
    {
        AddBuildings();
        AddGround();
        AddStreets();
        AddWater();
        AddLandcover();
        AddBoundary();
        AddSpawns();
        AddMinimap();
        return all;
    }

    /// <summary>
    /// Ignores the routine, so the same slots are read for every tile.
    /// </summary>
    void Add(IFullMapVisualization visualizer, params FeatureSlot[] slots) => all.Add(new(visualizer, _ => slots));

    /// <summary>Adds a visualizer. It reads the slot that the routine names for it, and also the given slots.</summary>
    void AddConsumer(IFullMapVisualization visualizer, params FeatureSlot[] others) =>
        all.Add(new(visualizer, routine => [manager.SlotOf(visualizer.GetType(), routine), .. others]));

    Transform Parent(string name) => manager.ParentFor(name);

    MeshDisplay Display(string parent, string name) =>
        new(pools.MeshPool, pools.MeshObjectPool, Parent(parent), manager.proceduralConfiguration, name);

    /// <summary>
    /// One name serves for the parent and for the shown objects. Display takes two, because lakes
    /// and rivers, for example, share the parent "Water".
    /// </summary>
    SolidDisplay Solid(string name) => new(pools.MeshPool, pools.CollisionObjectPool, Parent(name), manager.proceduralConfiguration, name);

    void AddBuildings()
    {
        // One instance serves all three wrappers below, which differ in their first argument and
        // their slots.
        var buildings = new BuildingProximityVisualization(
            0, 0, 0,
            pools.MeshPool,
            pools.CollisionObjectPool,
            Parent("Buildings"),
            manager.proceduralConfiguration);
        AddConsumer(new FullMapBuildingVisualization(0, FrameLimit, buildings));
        // This and the next one name their slots directly. SlotOf goes by the wrapper's type,
        // which is the same for all three, so it couldn't tell them apart.
        Add(new FullMapBuildingVisualization(1, FrameLimit, buildings), BuildingPolygon.OutOfBoundsSlot);
        Add(new FullMapBuildingVisualization(0, FrameLimit, buildings), BuildingPolygon.HighlightUnreplacedSlot);
    }

    void AddGround()
    {
        AddConsumer(new FullMapGroundVisualization(FrameLimit, Solid("Ground")));
        // Bridges come from two fixed slots, with no lookup by routine.
        Add(new FullMapBridgeVisualization(FrameLimit, Solid("Bridge")), BridgePolygon.HighlightSlot, BridgePolygon.WithinBoundsSlot);
    }

    void AddStreets()
    {
        AddConsumer(new FullMapSplineRoadVisualization(
            FrameLimit,
            new(0, 0, Display("Roads", "Road"), pools.DeformedRoadPool, pools.SplineHolderPool)));
        AddConsumer(new FullMapJunctionMeshVisualization(
            FrameLimit,
            new(0, 0, pools.MeshJunctionPool_T, pools.MeshJunctionPool_Cross, Parent("Junctions"))));
        // Takes the manager's player as it is now; one assigned after Build wouldn't reach this
        // visualizer.
        AddConsumer(new FullMapRoadNamesVisualization(FrameLimit, pools.RoadNamePool, manager.player));
    }

    void AddWater()
    {
        // Lakes and rivers each read two slots: the one that the routine names, and the fixed one
        // within bounds.
        AddConsumer(new FullMapLakeVisualization(FrameLimit, new(0, 0, Display("Water", "Lake"))), LakePolygon.WithinBoundsSlot);
        AddConsumer(new FullMapRiverVisualization(FrameLimit, new(0, 0, Display("Water", "River"))), RiverPolygon.WithinBoundsSlot);
    }

    void AddLandcover()
    {
        var farmland = new FarmlandProximityVisualization(0, 0, Display("Landcover", "Farmland"), 0);
        // Each kind of landcover follows this pattern: one inner visualizer with two wrappers. The
        // wrapper created with false reads the two fixed slots, the one created with true the slot
        // that the routine names. A change to the pattern has to be made four times.
        Add(
            new FullMapFarmlandVisualization(false, FrameLimit, farmland),
            FarmlandPolygon.WithinBoundsSlot,
            FarmlandPolygon.OutOfBoundsSlot);
        AddConsumer(new FullMapFarmlandVisualization(true, FrameLimit, farmland));
        var grass = new GrassProximityVisualization(0, 0, Display("Landcover", "Grass"), 0);
        Add(new FullMapGrassVisualization(false, FrameLimit, grass), GrassPolygon.WithinBoundsSlot, GrassPolygon.OutOfBoundsSlot);
        AddConsumer(new FullMapGrassVisualization(true, FrameLimit, grass));
        var forest = new ForestProximityVisualization(0, 0, Display("Landcover", "Forest"), 0);
        Add(new FullMapForestVisualization(false, FrameLimit, forest), ForestPolygon.WithinBoundsSlot, ForestPolygon.OutOfBoundsSlot);
        AddConsumer(new FullMapForestVisualization(true, FrameLimit, forest));
        var garden = new GardenProximityVisualization(0, 0, Display("Landcover", "Garden"), 0);
        Add(new FullMapGardenVisualization(false, FrameLimit, garden), GardenPolygon.WithinBoundsSlot, GardenPolygon.OutOfBoundsSlot);
        AddConsumer(new FullMapGardenVisualization(true, FrameLimit, garden));
    }

    /// <summary>
    /// Uses the pool of box collision objects, unlike buildings, ground and bridges, which share
    /// CollisionObjectPool.
    /// </summary>
    void AddBoundary() => Add(
        new FullMapRouteBoundaryVisualization(
            FrameLimit,
            new(
                0, 0,
                pools.MeshPool,
                pools.BoxCollisionObjectPool,
                Parent("RouteBoundaries"),
                manager.proceduralConfiguration,
                "RouteBoundary")),
        RouteBoundaryLine.Slot);

    void AddSpawns()
    {
        // Roadside objects, landcover spawns and building decorations all draw from this one
        // lookup.
        var lookup = pools.SpawnClassToPoolLookup;
        var roadSide = new FullMapRoadSideVisualization(FrameLimit, new(0, 0, lookup, Parent("RoadsideObjects")));
        // Built without AddConsumer, which can only append fixed slots. Here the second slot
        // depends on the routine too, and it is found under the type
        // RoadSideProximityVisualization, not under that of the wrapper.
        all.Add(new(
            roadSide,
            routine => [manager.SlotOf(roadSide.GetType(), routine), manager.PostSlotOf(typeof(RoadSideProximityVisualization), routine)]));
        AddConsumer(new FullMapLandcoverSpawnsVisualization(FrameLimit, new(0, 0, lookup, Parent("LandcoverSpawns"))));
        AddConsumer(
            new FullMapBuildingDecorationsVisualization(
                FrameLimit,
                new(0, 0, lookup, Parent("BuildingDecorations")),
                manager.proceduralConfiguration),
            PolygonalSpawnPositionFeature.PremadeBuildingSlot);
    }

    /// <summary>
    /// All four ask for the parent "Minimap", so only the second name tells their objects apart.
    /// </summary>
    void AddMinimap()
    {
        AddConsumer(new FullMapMinimapRoadsVisualization(FrameLimit, new(Display("Minimap", "MinimapRoadCluster"))));
        AddConsumer(new FullMapMinimapBuidingsVisualization(FrameLimit, new(0, 0, Display("Minimap", "MinimapBuildingCluster"))));
        AddConsumer(new FullMapMinimapLandcoverVisualization(FrameLimit, new(Display("Minimap", "MinimapLandcoverCluster"))));
        AddConsumer(new FullMapMinimapWaterVisualization(FrameLimit, new(0, 0, Display("Minimap", "MinimapWaterCluster"))));
    }
}
