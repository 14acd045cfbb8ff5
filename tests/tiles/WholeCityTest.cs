/*
 * Loads all tiles of a city through the requester, a few at a time and in shuffled order, and then
 * builds a sample of them again one by one. Each finished tile is hashed, added to the street
 * network and marked for removal inside the event handler, which also frees a place for the next
 * request. Afterwards the test compares the hashes, the share of connected streets and the tiles
 * still in memory.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Features;
using Streethaul.Tiles;
using Xunit;

namespace Streethaul.Tests.Tiles;

public class WholeCityTest
{
    const int AtOnce = 4;

    [Theory]
    [InlineData("astana")]
    [InlineData("montevideo")]
    public void All_tiles_of_a_city_are_the_same_in_any_order_are_connected_and_leave_nothing_behind(string city)
    {
        var tiles = CityTile.All.Where(t => t.City == city).ToArray();
        // The fixed seed gives the same shuffled order in each run, so a failure can be repeated.
        new Random(5).Shuffle(tiles);
        var first = SceneOrigin.TileCenter(tiles[0].Column, tiles[0].Row);
        var streets = new CityStreets();
        var contents = new Dictionary<CityTile, int>();
        using var host = MapGame.Start(MapGame.Packed);
        TileData.SetReferencePoint(first, "");
        var asked = 0;
        var onTheirWay = new List<CityTile>();
        var leftBehind = new List<WeakReference>();
        TileDataRequester.TileDataPostProcessed += (ids, _) =>
        {
            var built = TileData.Instance.GetTileData(ids[0])!;
            var tile = onTheirWay.Single(t => $"{t.Column}/{t.Row}" == ids[0]);
            contents[tile] = Contents(built);
            streets.Add(built);
            onTheirWay.Remove(tile);
            // A weak reference lets the test ask later whether the tile is alive without keeping
            // it alive itself.
            leftBehind.Add(new WeakReference(built));
            TileData.Instance.MarkTileDataForRemoval(ids[0]);
        };
        host.StepUntil(() =>
        {
            for (; asked < tiles.Length && onTheirWay.Count < AtOnce; asked++)
            {
                onTheirWay.Add(tiles[asked]);
                TileDataRequester.Instance.RequestTile(tiles[asked].Column, tiles[asked].Row, eTileRoutine.StandardVisualization);
            }
            return contents.Count == tiles.Length;
        });
        Assert.Empty(host.LogLines.Of(LogLevel.Warning));
        // Ten more frames give the removal time to happen before the collection.
        for (var i = 0; i < 10; i++)
            host.Step(0.02f);
        GC.Collect();
        Assert.Equal(0, leftBehind.Count(tile => tile.IsAlive));
        Assert.InRange(streets.ConnectedShare, 0.98f, 1);

        // The sample takes indices 0, 16, 32 and so on from the reversed order, so the tile
        // requested last is rebuilt first.
        foreach (var tile in tiles.Reverse().Where((_, i) => i % 16 == 0))
            Assert.Equal(contents[tile], Contents(tile.Build()));
    }

    /// <summary>A hash of the features that doesn't depend on their order.</summary>
    static int Contents(Tile tile)
    {
        // Addition makes the order of features irrelevant, while points within a feature are
        // hashed in order. HashCode is seeded per process, so these numbers can be compared within
        // one run but not stored.
        var sum = 0;
        foreach (var slot in tile.tileFeaturesBlock.Slots)
            foreach (var feature in tile.GetFeatures<Feature>(slot)!)
            {
                var hash = new HashCode();
                hash.Add(slot);
                foreach (var point in feature.featureWorldPoints)
                    hash.Add(point);
                foreach (var point in (feature as Road)?.roadWaypointPoints ?? [])
                    hash.Add(point);
                foreach (var point in (feature as BuildingPolygon)?.polygonMeshInfo_LOD0!.vertices ?? [])
                    hash.Add(point);
                if (feature is SpawnPositionFeature spawn)
                    hash.Add((spawn.spawnClass, spawn.lookRotation, spawn.scale));
                sum += hash.ToHashCode();
            }
        return sum;
    }
}
