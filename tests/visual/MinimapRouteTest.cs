/*
 * Checks the route line on the minimap and the state in which its pooled object goes back. Show
 * sets the route points before it starts Create, and expects exactly one visible route, so a new
 * route must replace the one before.
 */
using System.Numerics;
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Visual;
using Xunit;

namespace Streethaul.Tests.Visual;

public class MinimapRouteTest : IDisposable
{
    readonly SmallTown town = new();
    readonly MinimapRouteVisualization route;

    public MinimapRouteTest() => route = new(false, town.Pools.MeshPool, town.Pools.MeshObjectPool);
    public void Dispose() => town.Dispose();

    MeshRenderer Show(float metres)
    {
        route.SetRouteData([Vector3.Zero, new(0, 0, metres)]);
        town.Host.StartRoutine(route.Create(null, "Route", town.Truck, CityRecords.Look, []));
        return town.Shown("route").Single();
    }

    [Fact]
    public void The_route_lies_above_the_roofs_and_its_driven_part_fades_over_fifty_metres()
    {
        route.BuildRouteMinimapMesh(1.7f);
        // The softness is 50 m as a share of the length, at most 1: 50 / 200 = 0.25 and 50 / 1000
        // = 0.05, while 11 m is capped at 1.
        foreach (var (metres, softness) in ((float, float)[])[(11, 1), (200, 0.25f), (1000, 0.05f)])
        {
            var shown = Show(metres);
            var bounds = SmallTown.BoundsOf(shown);
            var values = shown.Properties!;
            Assert.Equal((15f, 15f, metres), (bounds.Center.Y, bounds.Size.X, bounds.Size.Z));
            Assert.Equal(
                (1, metres, softness),
                (values.GetFloat("_fade"), values.GetFloat("_UVLength"), values.GetFloat("_fade_softness")));
        }
    }

    [Fact]
    public void A_street_drawn_with_an_object_of_the_minimap_is_on_the_ground_and_gets_shadows()
    {
        var shown = Show(100);
        // The second Clear has nothing left to return and must do no harm.
        route.Clear();
        route.Clear();
        // The pool hands out the same renderer again, so anything the route had set on it would
        // show on its next user.
        Assert.Same(shown, town.Pools.MeshObjectPool.Get().meshRenderer);
        Assert.Equal((Layers.Default, true, 0, null), (shown.Object.Layer, shown.ReceivesShadow, shown.SortingOrder, shown.Properties));
    }
}
