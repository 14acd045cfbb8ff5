/*
 * Links visualizer types to the feature slot they read from a tile. There is one table for
 * standard use and one for the state after post-processing. A type can occur in both with
 * different slots, so whoever looks up a slot has to pick the table that fits the tile's state.
 */
using Streethaul.Visual;

namespace Streethaul.Tiles;

/// <summary>Which slot each visualizer reads.</summary>
static class ConsumedSlots
{
    /// <summary>
    /// The keys are exact types, so a derived visualizer needs its own entry. Several visualizers
    /// may share a slot, as the two for junctions do. The minimap's buildings and water come from
    /// MeshCluster slots, so they depend on a routine with steps that produce those clusters.
    /// </summary>
    public static readonly IReadOnlyDictionary<Type, FeatureSlot> Standard = new Dictionary<Type, FeatureSlot>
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
    /// Roadside objects switch here from RoadSideSlot to the resolved slot. Building decorations
    /// have an entry only in this table, because their slot belongs to the resolved spawn
    /// positions.
    /// </summary>
    public static readonly IReadOnlyDictionary<Type, FeatureSlot> AfterPostProcessing = new Dictionary<Type, FeatureSlot>
    {
        [typeof(RoadSideProximityVisualization)] = PolygonalSpawnPositionFeature.ResolvedRoadSideSlot,
        [typeof(BuildingDecorationsProximityVisualization)] = PolygonalSpawnPositionFeature.ResolvedBuildingDecorationSlot,
    };
}
