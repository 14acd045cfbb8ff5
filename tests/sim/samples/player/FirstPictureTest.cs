/*
 * Checks the first moments after a scene opens, when objects are still being created and placed.
 * Each test loads a scene straight from its fill method, steps the host picture by picture and
 * looks at the camera, the cover over the town or the bodies of the cars. Nothing is skipped
 * before the first check, since a late start would hide the very pictures being tested.
 */
using System.Numerics;
using Streethaul.Content;
using Streethaul.Content.Samples;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Traffic;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>The first pictures after a scene has opened.</summary>
public sealed class FirstPictureTest : IDisposable
{
    readonly Host host = new() { Random = new Random(3), IsRepeatable = true };

    public void Dispose() => host.Dispose();

    /// <summary>The player's objects come from a pool at the world's origin, and the camera used to stay there for a second.</summary>
    [Theory]
    [InlineData("on-foot")]
    [InlineData("yard")]
    [InlineData("chase")]
    [InlineData("own-controller")]
    [InlineData("steer")]
    public void The_camera_starts_with_the_player(string name)
    {
        host.Load(name, scene => GameplayScene.Fill(scene, name));
        List<Vector3> places = [];
        for (var i = 0; i < 30; i++)
        {
            host.Step(1 / 30f);
            places.Add(VisibleWorld.Of(host).MainCamera!.Transform.Position);
        }
        // The 30 pictures span one second and are measured against the last, when the camera has
        // had time to settle. A camera that began far away and then jumped to the player would
        // fail on its early places.
        Assert.All(places, place => Assert.InRange(Vector3.Distance(place, places[^1]), 0, 3));
    }

    [Theory]
    [InlineData("yard")]
    [InlineData("town")]
    public void A_town_is_covered_until_its_cars_are_there(string name)
    {
        host.Load(name, name == "town" ? TownScene.Fill : scene => GameplayScene.Fill(scene, name));
        var cars = host.EntityWorld!.Entities.Query().All<TrafficTag>();
        var covered = 0;
        while (host.FindAll<StartCover>().Any())
        {
            host.Step(1 / 30f);
            covered++;
        }
        // At least one picture must be covered, and the cover must be gone within 90 pictures,
        // which is 3 seconds. The cars are counted after that, when the town is in view.
        Assert.InRange(covered, 1, 90);
        Assert.True(cars.Count > 20);
    }

    /// <summary>New cars used to show only their wheels at first.</summary>
    [Fact]
    public void Cars_are_drawn_with_their_bodies_from_the_start()
    {
        host.Load("crossroads", CrossroadsScene.Fill);
        var entities = host.EntityWorld!.Entities;
        var cars = entities.Query().All<TrafficTag, LocalTransform, SceneObjectRef>();
        var seen = 0;
        for (var i = 0; i < 15; i++)
        {
            host.Step(1 / 30f);
            foreach (var car in cars.ToArray())
            {
                seen++;
                var hull = entities.Read<SceneObjectRef>(car).GetValue();
                Assert.NotNull(hull);
                Assert.InRange(Vector3.Distance(hull.Transform.Position, entities.Read<LocalTransform>(car).Position), 0, 2);
            }
        }
        // Without this the test would pass with no cars at all, as the checks above run once for
        // each car found.
        Assert.NotEqual(0, seen);
    }
}
