namespace Streethaul.Visual;

/// <summary>
/// Which slot each visualizer reads in the tiles of a routine. The key is the
/// class: that is why some visualizers add nothing to their base.
/// </summary>
public static class ConsumedSlots
{
    extension(TileRoutineOperations)
    {
        /// <summary>None for a routine whose tiles are not shown: the standard table holds for it.</summary>
        public static IReadOnlyDictionary<Type, FeatureSlot>? GetRoutineConsumedSlots(eTileRoutine routine) =>
            routine switch
            {
                eTileRoutine.StandardVisualization => Standard,
                eTileRoutine.HighlightedFeaturesVisualization => Highlighted,
                _ => null,
            };

        /// <summary>For the visualizers that follow post-processing.</summary>
        public static IReadOnlyDictionary<Type, FeatureSlot>? GetRoutinePostConsumedSlots(eTileRoutine routine) =>
            routine is eTileRoutine.StandardVisualization or eTileRoutine.HighlightedFeaturesVisualization ? AfterPostProcessing : null;
    }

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

        // For those who look at such a tile with the streamed city's eyes.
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

    static readonly IReadOnlyDictionary<Type, FeatureSlot> AfterPostProcessing = new Dictionary<Type, FeatureSlot>
    {
        [typeof(RoadSideProximityVisualization)] = PolygonalSpawnPositionFeature.ResolvedRoadSideSlot,
        [typeof(BuildingDecorationsProximityVisualization)] = PolygonalSpawnPositionFeature.ResolvedBuildingDecorationSlot,
    };
}
