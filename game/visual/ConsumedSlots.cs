/*
 * Holds fixed tables from visualizer class to feature slot, and picks one by the routine that
 * built a tile. VisualizationManager asks for a table through the two lookup methods and then
 * indexes it with the visualizer's type, so a class without an entry there throws
 * KeyNotFoundException. When the manager overrides the routine, its default routine chooses the
 * table instead: a highlighted tile can then be read through the standard slots. Several
 * visualizers may read the same slot, but each class has just one slot per table.
 */
namespace Streethaul.Visual;

/// <summary>
/// Lists which feature slot each visualizer reads in the tiles of a routine. Visualizers are looked up
/// by their class, so some classes exist only to have an entry of their own.
/// </summary>
public static class ConsumedSlots
{
    /// <summary>
    /// These are static extension members, so callers write them as if they belonged to
    /// TileRoutineOperations. A new routine that needs slots of its own must be added to both
    /// methods. Otherwise they return null for it, and the manager falls back to the standard
    /// tables.
    /// </summary>
    extension(TileRoutineOperations)
    {
        /// <summary>
        /// The slots by visualizer. Null for routines whose tiles aren't meant to be shown. <see cref="VisualizationManager"/> then uses
        /// the table of <see cref="eTileRoutine.StandardVisualization"/>.
        /// </summary>
        public static IReadOnlyDictionary<Type, FeatureSlot>? GetRoutineConsumedSlots(eTileRoutine routine) =>
            routine switch
            {
                eTileRoutine.StandardVisualization => Standard,
                eTileRoutine.HighlightedFeaturesVisualization => Highlighted,
                _ => null,
            };

        /// <summary>The slots that are read after a tile's post-processing.</summary>
        public static IReadOnlyDictionary<Type, FeatureSlot>? GetRoutinePostConsumedSlots(eTileRoutine routine) =>
            routine is eTileRoutine.StandardVisualization or eTileRoutine.HighlightedFeaturesVisualization ? AfterPostProcessing : null;
    }

    /// <summary>
    /// This table must stay above Highlighted, which copies it. Static fields are initialized in
    /// the order of the text, so in the reverse order the copy would receive null and the class
    /// would fail to initialize. An entry added here also applies to highlighted tiles, unless
    /// Highlighted sets the same key.
    /// </summary>
    static readonly IReadOnlyDictionary<Type, FeatureSlot> Standard = new Dictionary<Type, FeatureSlot>
    {
        [typeof(BuildingProximityVisualization)] = BuildingPolygon.Slot,
        [typeof(MinimapBuildingsProximityVisualization)] = MeshCluster.BuildingSlot,
        [typeof(RoadProximityVisualization)] = Road.Slot,
        [typeof(SplineRoadProximityVisualization)] = Road.Slot,
        [typeof(MotorwayProximityVisualization)] = Motorway.Slot,
        [typeof(JunctionProximityVisualization)] = EasyJunction.Slot,
        [typeof(JunctionMeshProximityVisualization)] = EasyJunction.Slot,
        [typeof(RoadNamesProximityVisualization)] = RoadName.Slot,
        [typeof(MinimapRoadProximityVisualization)] = SimpleBakedRoadLine.Slot,
        [typeof(GrassProximityVisualization)] = GrassPolygon.Slot,
        [typeof(ForestProximityVisualization)] = ForestPolygon.Slot,
        [typeof(FarmlandProximityVisualization)] = FarmlandPolygon.Slot,
        [typeof(GardenProximityVisualization)] = GardenPolygon.Slot,
        [typeof(MinimapWaterProximityVisualization)] = MeshCluster.WaterSlot,
        [typeof(LakeProximityVisualization)] = LakePolygon.Slot,
        [typeof(RiverProximityVisualization)] = RiverPolygon.Slot,
        [typeof(RoadSideProximityVisualization)] = SpawnPositionFeature.RoadSideSlot,
        [typeof(LandcoverSpawnsProximityVisualization)] = SpawnPositionFeature.LandcoverSlot,
    };

