/*
 * Checks what the proximity manager shows as the truck moves, the routine changes or a tile goes.
 * The constructor registers one empty tile and creates the manager without roads. Each test then
 * adds final features to the tile, calls Show, and only afterwards moves the truck or changes a
 * setting. Results are read from visible renderers and from colliders that have a mesh.
 */
using System.Numerics;
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Features;
using Streethaul.Tiles;
using Streethaul.Visual;
using Xunit;
using static Streethaul.Tests.Visual.SmallTown;

namespace Streethaul.Tests.Visual;

public class StreamedCityTest : IDisposable
{
    readonly SmallTown town = new();
    readonly FeatureProximityVisualizationManager manager;
    readonly Tile tile;

    public StreamedCityTest()
    {
        tile = AddTile(0);
        manager = town.Pools.Object.Add<FeatureProximityVisualizationManager>(m =>
        {
            m.pools = town.Pools;
            m.tileConfiguration = CityRecords.Tiles;
            m.proceduralConfiguration = CityRecords.Look;
            m.noRoadVisualization = true;
            // The centre is a child of the truck, so moving the truck moves it too.
            m.visualizerTransform = town.Scene.Create("Ahead", town.Truck.Object).Transform;
        });
    }

    public void Dispose() => town.Dispose();

    /// <summary>
    /// Counts houses that can be hit, whether or not they are visible.
    /// </summary>
    int SolidHouses => town.Host.FindAll<MeshCollider>().Count(walls => walls is { Mesh: not null, Object.Name: "Building" });

    void Show(eTileRoutine routine = eTileRoutine.StandardVisualization)
    {
        manager.Visualize([tile.TileID], routine, null);
        // Visualize is followed by a few frames, because features appear over several updates.
        town.Run(5);
    }

    [Fact]
    public void The_first_build_starts_around_the_truck_even_if_the_truck_was_moved_after_it_began()
    {
        // Eight columns and five rows, 12 m apart, fill X 1000 to 1094 and Z 0 to 58, about 1 km
        // from where the truck starts.
        tile.AddFinalFeatures(BuildingPolygon.Slot, [.. Enumerable.Range(0, 40).Select(i => House(1000 + i % 8 * 12, i / 8 * 12))]);
        Show();
        manager.StartRoutine(manager.WaitUntilInitialActorSpawningIsComplete(() => { }));
        // The work has already run for five frames around the old place. The first fill must still
        // end with all 40 houses solid here.
        town.Truck.Position = new(1040, 0, -20);
        for (var frame = 0; frame < 15 && !manager.IsFirstFillOver; frame++)
            town.Run(1);

        Assert.True(manager.IsFirstFillOver);
        Assert.Equal(40, SolidHouses);
    }

    [Fact]
    public void A_house_that_reaches_into_a_lane_is_never_shown()
    {
        var house = House(0, 400);
        var neighbor = House(30, 400);
        house.ExitMarked = true;
        tile.AddFinalFeatures(BuildingPolygon.Slot, [house, neighbor]);
        Show();
        for (var z = 0; z < 400; z += 10)
        {
            town.Truck.Position = new(0, 0, z);
            town.Run(1);
            // The marked house has its centre at X = 5 and its neighbour at 35, so the range
            // admits only the neighbour.
            Assert.All(town.Shown("Building"), shown => Assert.InRange(SmallTown.BoundsOf(shown).Center.X, 20, 50));
        }
        // The check in the loop also passes when nothing is shown, so this one proves that the
        // neighbour did appear.
        Assert.NotEmpty(town.Shown("Building"));
    }

