/*
 * Defines how a route tile is made: a list of mappings, then two tables of numbered step groups,
 * for processing and for post-processing. The mappings fill the raw slots, and Categorizers sorts
 * their features by position relative to the route. The later groups mostly read the highlight
 * slots, so the costly details arise only beside the route. Steps pass data on through feature
 * slots, and steps of one group can run in parallel, so a step that needs another's result belongs
 * in a later group. Clusters creates the steps that merge flat shapes.
 */
using static Streethaul.Features.PolygonalSpawnPositionFeature;

namespace Streethaul.Tiles;

/// <summary>
/// The routine for the tiles of a mission's route. Features beside the route get all details; the others inside the route's boundary are
/// shown plainly.
/// </summary>
static class HighlightedRoutine
{
    /// <summary>Replaces some buildings by ready-made models. Which models exist is set when the city is created.</summary>
    public static readonly TilePremadeBuildingSpawnPoints premadeBuildings_highlight =
        new(BuildingPolygon.HighlightSlot, BuildingPolygon.HighlightUnreplacedSlot, BuildingPolygon.HighlightReplacedSlot);

    /// <summary>
    /// This field must stay below premadeBuildings_highlight: static fields are initialized in
    /// textual order, and the routine would otherwise hold null in group 3. The group numbers
    /// follow the slots. For streets, group 2 sorts Line.RawSlot into Line.HighlightSlot, group 4
    /// takes the neighbours' snapshot of it, group 5 splits it into Line.FinalizedSlot, and groups
    /// 6 and 7 do the snapshot and the junctions. Snapshots stand in a group of their own before
    /// the steps that use the same slots. In post-processing, group 2 covers the unresolved
    /// roadside slot, group 3 resolves it, and group 5 works on the resolved one.
    /// </summary>
    public static readonly TileRoutine Routine = new(eTileRoutine.HighlightedFeaturesVisualization,
        [
            new LineMapping(Line.RawSlot), new StreetTraceMapping(), new RoadNameMapping(Line.RawRoadNameSlot),
            new BuildingsWithHolesMapping(BuildingPolygon.Slot),
            new GrassLandcoverMapping(GrassPolygon.Slot), new ForestLandcoverMapping(ForestPolygon.Slot),
            new FarmlandLandcoverMapping(FarmlandPolygon.Slot), new GardenLandcoverMapping(GardenPolygon.Slot),
            new LakeMapping(LakePolygon.Slot), new RiverMapping(RiverPolygon.Slot),
            new HousenumberMapping(HousenumberPoint.Slot), new BridgeMapping(BridgePolygon.Slot),
        ],
        new Dictionary<int, IProcessing[]>
        {
            [0] = [new TileAddFeatureHighlightPolygonsProcessing(), new TileCreateBlockades(), new TileCreateVisualizationBounds()],
            [1] =
            [
                new TileNeighborSnapshotProcessing(
                    Line.RawSlot,
                    Line.RawRoadNameSlot,
                    BuildingPolygon.Slot,
                    LakePolygon.Slot,
                    RiverPolygon.Slot,
                    GardenPolygon.Slot,
                    GrassPolygon.Slot,
                    ForestPolygon.Slot,
                    FarmlandPolygon.Slot,
                    HousenumberPoint.Slot,
                    BridgePolygon.Slot,
                    HighlightPolygon.Slot),
            ],
            [2] = Categorizers(),
            [3] =
            [
                new TileGroundMeshing(), new TileWaterBanks(),
                premadeBuildings_highlight,
                // The minimap shows a larger area than the one with detailed streets, so it needs all buildings.
                Clusters<BuildingPolygon>(MeshCluster.BuildingSlot, BuildingPolygon.HighlightSlot, BuildingPolygon.WithinBoundsSlot,
                    BuildingPolygon.OutOfBoundsSlot),
                Clusters<WaterPolygon>(MeshCluster.WaterSlot,
                    LakePolygon.HighlightSlot, RiverPolygon.HighlightSlot, LakePolygon.WithinBoundsSlot, RiverPolygon.WithinBoundsSlot),
                Clusters<LandcoverPolygon>(MeshCluster.LandcoverSlot,
                    GrassPolygon.HighlightSlot, ForestPolygon.HighlightSlot, FarmlandPolygon.HighlightSlot, GardenPolygon.HighlightSlot),
            ],
            [4] = [new TileNeighborSnapshotProcessing(Line.HighlightSlot)],
            [5] = [new TileSplitLines(Line.HighlightSlot, Line.FinalizedSlot)],
            [6] = [new TileNeighborSnapshotProcessing(Line.FinalizedSlot)],
            [7] = [new TileJunctions(Line.FinalizedSlot)],
            [8] = [new TileNeighborSnapshotProcessing(Line.FinalizedSlot, BuildingPolygon.Slot, HousenumberPoint.Slot, GardenPolygon.Slot)],
            [9] = [new TileRoadCreation(), new TileRoadClearance()],
            [10] =
            [
                new TileLandcoverSpawnPoints(GrassPolygon.HighlightSlot, ForestPolygon.HighlightSlot, FarmlandPolygon.HighlightSlot,
                    GardenPolygon.HighlightSlot),
                new TileRoadSpawnPoints(), Clusters<Road>(MeshCluster.RoadSlot, Road.Slot), new TileRoadNames(),
            ],
        },
        new Dictionary<int, IProcessing[]>
        {
            [0] = [new TileNeighborSnapshotPostProcessing(HousenumberPoint.HighlightSlot, BuildingPolygon.HighlightUnreplacedSlot)],
            [1] =
            [
                new TileRoadExtendedSpawnPoints(Road.Slot), new TileYardSpawnPoints(BuildingPolygon.HighlightSlot),
                new TileBuildingEntranceAndBalconySpawnPoints(HousenumberPoint.HighlightSlot, BuildingPolygon.HighlightUnreplacedSlot),
            ],
            [2] =
            [
                new TileNeighborSnapshotPostProcessing(
                    Road.Slot,
                    BuildingPolygon.HighlightSlot,
                    UnresolvedRoadSideSlot,
                    UnresolvedBuildingDecorationSlot,
                    RiverPolygon.HighlightSlot,
                    LakePolygon.HighlightSlot),
            ],
            [3] =
            [
                new TileRoadExtendedSpawnResolution(Road.Slot, BuildingPolygon.HighlightSlot, UnresolvedRoadSideSlot,
                    RiverPolygon.HighlightSlot, LakePolygon.HighlightSlot),
                new TileBalconiesResolution(BuildingPolygon.HighlightSlot),
            ],
            [4] = [new TileBridgeRailings()],
            [5] = [new TileRouteSegmentRoadSideProps(ResolvedRoadSideSlot, 20)],
            [6] = [new TileBorderClearance()],
        });

