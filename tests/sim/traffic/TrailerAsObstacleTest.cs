/*
 * Checks that cars which find obstacles by casts queue behind a trailer and move off once it is
 * gone. A scene holds the trailer's collider, while a separate traffic world holds the cars and an
 * entity that marks the trailer as a cast target. The two are stepped separately, so the test
 * steps the host after a change to the scene and before it lets the traffic run.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using Xunit;

namespace Streethaul.Tests.Sim;

public class TrailerAsObstacleTest
{
    /// <summary>
    /// Traffic steps that count as one second here.
    /// </summary>
    const int Second = 50;

    /// <summary>The trailer is not in the road graph, so cars only detect it by casts.</summary>
    [Fact]
    public void Cars_stop_behind_the_players_trailer_and_drive_on_when_it_has_left()
    {
        const float trailerLength = 12;
        var host = new Host();
        var scene = host.Load("Street", _ => { });
        using var traffic = new TrafficWorld(new TestTrafficValues
        {
            Common = TestTrafficValues.UsualCommon with { DetectNpcMode = DetectNpcMode.Disabled },
        });
        AddCasts(traffic);
        var street = new TestTown(traffic, block: 200, lit: false).Streets[0];
        traffic.Graph.GetPositionOnRoad(street, 150, out var middle, out var direction, out _);
        var trailer = scene.Create("Trailer");
        trailer.Layer = Layers.Trailer;
        trailer.Transform.Place(middle + Vector3.UnitY * 2, Rotations.Look(direction));
        trailer.Add<BoxCollider>(box => box.Size = new Vector3(2.5f, 3, trailerLength));
        var target = traffic.Entities.Create(ComponentType.Of<TrafficCustomRaycastTargetTag>());
        traffic.Entities.Add(target, new LocalToWorld { Value = Matrix4x4.CreateTranslation(middle) });
        // The first car is the nearest to the trailer, whose centre is at 150 m, so the other two
        // have to stop for the car in front of them.
        Entity[] cars = [.. new[] { 100, 60, 20 }.Select(metres => AddCastingCar(traffic, street, metres))];
        host.Step(TrafficWorld.FrameTime);

        traffic.Step(15 * Second);
        // Subtracting half of both lengths turns the distance between the centres into the free
        // space between trailer and car, which must be 1 to 7 m.
        Assert.InRange(Vector3.Distance(middle, TestCar.PlaceOf(traffic, cars[0])) - (trailerLength + TestCar.Length) / 2, 1, 7);
        Assert.All(cars, car => Assert.Equal(0, traffic.Entities.Read<SpeedComponent>(car).Value));

        // The obstacle exists twice, as a collider and as a target entity, so both have to go.
        trailer.Destroy();
        traffic.Entities.Destroy(target);
        host.Step(TrafficWorld.FrameTime);
        traffic.Step(5 * Second);
        Assert.All(cars, car => Assert.True(traffic.Entities.Read<SpeedComponent>(car).Value > 1));
    }

    static void AddCasts(TrafficWorld traffic)
    {
        traffic.AddCastSettings(Layers.Trailer);
        traffic.World.CreateAndAddSystemUnmanaged<TrafficEnableRaycastSystem>();
        traffic.World.CreateAndAddSystemUnmanaged<TrafficSceneRaycastObstacleSystem>();
    }

    static Entity AddCastingCar(TrafficWorld traffic, int street, float metres)
    {
        var car = traffic.AddCar(street, metres);
        traffic.Entities.Add<TrafficRaycastObstacleComponent>(car);
        traffic.Entities.Add<TrafficRaycastTag>(car);
        // The tag is present but starts disabled, so the car doesn't begin with its cast switched
        // on.
        traffic.Entities.SetEnabled<TrafficRaycastTag>(car, false);
        return car;
    }
}
