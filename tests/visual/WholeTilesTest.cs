/*
 * Checks how tiles turn into objects in a small made-up town, and how those objects go away again.
 * Each test adds tiles with features, asks a manager to visualize them, runs the town for a while
 * and counts what is shown. The first two tests use TileVisualizationManager, and the others use
 * FullMapVisualizationManager, which handles a whole route. Building goes on while the town runs,
 * so counts taken before and after town.Run differ.
 */
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Features;
using Streethaul.Tiles;
using Streethaul.Visual;
using Xunit;
using static Streethaul.Tests.Visual.SmallTown;

namespace Streethaul.Tests.Visual;

public class WholeTilesTest : IDisposable
{
    /// <summary>
    /// xUnit creates a new instance of the class for each test, so each one starts with its own
    /// town and disposes it at the end.
    /// </summary>
    readonly SmallTown town = new();

    public void Dispose() => town.Dispose();

    /// <summary>
    /// With blocksMinimap, a built tile is expected to have no MinimapObjects child.
    /// </summary>
    TileVisualizationManager Manager(bool blocksMinimap = false)
    {
        var manager = town.Pools.Object.Add<TileVisualizationManager>(m =>
        {
            m.pools = town.Pools;
            m.configuration = CityRecords.Look;
            m.tileConfiguration = CityRecords.Tiles;
            m.visualizerTransform = town.Truck;
            m.blockMinimapVisualization = blocksMinimap;
        });
        town.Run(1);
        return manager;
    }

    FullMapVisualizationManager RouteManager() => town.Pools.Object.Add<FullMapVisualizationManager>(m =>
    {
        m.pools = town.Pools;
        m.proceduralConfiguration = CityRecords.Look;
        m.player = town.Truck;
    });

    /// <summary>A tile with a lake, and with more houses than are built in one frame.</summary>
    static string Village(int column)
    {
        var tile = AddTile(column);
        // Tiles lie 2446 apart, so the features of column 1 start at x = 2446.
        var x = column * 2446;
        // The 51 houses start 12 apart. The last one starts at x + 600 and ends at x + 610, which
        // puts the middle of the whole row at x + 305.
        tile.AddFinalFeatures(BuildingPolygon.Slot, [.. Enumerable.Range(0, 51).Select(i => House(x + i * 12, 0))]);
        tile.AddFinalFeatures(LakePolygon.Slot, [new LakePolygon(Area(Square(x, 100, 50)), 0, SoftBorder.Default)]);
        return tile.TileID;
    }

    [Fact]
    public void Tiles_are_built_one_after_another_in_their_places_and_removed_with_the_map()
    {
        var manager = Manager();
        var first = Village(0);
        var second = Village(1);
        var calls = 0;
        // The second tile is asked for twice, but must still be built only once: in the end there
        // are 102 houses, not 153.
        foreach (var id in (string[])[first, second, second])
            manager.Visualize([id], eTileRoutine.StandardVisualization, () => calls++);
        // Without any run, 50 of the first tile's 51 houses stand, so it doesn't count as
        // visualized yet. One callback has come already, although no tile is complete.
        Assert.Equal((1, 50, false), (calls, town.Shown("Building").Count, TileData.Instance.HasTileVisualization(first)));
        town.Run(5);
        Assert.Equal((51, true), (town.Shown("Building").Count, TileData.Instance.HasTileVisualization(first)));
        town.Run(150);
        Assert.Equal(102, town.Shown("Building").Count);

        // From here on, only the second tile may be left. Assert.Single fails if anything of the
        // first remains, and the expected middles are offset by 2446.
        TileData.Instance.RemoveTileData(first);
        foreach (var (name, x, z) in ((string, float, float)[])
        [
            ("Lake", 25, 125), ("MinimapWater", 25, 125), ("MinimapBuildings", 305, 5), ("Ground", 0, 0)
        ])
        {
            var middle = BoundsOf(Assert.Single(town.Shown(name))).Center;
            Assert.Equal((2446 + x, z), (MathF.Round(middle.X), MathF.Round(middle.Z)));
        }
        Assert.Null(town.Host.Find(first));
        Assert.Equal(51, town.Host.Find(second + "/Buildings")!.Transform.Children.Count);
    }

