using System.Numerics;
using Streethaul.Content;
using Streethaul.Engine;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>From inside a house, the player would see no wall, and only a roof in the sky.</summary>
public sealed class CameraFlightTest : IDisposable
{
    readonly Host host = new() { Random = new SeededRandom(3), IsRepeatable = true };

    Transform Eye => Camera.Main!.Transform;
    BoxCollider[] Houses => [.. host.FindAll<BoxCollider>().Where(box => box.Object.Name == TownHouses.Name)];

    public void Dispose() => host.Dispose();

    [Theory]
    [InlineData(1.7f, 0)] // along the pavement
    [InlineData(7.5f, 0)] // at the height of the roofs
    [InlineData(14, -0.6f)] // down onto a roof
    public void The_player_slides_along_walls_and_roofs_and_through_none(float height, float slope)
    {
        host.Load("town", scene =>
        {
            TownScene.AddCamera(scene);
            TownScene.Build(scene);
        });
        var houses = Houses;
        host.Input.Post(InputEvent.KeyDown(Key.W));
        foreach (var house in houses.Take(20))
            foreach (var aside in (ReadOnlySpan<float>)[-1, 0.3f, 1])
            {
                // Each flight begins before another part of the front, and some before the gap beside it.
                var start = house.Transform.ToWorld(new(-aside * house.Size.X / 2, 0, house.Size.Z / 2 + 4)) with { Y = height };
                if (houses.Any(other => IsInside(other, start)))
                    continue;
                Eye.Place(start, Rotations.Look(Vector3.Transform(new(aside, slope, -1), house.Transform.Rotation)));
                for (var i = 0; i < 60; i++)
                {
                    host.Step(0.02f);
                    Assert.DoesNotContain(houses, other => IsInside(other, Eye.Position));
                }
                Assert.True(Vector3.Distance(start, Eye.Position) > 5, $"stuck at {Eye.Position}");
            }
    }

    [Theory]
    [InlineData("town")]
    [InlineData("cars-scene")] // one of its sights is lower than the roofs
    public void A_tour_that_begins_in_a_street_leads_over_the_houses(string town)
    {
        host.Load(town, Scenes.All[town]);
        host.Step(0.02f);
        foreach (var house in Houses.Take(12))
        {
            Eye.Position = house.Transform.ToWorld(new(0, 1.7f, house.Size.Z / 2 + 4));
            FlyTo(Key.Right);
        }
    }

    /// <summary>On its way down to the first sight, the camera used to sink into a house before it.</summary>
    [Fact]
    public void A_tour_leads_over_the_houses_before_a_low_sight()
    {
        host.Load("cars-scene", Scenes.All["cars-scene"]);
        host.Step(0.02f);
        for (var i = 0; i < 6; i++)
            FlyTo(Key.Left);
    }

    void FlyTo(Key sight)
    {
        var houses = Houses;
        host.Hit(sight);
        for (var i = 0; i < 80; i++)
        {
            host.Step(0.02f);
            Assert.DoesNotContain(houses, other => IsInside(other, Eye.Position));
        }
    }

    /// <summary>The houses on both sides used to push it to and fro.</summary>
    [Fact]
    public void The_camera_does_not_shake_in_a_corner_between_two_houses()
    {
        host.Load("town", scene =>
        {
            TownScene.AddCamera(scene);
            TownScene.Build(scene);
        });
        host.Input.Post(InputEvent.KeyDown(Key.W));
        foreach (var (corner, heading) in (ReadOnlySpan<(Vector3, float)>)[(new(732, 1.7f, 504.3f), 160), (new(545.5f, 1.7f, 508.8f), 240)])
        {
            Eye.Place(corner, Rotations.Yaw(heading));
            var last = Vector3.Zero;
            for (var i = 0; i < 50; i++)
            {
                var place = Eye.Position;
                host.Step(i % 7 == 0 ? 0.035f : 0.016f);
                var move = Eye.Position - place;
                Assert.True(Vector3.Dot(move, last) >= 0, $"back by {move} at {place}");
                last = move;
            }
        }
    }

    static bool IsInside(BoxCollider house, Vector3 place) =>
        house.Object.Get<MeshRenderer>()!.Mesh!.Bounds.Contains(house.Transform.ToLocal(place));
}
