namespace Streethaul.Tiles;

/// <summary>The tiles around the player.</summary>
static class StandardRoutine
{
    public static readonly TileRoutine Routine = new(eTileRoutine.StandardVisualization,
        [
            new LineMapping(Line.RawSlot), new RoadNameMapping(Line.RawRoadNameSlot),
        ],
        new Dictionary<int, IProcessing[]>
        {
            [0] = [new TileNeighborSnapshotProcessing(Line.RawSlot)],
            [1] = [new TileSplitLines(Line.RawSlot, Line.FinalizedSlot)],
            [2] = [new TileNeighborSnapshotProcessing(Line.FinalizedSlot)],
            [3] = [new TileJunctions(Line.FinalizedSlot)],
            [4] = [new TileRoadCreation()],
            [5] = [new TileMinimapRoads(), new TileRoadNames()],
        },
        new Dictionary<int, IProcessing[]>());
}