    [Fact]
    public void A_lake_is_shown_from_the_distance_of_its_nearest_shore()
    {
        // Two corners lie at Z = 100 and 21 at 1100 or 1110. The mean of the corners is about 1017
        // m ahead, so a distance measured to it would be ten times that to the near shore.
        Vector3[] ring =
        [
            new(500, 0, 100),
            new(0, 0, 100),
            .. Enumerable.Range(0, 21).Select(i => new Vector3(i * 25, 0, 1100 + i % 2 * 10))
        ];
        tile.AddFinalFeatures(LakePolygon.Slot, [new LakePolygon(Area(ring), 0, SoftBorder.Default with { HasStrip = false })]);
        Show();
        Assert.Single(town.Shown("Lake"));
        Assert.NotEmpty(town.Shown("Shore"));

        // Far from every shore, the water and its border must both go.
        town.Truck.Position = new(0, 0, -5000);
        town.Run(5);
        Assert.DoesNotContain(town.Host.FindAll<MeshRenderer>(), shown => shown.IsVisible);
    }

    [Theory]
    [InlineData(eTileRoutine.StandardVisualization, 0)]
    [InlineData(eTileRoutine.HighlightedFeaturesVisualization, 1)]
    public void Areas_inside_a_prepared_route_are_visible_and_solid_from_a_distance(eTileRoutine routine, int expected)
    {
        // Features in the slots within bounds appear only with the highlighting routine, while the
        // boundary line below appears with both.
        tile.AddFinalFeatures(BuildingPolygon.WithinBoundsSlot, [House(0, 300)]);
        tile.AddFinalFeatures(GrassPolygon.WithinBoundsSlot, [new GrassPolygon(Area(Square(20, 0, 40)), 0, 10, SoftBorder.Default)]);
        tile.AddFinalFeatures(RouteBoundaryLine.Slot, [new RouteBoundaryLine(new(-30, 0, 0), new(-30, 0, 80))]);
        Show(routine);
        Assert.Equal(expected, SolidHouses);
        Assert.Equal(expected, town.Shown("Grass (Within Bounds)").Count);
        Assert.Equal(80, BoundsOf(town.Shown("RouteBoundary").Single()).Size.Z, 0.1f);

        // Removing the tile must hide its objects at once, since no frame is stepped before the
        // check.
        TileData.Instance.RemoveTileData(tile.TileID);
        Assert.DoesNotContain(town.Host.FindAll<MeshRenderer>(), r => r.IsVisible);
    }

    [Fact]
    public void Overlapping_walls_in_one_plane_are_detected()
    {
        // The first two houses only touch at X = 20 and must not be reported. The other two share
        // the planes X = 100 and X = 120 between Z = 10 and 20.
        tile.AddFinalFeatures(BuildingPolygon.Slot, [House(0, 0, 20), House(20, 0, 20), House(100, 0, 20), House(100, 10, 20)]);
        Show();
        var overlaps = Overlaps.Around(manager.Object, Vector3.Zero, 200);
        Assert.All(overlaps, overlap => Assert.InRange(overlap.Place.X, 99, 121));
        // Two walls, 10 m long and 9 high, overlap by 180 square metres, and the range leaves room
        // for inexact measuring.
        Assert.InRange(overlaps.Sum(o => o.SquareMetres), 150, 2 * 10 * 9 + 20);
    }

    [Fact]
    public void A_higher_graphics_level_shows_houses_that_were_too_far_away()
    {
        var levels = new Levels();
        var graphics = GraphicsSettings.Of(town.Host);
        town.Host.SetService<IQualityLevels>(levels);
        // The house starts 20 m beyond the farthest point at which the lowest level shows
        // buildings.
        var edge = TileConfiguration.Reach(FeatureProximityVisualizationManager.ReferenceAhead) + CityRecords.Tiles.BuildingDistance;
        tile.AddFinalFeatures(BuildingPolygon.Slot, [House(0, edge + 20)]);
        Show();
        Assert.Empty(town.Shown("Building"));
        // The argument is evaluated first, so Quality is already 3 when the event reaches its
        // listeners.
        levels.Choose(graphics.Quality = 3);
        town.Run(5);
        Assert.Single(town.Shown("Building"));
    }

    sealed class Levels : IQualityLevels
    {
        public event Action<int>? OnQualityLevelChanged;

        public void Choose(int level) => OnQualityLevelChanged?.Invoke(level);
    }
}
