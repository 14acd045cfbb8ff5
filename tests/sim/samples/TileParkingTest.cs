/*
 * Swaps a straight street of the tile editor sample for a tile with parking places and watches the
 * traffic there for four minutes. Once per simulated second each car is passed to a ParkingWatch,
 * measured against the line of its place if it is parked, and counted as moving or not. The limits
 * at the end check that cars leave their places, that the others keep driving, and that parked
 * cars stand straight in line.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Samples.Demos;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using Xunit;

namespace Streethaul.Tests.Sim;

public class TileParkingTest
{
    [Fact]
    public void Cars_park_beside_a_street_and_leave_again_while_others_drive_past()
    {
        using var host = new Host { Random = new Random(3), IsRepeatable = true };
        VisibleWorld.Of(host).WindowSize = new(1280, 720);
        host.Load("tiles", Content.Samples.SampleScenes.All["tile-editor"]);
        // Two seconds for the sample to place its own tiles, because only a placed one can be
        // replaced.
        for (var frame = 0; frame < 100; frame++)
            host.Step(0.02f);
        var street =
            host.FindAll<RuntimeRoadTile>().First(tile => tile.TemplateType == TemplateType.Straight && tile.runtimeSegment.Placed);
        // The old street has to leave the network before the parking tile is placed in the same
        // position.
        street.RemoveSegment();
        street.Object.SetActive(false);
        var parking = host.ActiveScene!.Create(RoadTiles.Parking).Get<RuntimeSegment>()!;
        parking.Transform.Place(street.Transform.Position, street.Transform.Rotation);
        parking.PlaceSegment();

        var entities = DefaultWorldHolder.Of(host).Entities;
        var cars = entities.Query().All<TrafficTag, SpeedComponent>();
        var watch = new ParkingWatch(entities);
        float moving = 0, all = 0, farthestFromLine = 0;
        for (var second = 0; second < 240; second++)
        {
            // 50 frames of 0.02 s make one second.
            for (var frame = 0; frame < 50; frame++)
                host.Step(0.02f);
            foreach (var car in cars.ToArray())
            {
                watch.Update(car);
                if (PlaceOf(car) is { } place)
                    farthestFromLine = MathF.Max(farthestFromLine, DistanceFromLine(entities.Read<LocalTransform>(car).Position, place));
                // Slower cars count as standing, whether they are parked or waiting in traffic.
                if (entities.Read<SpeedComponent>(car).Value > 1)
                    moving++;
                all++;
            }
        }
        Assert.InRange(watch.DroveAway, 3, 20);
        // A share of all samples, not of cars: at most 30 percent may be of standing cars, so
        // parking must not block the street.
        Assert.InRange(moving / all, 0.7f, 1);
        Assert.InRange(farthestFromLine, 0.01f, 0.6f); // otherwise it would stand partly on the place beside its own

        // Gives a place only for a car that is linked to one, idles at its node and whose place
        // still exists. Cars on their way in or out give null and are not measured.
        LocalToWorld? PlaceOf(Entity car) =>
            entities.TryRead(car, out TrafficNodeLinkedComponent linked)
            && entities.Read<TrafficStateComponent>(car).HasIdleState(TrafficIdleState.IdleNode)
            && entities.TryRead(linked.LinkedPlace, out LocalToWorld place)
                ? place
                : null;
    }

    /// <summary>
    /// The cross product with a forward vector of length 1 leaves just the distance to the line
    /// through the place. A car 0.3 m to the side and 2 m too far forward gives 0.3.
    /// </summary>
    static float DistanceFromLine(Vector3 position, LocalToWorld place) =>
        Vector3.Cross(position - place.Position, place.Forward).Length();
}
