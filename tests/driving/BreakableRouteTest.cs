using System.Numerics;
using Streethaul.Content;
using Streethaul.Driving;
using Streethaul.Engine;
using Streethaul.Features;
using Streethaul.Shell;
using Streethaul.Tests.Shell;
using Streethaul.Tiles;
using Xunit;

namespace Streethaul.Tests;

/// <summary>The first job through a city that comes while one drives.</summary>
public sealed class BreakableRouteTest : IDisposable
{
    const float BesideRoute = 20, Kmh = 3.6f;
    const int Rounds = 5;

    readonly string folder = Directory.CreateTempSubdirectory("streethaul-props").FullName;
    readonly StartedGame game;

    public BreakableRouteTest()
    {
        game = new StartedGame(folder);
        game.BeginTestMission();
    }

    public void Dispose()
    {
        game.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void What_stands_along_the_jobs_route_gives_way_to_the_truck_and_the_rest_holds()
    {
        var truck = game.Host.FindAll<PalloweCarController>().Single();
        var route = Game.Instance.Player.playerCacheData.CurrentRouteWorld;
        game.Until(() => Armed().Length >= 5);
        var armed = Armed();
        Assert.InRange(armed.Length, 5, 200);
        Assert.All(armed, prop => Assert.InRange(DistanceTo(route, prop.Feature!.position), 0, BesideRoute));

        foreach (var name in (string[])["Lamp", "Hydrant"])
        {
            var prop = FindAlong(route, truck, name);
            StartedGame.ClearStreets();
            var from = prop.Transform.Position;
            var heading = Vector3.Transform(Vector3.UnitX, prop.Transform.Rotation).OnGround().Normalized();
            truck.vehicleRB!.Place(from.OnGround() - heading * (TruckShape.Front + 1), Rotations.Look(heading));
            truck.vehicleRB.Velocity = heading * 45 / Kmh;
            game.Wait(0.3f); // the next tree, which holds, is 8 m away
            Assert.True(prop.IsBroken, $"The {name} holds.");
            Assert.InRange(truck.currentSpeed, 25, 50);
        }
    }

    BreakableProp[] Armed() => [.. game.Host.FindAll<BreakableProp>().Where(prop => prop.IsArmed)];

    /// <summary>Goes along the way until one is ready: tiles come at their own pace, however fast the game runs here.</summary>
    BreakableProp FindAlong(Vector3[] route, PalloweCarController truck, string name)
    {
        foreach (var place in Enumerable.Repeat(route, Rounds).SelectMany(places => places))
        {
            if (Armed().FirstOrDefault(prop => prop.Object.Name.Contains(name) && !prop.IsBroken) is { } found)
                return found;
            truck.vehicleRB!.Place(place, truck.Transform.Rotation);
            game.Wait(2);
        }
        var others = string.Join(", ", Armed().Select(prop => prop.Object.Name).Distinct());
        throw new InvalidOperationException($"There is no {name} along the way, only {others}.");
    }

    static float DistanceTo(Vector3[] route, Vector3 place) => Enumerable.Range(1, route.Length - 1)
        .Min(i => MathF.Sqrt(TileRouteSegmentRoadSideProps.FlatDistanceToSegmentSqr(place, route[i - 1], route[i])));
}
