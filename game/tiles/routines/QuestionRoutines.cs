namespace Streethaul.Tiles;

/// <summary>Routines that show nothing: they find out what a tile has to offer.</summary>
static class QuestionRoutines
{
    static readonly Dictionary<int, IProcessing[]> none = [];

    public static readonly TileRoutine Counting = new(eTileRoutine.CountingFeatures,
        [new BuildingsWithHolesMapping(BuildingPolygon.Slot), new LineMapping(Line.RawSlot)], none, none);

    public static readonly TileRoutine Warehouse = new(eTileRoutine.WarehouseCheck,
        [
            new BuildingsWithHolesMapping(BuildingPolygon.Slot),
            new LineMapping(Line.RawSlot),
            new ResidentialLanduseMapping(ResidentialLandusePolygon.Slot)
        ],
        new Dictionary<int, IProcessing[]>
        {
            [0] = [Check(
                eTileQuality.CanHaveWarehouse,
                [BuildingPolygon.Slot, ResidentialLandusePolygon.Slot],
                new AreaGreaterThan<Polygon>(10000))],
        }, none);

    /// <summary>A street to start on, and ground under the truck.</summary>
    public static readonly TileRoutine PointOfInterest = new(eTileRoutine.PointOfInterestEstimation,
        [
            new BuildingsWithHolesMapping(BuildingPolygon.Slot), new LineMapping(Line.RawSlot),
            new LakeMapping(LakePolygon.Slot), new RiverMapping(RiverPolygon.Slot),
        ],
        new Dictionary<int, IProcessing[]>
        {
            [0] = [new TileNeighborSnapshotProcessing(Line.RawSlot), new TileGroundMeshing()],
            [1] =
            [
                new TileSplitLines(Line.RawSlot, Line.FinalizedSlot),
                Check(eTileQuality.HasGroundAtSpawnPoint, [GroundPolygon.Slot], new GroundContainsCoordinate()),
            ],
            [2] = [Check(eTileQuality.CanHaveSpawnPoint, [Line.FinalizedSlot], new DistanceGreaterThan<Line>(100))],
        }, none);

    static TileConditionCheckProcessing Check(eTileQuality quality, FeatureSlot[] slots, FeatureCondition condition) =>
        new(new TileHasQualifiedFeature(slots, [condition], quality));
}