    /// <summary>
    /// Each entry names the slot it reads, then the slots for features beside the route, inside the
    /// route's boundary and outside it. No two entries share a slot, so all of them fit into one
    /// group. For road names, FilteredRoadNameSlot takes the place of the highlight slot. The slots
    /// read here are the ones that the mappings fill and that the snapshot in group 1 lists, so a
    /// new kind of feature needs an entry in all three places. A slot missing from the later
    /// groups' arguments is simply not used by them: water clusters, for example, leave out the
    /// out-of-bounds slots.
    /// </summary>
    static IProcessing[] Categorizers() =>
    [
        new TileCategorizeFeature<Line>(Line.RawSlot, Line.HighlightSlot, Line.WithinBoundsSlot, Line.OutOfBoundsSlot),
        new TileCategorizeFeature<Line>(
            Line.RawRoadNameSlot,
            Line.FilteredRoadNameSlot,
            Line.WithinBoundsRoadNameSlot,
            Line.OutOfBoundsRoadNameSlot),
        new TileCategorizeFeature<BuildingPolygon>(BuildingPolygon.Slot, BuildingPolygon.HighlightSlot, BuildingPolygon.WithinBoundsSlot,
            BuildingPolygon.OutOfBoundsSlot),
        new TileCategorizeFeature<GrassPolygon>(
            GrassPolygon.Slot,
            GrassPolygon.HighlightSlot,
            GrassPolygon.WithinBoundsSlot,
            GrassPolygon.OutOfBoundsSlot),
        new TileCategorizeFeature<ForestPolygon>(ForestPolygon.Slot, ForestPolygon.HighlightSlot, ForestPolygon.WithinBoundsSlot,
            ForestPolygon.OutOfBoundsSlot),
        new TileCategorizeFeature<FarmlandPolygon>(FarmlandPolygon.Slot, FarmlandPolygon.HighlightSlot, FarmlandPolygon.WithinBoundsSlot,
            FarmlandPolygon.OutOfBoundsSlot),
        new TileCategorizeFeature<GardenPolygon>(GardenPolygon.Slot, GardenPolygon.HighlightSlot, GardenPolygon.WithinBoundsSlot,
            GardenPolygon.OutOfBoundsSlot),
        new TileCategorizeFeature<RiverPolygon>(
            RiverPolygon.Slot,
            RiverPolygon.HighlightSlot,
            RiverPolygon.WithinBoundsSlot,
            RiverPolygon.OutOfBoundsSlot),
        new TileCategorizeFeature<LakePolygon>(
            LakePolygon.Slot,
            LakePolygon.HighlightSlot,
            LakePolygon.WithinBoundsSlot,
            LakePolygon.OutOfBoundsSlot),
        new TileCategorizeFeature<HousenumberPoint>(
            HousenumberPoint.Slot,
            HousenumberPoint.HighlightSlot,
            HousenumberPoint.WithinBoundsSlot,
            HousenumberPoint.OutOfBoundsSlot),
        new TileCategorizeFeature<BridgePolygon>(BridgePolygon.Slot, BridgePolygon.HighlightSlot, BridgePolygon.WithinBoundsSlot,
            BridgePolygon.OutOfBoundsSlot),
    ];

    /// <summary>
    /// The produced slot comes first here because a params array must be last, while the
    /// constructor takes the consumed slots first. Clusters&lt;Road&gt;(MeshCluster.RoadSlot,
    /// Road.Slot) thus becomes new([Road.Slot], MeshCluster.RoadSlot, Color.White, 2). T has to
    /// cover the features of all consumed slots, which is why lakes and rivers are passed as
    /// WaterPolygon. All clusters share the same colour and last argument; a change here affects
    /// buildings, water, landcover and roads alike.
    /// </summary>
    static TileClustersProcessing<T> Clusters<T>(FeatureSlot produced, params FeatureSlot[] consumed) where T : Feature, IFlatMeshInfo =>
        new(consumed, produced, Color.White, 2);
}
