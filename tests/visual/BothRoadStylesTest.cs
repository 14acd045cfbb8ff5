/*
 * Checks that the two ways of drawing junctions clean up only after themselves, and that the
 * manager honours its switches for streets. A junction records what was built for it in MeshObject
 * or mesh_3d, and both styles work on that same object, so ownership is the delicate point. The
 * visualizations get a centre and a tile's features first, and then react to movement when they
 * are updated.
 */
using System.Numerics;
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Features;
using Streethaul.Tiles;
using Streethaul.Visual;
using Xunit;

namespace Streethaul.Tests.Visual;

public class BothRoadStylesTest
{
    [Theory]
    [InlineData(0, 1)]
    [InlineData(1, 0)]
    public void A_junction_is_removed_by_the_style_that_built_it_whichever_style_is_told_first(int builder, int other)
    {
        using var host = new Host();
        var scene = host.Load("City", static _ => { });
        var truck = scene.Create("Truck").Transform;
        var pools = City.Add(scene, truck).pools;
        // The order of the array gives the indices in the test data: 0 builds from the general
        // mesh pools, 1 takes ready-made pieces from the two junction pools.
        MemoryVisualizingProximityProcessor<EasyJunction>[] styles =
        [
            new JunctionProximityVisualization(
                100, 1,
                new(pools.MeshPool, pools.MeshObjectPool, pools.Transform, CityRecords.Look, "Junction")),
            new JunctionMeshProximityVisualization(100, 1, pools.MeshJunctionPool_T, pools.MeshJunctionPool_Cross, pools.Transform),
        ];
        var junction = SideStreet();
        // The builder is updated first and so claims the junction. The other style then meets one
        // that is already visualized.
        foreach (var style in (int[])[builder, other])
        {
            styles[style].SetCenterTransform(truck);
            styles[style].Add("tile", [junction]);
            styles[style].Update();
        }
        Assert.True(junction.IsVisualized);

        truck.Position = new Vector3(50, 0, 0);
        // The other style learns first that the truck has moved away. It must not mark the
        // junction as gone, or the builder would skip its own cleanup and leave its object behind.
        styles[other].Update();
        styles[builder].Update();
        Assert.Equal((false, null, null), (junction.IsVisualized, junction.MeshObject, junction.mesh_3d));
    }

    [Fact]
    public void A_junction_that_loses_a_road_while_it_is_shown_is_removed_with_its_tile()
    {
        using var town = new SmallTown();
        var pool = town.Pools.MeshJunctionPool_T;
        var shown = new JunctionMeshProximityVisualization(100, 1, pool, town.Pools.MeshJunctionPool_Cross, town.Pools.Transform);
        shown.SetCenterTransform(town.Truck);
        var junction = SideStreet();
        shown.Add("tile", [junction]);
        shown.Update();
        var piece = junction.mesh_3d;
        // With two roads left, the junction no longer has the shape for which its piece was
        // chosen, so the right pool can't be worked out from the road count at removal.
        junction.RemoveRoad(2, skipExtraCalculations: false);
        shown.Remove("tile");
        Assert.Null(junction.mesh_3d);
        // Getting the same piece back proves that it was returned to the pool for three-way
        // junctions.
        Assert.Same(piece, pool.Get());
    }

    /// <summary>A junction of a straight road and a side street.</summary>
    static EasyJunction SideStreet()
    {
        // Roads 0 and 1 leave in opposite directions along X, and road 2 joins at a right angle
        // along Z, which makes three arms.
        const RoadJunctionConnection start = RoadJunctionConnection.Start;
        var junction = new EasyJunction(0, Vector3.Zero, 0, start, Vector3.UnitX, 1, start, -Vector3.UnitX);
        junction.IncludeRoad(2, start, Vector3.UnitZ);
        return junction;
    }

    [Fact]
    public void Streets_and_motorways_are_flat_ribbons_if_splines_are_disabled()
    {
        using var town = new SmallTown();
        var tile = SmallTown.AddTile(0);
        tile.AddFinalFeatures(Road.Slot, [new Road(Straight(0), 7)]);
        tile.AddFinalFeatures(Motorway.Slot, [new Motorway(Straight(40), 14)]);
        var city = town.Pools.Object.Add<FeatureProximityVisualizationManager>(m =>
        {
            m.pools = town.Pools;
            m.tileConfiguration = CityRecords.Tiles;
            m.proceduralConfiguration = CityRecords.Look;
            m.visualizerTransform = town.Scene.Create("Ahead", town.Truck.Object).Transform;
            m.noSplineRoadVisualization = true;
        });
        city.Visualize([tile.TileID], eTileRoutine.StandardVisualization, null);
        town.Run(5);
        foreach (var (name, x, width) in ((string, float, float)[])[("Road", 0, 7), ("motorway", 40, 14)])
        {
            var ribbon = SmallTown.BoundsOf(Assert.Single(town.Shown(name)));
            // The lines run from z = -50 to 50, so each ribbon is 100 long, centred on its own x
            // and exactly as wide as its road.
            Assert.Equal((x, width, 100), (ribbon.Center.X, ribbon.Size.X, ribbon.Size.Z));
        }

        // The setting also applies to tiles that are added later.
        city.noRoadVisualization = true;
        var next = SmallTown.AddTile(1);
        next.AddFinalFeatures(Road.Slot, [new Road(Straight(-40), 7)]);
        city.Visualize([next.TileID], eTileRoutine.StandardVisualization, null);
        town.Run(5);
        // The one remaining "Road" is that of the first tile. The switch keeps the new tile's road
        // from appearing but doesn't remove what is already shown.
        Assert.Single(town.Shown("Road"));

        static Line Straight(float x) => new([new(x, 0, -50), new(x, 0, 0), new(x, 0, 50)], null, default);
    }
}
