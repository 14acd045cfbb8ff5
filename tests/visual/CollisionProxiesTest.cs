/*
 * Checks that a small pool of collider objects follows the player to the nearest roadside objects
 * and is switched off when none is near. The expected places are computed straight from the
 * spawned transforms and compared with those the manager has chosen.
 */
using System.Numerics;
using Streethaul.Driving;
using Streethaul.Engine;
using Streethaul.Visual;
using Xunit;

namespace Streethaul.Tests.Visual;

#pragma warning disable CS0612 // the tested class is obsolete, but some scenes still use it

[Collection(BuiltCity.Shared.Name)]
public class CollisionProxiesTest(BuiltCity city)
{
    [Fact]
    public void Colliders_are_placed_at_the_nearest_objects_beside_the_street()
    {
        var scene = city.Host.ActiveScene!;
        var standing = city.Manager.RoadSideVisualizer.GetSpawnedTransforms();
        var player = scene.Create("Player").Transform;
        player.Position = standing[0].Position + new Vector3(0.1f, 0, 0);
        // Only objects with the pool's tag count, and Take(3) matches poolSize.
        var nearest = standing.Where(t => t.Object.Tag == standing[0].Object.Tag && Vector3.Distance(t.Position, player.Position) < 30)
            .OrderBy(t => Vector3.Distance(t.Position, player.Position)).Take(3).Select(t => t.Position).ToArray();
        var pool = new ProxyPool { tag = standing[0].Object.Tag, proxyTemplate = new Template("Proxy", static _ => { }), poolSize = 3 };
        var manager = scene.Create("Proxies").Add<CollisionProxyManager>(m =>
        {
            m.player = player;
            m.featureProximityManager = city.Manager;
            m.pools = [pool];
        });
        for (var i = 0; i < 15; i++)
            city.Host.Step(1 / 30f);
        // Sorting both sides by X leaves open which proxy stands at which object.
        Assert.Equal(nearest.OrderBy(p => p.X), pool.proxies.Where(p => p.Object.IsActive).Select(p => p.Position).OrderBy(p => p.X));
        // At a height of 500 no roadside object is near, so every proxy must become inactive.
        player.Position = new(0, 500, 0);
        for (var i = 0; i < 15; i++)
            city.Host.Step(1 / 30f);
        Assert.DoesNotContain(pool.proxies, p => p.Object.IsActive);
        // The city is shared, so the manager and the player must not stay in its scene.
        manager.Object.DestroyNow();
        player.Object.DestroyNow();
    }
}
