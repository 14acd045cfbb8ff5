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

/// <summary>The first job, through a city that is loaded during the drive.</summary>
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
    public void Props_along_the_route_of_a_job_break_and_all_others_hold()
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
            game.Wait(0.3f); // in a longer time the truck would hit the next tree, which doesn't break
            Assert.True(prop.IsBroken, $"The {name} doesn't break.");
            Assert.InRange(truck.currentSpeed, 25, 50);
        }
    }

    BreakableProp[] Armed() => [.. game.Host.FindAll<BreakableProp>().Where(prop => prop.IsArmed)];

    /// <summary>
    /// Moves the truck along the route until an unbroken prop of this name is armed. This takes several rounds while tiles are loaded.
    /// </summary>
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
        throw new InvalidOperationException($"There is no {name} along the route, only {others}.");
    }

    static float DistanceTo(Vector3[] route, Vector3 place) => Enumerable.Range(1, route.Length - 1)
        .Min(i => MathF.Sqrt(TileRouteSegmentRoadSideProps.FlatDistanceToSegmentSqr(place, route[i - 1], route[i])));
}
