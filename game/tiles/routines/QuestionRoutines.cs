/*
 * Defines three small routines that map only the features needed to judge a tile. Counting stops
 * after the mappings; the other two add checks that each concern one eTileQuality. A check stands
 * in a later group than the step that fills its slot: for points of interest, ground is made in
 * group 0 and checked in group 1, while streets are split in group 1 and checked in group 2.
 */
namespace Streethaul.Tiles;

/// <summary>Routines for tiles that aren't shown: they only find out what a tile is suitable for.</summary>
static class QuestionRoutines
{
    /// <summary>
    /// Must stay above the routines, because static fields are initialized in textual order and
    /// they would otherwise receive null. They share this one dictionary, so nothing may be added
    /// to it.
    /// </summary>
    static readonly Dictionary<int, IProcessing[]> none = [];

    public static readonly TileRoutine Counting = new(eTileRoutine.CountingFeatures,
        [new BuildingsWithHolesMapping(BuildingPolygon.Slot), new LineMapping(Line.RawSlot)], none, none);

    /// <summary>
    /// The check can stand in group 0 because it reads slots that the mappings fill directly.
    /// </summary>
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

    /// <summary>Checks that the tile has a street on which a mission can start, and ground under the truck's start position.</summary>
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

    /// <summary>
    /// Wraps the single condition in an array, and passes the slots before the quality, the reverse
    /// of this method's own order.
    /// </summary>
    static TileConditionCheckProcessing Check(eTileQuality quality, FeatureSlot[] slots, FeatureCondition condition) =>
        new(new TileHasQualifiedFeature(slots, [condition], quality));
}