    /// <summary>
    /// Starts as a copy of Standard and then assigns by index, which replaces an existing entry
    /// where Add would throw. Seven classes are redirected in this way:
    /// GrassProximityVisualization, for example, reads GrassPolygon.Slot in standard tiles but
    /// GrassPolygon.HighlightSlot here. Classes not named again, such as
    /// MotorwayProximityVisualization, keep their standard slot. The WithinBounds classes have keys
    /// of their own because one key can't hold two slots: forests are read from HighlightSlot by
    /// one class and from WithinBoundsSlot by another.
    /// </summary>
    static readonly IReadOnlyDictionary<Type, FeatureSlot> Highlighted = new Dictionary<Type, FeatureSlot>(Standard)
    {
        [typeof(FullMapBuildingVisualization)] = BuildingPolygon.WithinBoundsSlot,
        [typeof(FullMapGroundVisualization)] = GroundPolygon.Slot,
        [typeof(FullMapSplineRoadVisualization)] = Road.Slot,
        [typeof(FullMapLakeVisualization)] = LakePolygon.HighlightSlot,
        [typeof(FullMapRiverVisualization)] = RiverPolygon.HighlightSlot,
        [typeof(FullMapFarmlandVisualization)] = FarmlandPolygon.HighlightSlot,
        [typeof(FullMapGrassVisualization)] = GrassPolygon.HighlightSlot,
        [typeof(FullMapForestVisualization)] = ForestPolygon.HighlightSlot,
        [typeof(FullMapGardenVisualization)] = GardenPolygon.HighlightSlot,
        [typeof(FullMapRoadSideVisualization)] = SpawnPositionFeature.RoadSideSlot,
        [typeof(FullMapLandcoverSpawnsVisualization)] = SpawnPositionFeature.LandcoverSlot,
        [typeof(FullMapRoadNamesVisualization)] = RoadName.Slot,
        [typeof(FullMapJunctionMeshVisualization)] = EasyJunction.Slot,
        [typeof(FullMapBuildingDecorationsVisualization)] = PolygonalSpawnPositionFeature.ResolvedBuildingDecorationSlot,
        [typeof(FullMapMinimapRoadsVisualization)] = MeshCluster.RoadSlot,
        [typeof(FullMapMinimapBuidingsVisualization)] = MeshCluster.BuildingSlot,
        [typeof(FullMapMinimapLandcoverVisualization)] = MeshCluster.LandcoverSlot,
        [typeof(FullMapMinimapWaterVisualization)] = MeshCluster.WaterSlot,

        // The streamed city uses these visualizers if it has to show tiles of a prepared route.
        [typeof(BuildingProximityVisualization)] = BuildingPolygon.HighlightUnreplacedSlot,
        [typeof(GrassProximityVisualization)] = GrassPolygon.HighlightSlot,
        [typeof(ForestProximityVisualization)] = ForestPolygon.HighlightSlot,
        [typeof(FarmlandProximityVisualization)] = FarmlandPolygon.HighlightSlot,
        [typeof(GardenProximityVisualization)] = GardenPolygon.HighlightSlot,
        [typeof(LakeProximityVisualization)] = LakePolygon.HighlightSlot,
        [typeof(RiverProximityVisualization)] = RiverPolygon.HighlightSlot,
        [typeof(BuildingWithinBoundsProximityVisualization)] = BuildingPolygon.WithinBoundsSlot,
        [typeof(GrassWithinBoundsProximityVisualization)] = GrassPolygon.WithinBoundsSlot,
        [typeof(ForestWithinBoundsProximityVisualization)] = ForestPolygon.WithinBoundsSlot,
        [typeof(FarmlandWithinBoundsProximityVisualization)] = FarmlandPolygon.WithinBoundsSlot,
        [typeof(GardenWithinBoundsProximityVisualization)] = GardenPolygon.WithinBoundsSlot,
        [typeof(LakeWithinBoundsProximityVisualization)] = LakePolygon.WithinBoundsSlot,
        [typeof(RiverWithinBoundsProximityVisualization)] = RiverPolygon.WithinBoundsSlot,
    };

    /// <summary>
    /// Both visualization routines share this table. RoadSideProximityVisualization is in the
    /// earlier tables too, but changes from SpawnPositionFeature.RoadSideSlot to the resolved slot
    /// once the tile has been post-processed. BuildingDecorationsProximityVisualization has an
    /// entry only here, so it must be looked up with ConsumedSlotPost, as ConsumedSlot would throw.
    /// </summary>
    static readonly IReadOnlyDictionary<Type, FeatureSlot> AfterPostProcessing = new Dictionary<Type, FeatureSlot>
    {
        [typeof(RoadSideProximityVisualization)] = PolygonalSpawnPositionFeature.ResolvedRoadSideSlot,
        [typeof(BuildingDecorationsProximityVisualization)] = PolygonalSpawnPositionFeature.ResolvedBuildingDecorationSlot,
    };
}
