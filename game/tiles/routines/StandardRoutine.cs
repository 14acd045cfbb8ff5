/*
 * Builds the shared template that turns map data into the features of a visible tile: its mappings
 * come first, then six groups before the tile is announced as ready and six after it. Mappings and
 * steps are tied together by slots, so a slot must be filled in an earlier group than the one that
 * reads it. Raw lines, for example, go through TileSplitLines in group 1, and the snapshot and
 * junction groups after it take the finalized slot. Tiles run clones of this template, which
 * TileRoutineOperations also returns for every kind without a case of its own.
 */
namespace Streethaul.Tiles;

/// <summary>The routine for tiles that are loaded around the truck while it drives.</summary>
static class StandardRoutine
{
    /// <summary>
    /// Steps that depend on each other need different groups, because a group runs in parallel: the
    /// second snapshot takes the finalized lines, so it can't share group 1 with the split. In the
    /// last group, TileForgetFeatures can run beside a snapshot because the two name no common
    /// slot. Keep the keys of the first dictionary gapless from 0: the constructor numbers later
    /// groups by count, so 0 to 5 here become 6 to 11, while keys 0 and 2 would collide at 2 and
    /// throw.
    /// </summary>
    public static readonly TileRoutine Routine = new(eTileRoutine.StandardVisualization,
        [
            new LineMapping(Line.RawSlot), new StreetTraceMapping(), new RoadNameMapping(Line.RawRoadNameSlot),
            new BuildingsWithHolesMapping(BuildingPolygon.Slot),
            new GrassLandcoverMapping(GrassPolygon.Slot), new ForestLandcoverMapping(ForestPolygon.Slot),
            new FarmlandLandcoverMapping(FarmlandPolygon.Slot), new GardenLandcoverMapping(GardenPolygon.Slot),
            new IndustrialLanduseMapping(IndustrialLandusePolygon.Slot), new ResidentialLanduseMapping(ResidentialLandusePolygon.Slot),
            new LakeMapping(LakePolygon.Slot), new RiverMapping(RiverPolygon.Slot),
            new HousenumberMapping(HousenumberPoint.Slot), new BoundaryMapping(Boundary.Slot, addsUnprocessed: false, addsFinalized: false),
        ],
        new Dictionary<int, IProcessing[]>
        {
            [0] =
            [
                new TileClustersProcessing<BuildingPolygon>([BuildingPolygon.Slot], MeshCluster.BuildingSlot, Color.White, 2),
                new TileClustersProcessing<WaterPolygon>([LakePolygon.Slot, RiverPolygon.Slot], MeshCluster.WaterSlot, Color.White, 2),
                new TileNeighborSnapshotProcessing(Line.RawSlot), new TileWaterBanks(),
            ],
            [1] = [new TileSplitLines(Line.RawSlot, Line.FinalizedSlot)],
            [2] = [new TileNeighborSnapshotProcessing(Line.FinalizedSlot, BuildingPolygon.Slot, HousenumberPoint.Slot, GardenPolygon.Slot)],
            [3] = [new TileJunctions(Line.FinalizedSlot)],
            [4] = [new TileRoadCreation(), new TileRoadClearance()],
            [5] = [new TileLandcoverSpawnPoints(), new TileRoadSpawnPoints(), new TileMinimapRoads(), new TileRoadNames()],
        },
        new Dictionary<int, IProcessing[]>
        {
            [0] = [new TileRoadExtendedSpawnPoints(Road.Slot), new TileYardSpawnPoints(BuildingPolygon.Slot),
                new TileBuildingEntranceAndBalconySpawnPoints(HousenumberPoint.Slot, BuildingPolygon.Slot)],
            [1] =
            [
                new TileNeighborSnapshotPostProcessing(
                    Road.Slot,
                    BuildingPolygon.Slot,
                    PolygonalSpawnPositionFeature.UnresolvedRoadSideSlot,
                    PolygonalSpawnPositionFeature.UnresolvedBuildingDecorationSlot,
                    RiverPolygon.Slot,
                    LakePolygon.Slot),
            ],
            [2] =
            [
                new TileRoadExtendedSpawnResolution(Road.Slot, BuildingPolygon.Slot, PolygonalSpawnPositionFeature.UnresolvedRoadSideSlot,
                    RiverPolygon.Slot, LakePolygon.Slot),
                new TileBalconiesResolution(BuildingPolygon.Slot, PolygonalSpawnPositionFeature.UnresolvedBuildingDecorationSlot),
            ],
            [3] = [new TileBridgeRailings()],
            [4] = [new TileBorderClearance()],
            [5] =
            [
                new TileNeighborSnapshotPostProcessing(Road.Slot, BuildingPolygon.Slot, RiverPolygon.Slot, LakePolygon.Slot),
                new TileForgetFeatures(Line.RawRoadNameSlot, Road.WithNameSlot, HousenumberPoint.Slot,
                    PolygonalSpawnPositionFeature.UnresolvedRoadSideSlot, PolygonalSpawnPositionFeature.UnresolvedBuildingDecorationSlot),
            ],
        });
}
