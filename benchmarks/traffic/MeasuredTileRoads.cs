using Streethaul.Content;
using Streethaul.Driving;
using Streethaul.Engine;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Roads.Runtime;
using Streethaul.Tiles;

namespace Streethaul.Bench;

/// <summary>The roads of real tiles, built as in the game, but with turning places where a street ends.</summary>
static class MeasuredTileRoads
{
    static readonly Dictionary<string, TrafficStreets> read = [];

    /// <summary>
    /// Adds the roads of a tile, and of <paramref name="around"/> more tiles on each side of it. Returns the paths between junctions that
    /// are open to cars.
    /// </summary>
    public static List<int> Add(TrafficWorld traffic, int column, int row, int around = 0)
    {
        var segments = StreetRoads.Build(StreetsOf(column, row, around), DeadEndType.UTurn);
        var openEnds = new OpenRoadEnds();
        var batch = new RoadBatch(segments);
        new RoadPreparation(openEnds).Prepare(batch);
        new RuntimeRoads(traffic.Entities, traffic.Graph, traffic.NodesOfPaths, pathHashMap: null, openEnds).Add(batch);
        return
        [
            .. from segment in segments
               where segment.StraightRoad
               from path in segment.AllPaths
               where segment.Nodes.Find(node => segment.HasLocalPathIndex(node, path.LocalPathIndex)) is { Weight: > 0 }
               where traffic.Graph.GetPathData(path.GlobalPathIndex).PathRoadType == PathRoadType.StraightRoad
               select path.GlobalPathIndex,
        ];
    }

    static TrafficStreets StreetsOf(int column, int row, int around)
    {
        var key = $"{column}/{row}/{around}";
        if (read.TryGetValue(key, out var streets))
            return streets;
        using var host = new Host();
        TileData.SetReferencePoint(SceneOrigin.TileCenter(column, row), "");
        TileAtOnce[] buildings =
        [
            .. from x in Enumerable.Range(column - around, 2 * around + 1)
               from y in Enumerable.Range(row - around, 2 * around + 1)
               let tile = CityTile.At(x, y)
               select new TileAtOnce(x, y, tile.Packed, CityRecords.Tiles),
        ];
        read[key] = streets = StreetsOfTile.Together([.. buildings.Select(building => building.Build())]);
        foreach (var building in buildings)
            building.Dispose();
        return streets;
    }
}