    [Fact]
    public void A_tile_that_is_removed_while_it_is_built_leaves_nothing_and_can_be_added_again()
    {
        var manager = Manager(blocksMinimap: true);
        var id = Village(0);
        manager.Visualize([id], eTileRoutine.StandardVisualization, null);
        // The town hasn't run since the request, so the tile is removed in the middle of its
        // building.
        TileData.Instance.RemoveTileData(id);
        town.Run(5);
        Assert.Empty(town.Host.FindAll<MeshRenderer>());

        // The count is taken after the removal. If it is the same after the second build, that
        // build got by with the meshes of the first.
        var meshes = town.Pools.MeshPool.CountAll;
        manager.Visualize([Village(0)], eTileRoutine.StandardVisualization, null);
        town.Run(5);
        Assert.Equal((51, meshes), (town.Shown("Building").Count, town.Pools.MeshPool.CountAll));
        Assert.Null(town.Host.Find(id + "/MinimapObjects"));
    }

    [Fact]
    public void A_prepared_route_is_removed_as_a_whole_and_its_other_tiles_are_rebuilt_by_the_next_build()
    {
        var manager = RouteManager();
        string[] tiles = [Quarter(0), Quarter(1), Quarter(2)];
        // Three tiles with two houses and one ground each make 6 and 3. The callback comes once
        // for the whole request, not once per tile.
        Assert.Equal((6, 3, 1), Build(tiles));

        // Only the first tile is named, yet nothing of the route may stay visible.
        manager.ClearTileVisualization([tiles[0]]);
        town.Run(5);
        Assert.DoesNotContain(town.Host.FindAll<MeshRenderer>(), shown => shown.IsVisible);
        // Only the second tile is asked for, but the third comes back with it: two tiles make 4
        // houses and 2 grounds.
        Assert.Equal((4, 2, 1), Build(tiles[1]));

        static string Quarter(int column)
        {
            var tile = AddTile(column);
            tile.AddFinalFeatures(BuildingPolygon.WithinBoundsSlot, [House(0, 0), House(20, 0)]);
            tile.AddFinalFeatures(GroundPolygon.Slot, [new GroundPolygon(0, default, Square(0, 0, 100), [])]);
            return tile.TileID;
        }

        (int Houses, int Grounds, int Calls) Build(params string[] ids)
        {
            var calls = 0;
            manager.Visualize(ids, eTileRoutine.HighlightedFeaturesVisualization, () => calls++);
            town.Run(5);
            // Houses are counted by their colliders. Those without a mesh are left out.
            var houses = town.Host.FindAll<MeshCollider>().Count(walls => walls is { Mesh: not null, Object.Name: "Building" });
            return (houses, town.Shown("Ground").Count, calls);
        }
    }

    [Fact]
    public void The_streets_of_a_prepared_route_take_their_pieces_from_filled_pools()
    {
        var manager = RouteManager();
        var tile = AddTile(0);
        tile.AddFinalFeatures(Road.Slot, [Street(0, 60), Street(40, 100)]);
        string[] tiles = [tile.TileID];
        // This has to come before Visualize, because it fills the pools whose sizes are compared
        // below.
        Assert.Equal(2, manager.InitializeSplineRoadVisualizer(tiles, eTileRoutine.HighlightedFeaturesVisualization)[tile.TileID].Count);
        var filled = (town.Pools.SplineHolderPool.CountAll, town.Pools.DeformedRoadPool.CountAll);
        manager.Visualize(tiles, eTileRoutine.HighlightedFeaturesVisualization, null);
        town.Run(5);
        Assert.Equal(2, town.Shown("Road").Count);
        Assert.Equal(2, filled.Item1);
        Assert.Equal(filled, (town.Pools.SplineHolderPool.CountAll, town.Pools.DeformedRoadPool.CountAll));
    }

    /// <summary>
    /// More streets are bent at once than the pools hold. The pieces of the first tile's streets are used again for the second.
    /// </summary>
    [Fact]
    public void A_prepared_route_shows_all_its_streets_in_each_of_its_tiles()
    {
        var manager = RouteManager();
        foreach (var column in (int[])[0, 1])
        {
            var tile = AddTile(column);
            // Streets 0 to 24 are 20 long and streets 25 to 44 are 100 long, so each tile has 20
            // long ones.
            tile.AddFinalFeatures(Road.Slot, [.. Enumerable.Range(0, 45).Select(i => Street(column * 2446 + i * 20, i < 25 ? 20 : 100))]);
            manager.Visualize([tile.TileID], eTileRoutine.HighlightedFeaturesVisualization, null);
            town.Run(5);
        }
        Assert.Empty(town.Host.LogLines.Errors);
        // Two tiles with 20 long streets each make 40. A long street that is missing or bent too
        // short lowers the count.
        Assert.Equal(40, town.Shown("Road").Count(street => BoundsOf(street).Size.Z >= 100));
    }

    static Road Street(float x, float length)
    {
        var line = new Line([new(x, 0, 0), new(x, 0, length)], null, default);
        line.CalculateSpline();
        return new Road(line, 7);
    }
}
