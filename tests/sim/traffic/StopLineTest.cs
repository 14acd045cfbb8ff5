using System.Numerics;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>People cross right behind the stop line, so a car that stands there is in their way until the next green.</summary>
public class StopLineTest
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Cars_wait_for_green_before_the_line(bool onWheels)
    {
        const int cars = 40, minutes = 4;
        using var traffic = new TrafficWorld(onWheels: onWheels);
        traffic.AddCars(cars, new TestTown(traffic).Streets);
        var waits = 0;
        for (var second = 0; second < 60 * minutes; second++)
        {
            traffic.Step(frames: 50);
            foreach (var car in traffic.Cars)
            {
                if (traffic.Entities.Read<TrafficStateComponent>(car).TrafficState != TrafficState.IsWaitingForGreenLight)
                    continue;
                var line = traffic.Entities.Read<LocalTransform>(traffic.Entities.Read<TrafficDestinationComponent>(car).CurrentNode);
                var front = TestCar.PlaceOf(traffic, car) + line.Forward * TestCar.Length / 2;
                Assert.InRange(Vector3.Dot(front - line.Position, line.Forward), -10, 0.5f);
                waits++;
            }
        }
        Assert.InRange(waits, cars * minutes, int.MaxValue);
    }

    /// <summary>
    /// With few frames a second, cars reckoned that they could no longer stop, although they had braked, and crossed the line as the light
    /// turned red.
    /// </summary>
    [Theory]
    [InlineData(0.02f, 12)]
    [InlineData(0.1f, 10)]
    [InlineData(0.1f, 12)]
    [InlineData(0.1f, 14)]
    public void A_car_that_has_slowed_down_for_its_light_stops(float frameTime, float metres)
    {
        using var traffic = new TrafficWorld();
        var street = new TestTown(traffic).Streets.First(street => LightAt(traffic, street) != Entity.Null);
        StepUntil(traffic, street, LightState.Yellow);
        var line = traffic.Graph.GetPathData(street).PathLength;
        var start = traffic.Graph.GetStartPosition(street);
        var car = traffic.AddCar(street, line - metres);
        while (StateAt(traffic, street) != LightState.Green)
        {
            traffic.Step(1, frameTime);
            Assert.InRange(Vector3.Distance(TestCar.PlaceOf(traffic, car), start) + TestCar.Length / 2, 0, line + 0.5f);
        }
    }

    /// <summary>After a narrow U-turn, it forgot its light because the line lay behind it, and crossed that at red.</summary>
    [Fact]
    public void A_car_that_still_looks_away_from_its_line_waits_for_green()
    {
        using var traffic = new TrafficWorld();
        var street = new TestTown(traffic).Streets.First(street => LightAt(traffic, street) != Entity.Null);
        StepUntil(traffic, street, LightState.Red);
        var line = traffic.Graph.GetPathData(street).PathLength;
        var start = traffic.Graph.GetStartPosition(street);
        var car = traffic.AddCar(street, line - 3);
        ref var pose = ref traffic.Entities.Write<LocalTransform>(car);
        pose.Rotation *= Quaternion.CreateFromAxisAngle(Vector3.UnitY, 0.75f * MathF.PI);
        while (StateAt(traffic, street) != LightState.Green)
        {
            traffic.Step();
            Assert.InRange(Vector3.Distance(TestCar.PlaceOf(traffic, car), start), 0, line);
        }
    }

    /// <summary>It kept to the light of the turn that it had given up, and drove on although the arrow for the new one was red.</summary>
    [Fact]
    public void A_car_that_takes_another_turn_because_its_own_is_jammed_waits_for_the_light_of_that_turn()
    {
        using var traffic = new TrafficWorld();
        var street = new TestTown(traffic).Streets.First(path => traffic.Graph.GetConnectedPaths(path).Length > 2);
        int[] turns = [.. traffic.Graph.GetConnectedPaths(street)];
        Entity[] blockers = [.. turns.Select(turn => traffic.AddCar(traffic.Graph.GetConnectedPaths(turn)[0], 2))];
        foreach (var blocker in blockers)
            traffic.Entities.AddIdleState(blocker, TrafficIdleState.UserCreated);
        var car = traffic.AddCar(street, 40);
        traffic.Step(40 * 50);
        var start = TestCar.PlaceOf(traffic, car);
        var destination = traffic.Entities.Read<TrafficDestinationComponent>(car);
        var planned = traffic.Entities.Read<TrafficPathComponent>(car).CurrentGlobalPathIndex;

        var arrow = traffic.Entities.Create();
        traffic.Entities.Add(arrow, new LightHandlerComponent { State = LightState.Red });
        var free = Array.FindIndex(turns, turn => turn != planned && turn != destination.NextGlobalPathIndex);
        foreach (ref var connection in traffic.Entities.Buffer<PathConnectionElement>(traffic.NodesOfPaths.TryToGetConnectedNode(street)))
            if (connection.GlobalPathIndex == turns[free])
                connection.CustomLightEntity = arrow;
        traffic.Entities.Destroy(blockers[free]);
        traffic.Step(240 * 50);
        Assert.InRange(Vector3.Distance(start, TestCar.PlaceOf(traffic, car)), 0, 3);

        traffic.Entities.Write<LightHandlerComponent>(arrow).State = LightState.Green;
        traffic.Step(240 * 50);
        Assert.InRange(Vector3.Distance(start, TestCar.PlaceOf(traffic, car)), 20, float.MaxValue);
    }

    /// <summary>It only minded the light for all cars until it was at the line, and came to a red arrow at full speed.</summary>
    [Fact]
    public void A_car_slows_down_ahead_of_a_red_arrow_for_its_turn()
    {
        using var traffic = new TrafficWorld();
        var street = new TestTown(traffic).Streets.First(street => LightAt(traffic, street) != Entity.Null);
        var arrow = traffic.Entities.Create();
        traffic.Entities.Add(arrow, new LightHandlerComponent { State = LightState.Red });
        foreach (ref var connection in traffic.Entities.Buffer<PathConnectionElement>(traffic.NodesOfPaths.TryToGetConnectedNode(street)))
            connection.CustomLightEntity = arrow;
        StepUntil(traffic, street, LightState.Red);
        StepUntil(traffic, street, LightState.Green);
        var car = traffic.AddCar(street, traffic.Graph.GetPathData(street).PathLength - 50);
        do
            traffic.Step();
        while (traffic.Entities.Read<TrafficDestinationComponent>(car).DistanceToEndOfPath > 10);
        Assert.Equal(LightState.Green, StateAt(traffic, street));
        Assert.InRange(traffic.Entities.Read<SpeedComponent>(car).Value, 1, 7);
    }

    [Fact]
    public void A_car_that_had_to_stop_on_the_crosswalk_drives_on_at_red_as_soon_as_it_can()
    {
        using var traffic = new TrafficWorld();
        var street = new TestTown(traffic).Streets.First(street => LightAt(traffic, street) != Entity.Null);
        StepUntil(traffic, street, LightState.Yellow);
        var car = traffic.AddCar(street, traffic.Graph.GetPathData(street).PathLength - 1);
        var wrecks = traffic.Graph.GetConnectedPaths(street).ToArray().Select(turn => traffic.AddCar(turn, metres: 6)).ToArray();
        foreach (var wreck in wrecks)
            traffic.Entities.SetEnabled<HasDriverTag>(wreck, false);
        StepUntil(traffic, street, LightState.Red);
        Assert.InRange(MetresPastLine(), 0.5f, 3);

        foreach (var wreck in wrecks)
            traffic.Entities.Destroy(wreck);
        traffic.Step(frames: 200);
        Assert.Equal(LightState.Red, StateAt(traffic, street));
        Assert.InRange(MetresPastLine(), 8, 100);

        float MetresPastLine() =>
            Vector3.Distance(TestCar.PlaceOf(traffic, car), traffic.Graph.GetStartPosition(street))
            + TestCar.Length / 2 - traffic.Graph.GetPathData(street).PathLength;
    }

    /// <summary>It had stopped there for others while its light was green.</summary>
    [Fact]
    public void A_car_that_stands_right_before_its_line_waits_there_for_the_next_green()
    {
        using var traffic = new TrafficWorld();
        var street = new TestTown(traffic).Streets.First(street => LightAt(traffic, street) != Entity.Null);
        StepUntil(traffic, street, LightState.Green);
        var car = traffic.AddCar(street, traffic.Graph.GetPathData(street).PathLength - TestCar.Length / 2 - 0.15f);
        traffic.Entities.AddIdleState(car, TrafficIdleState.UserCreated);
        StepUntil(traffic, street, LightState.Red);
        traffic.Entities.RemoveIdleState(car, TrafficIdleState.UserCreated);
        var place = TestCar.PlaceOf(traffic, car);
        while (StateAt(traffic, street) == LightState.Red)
            traffic.Step();
        Assert.InRange(Vector3.Distance(place, TestCar.PlaceOf(traffic, car)), 0, 0.1f);
        traffic.Step(200);
        Assert.InRange(Vector3.Distance(place, TestCar.PlaceOf(traffic, car)), 5, 100);
    }

    static void StepUntil(TrafficWorld traffic, int street, LightState state)
    {
        while (StateAt(traffic, street) != state)
            traffic.Step();
    }

    static LightState StateAt(TrafficWorld traffic, int street) =>
        traffic.Entities.Read<LightHandlerComponent>(LightAt(traffic, street)).State;

    static Entity LightAt(TrafficWorld traffic, int street) =>
        traffic.Entities.Read<TrafficNodeComponent>(traffic.NodesOfPaths.TryToGetConnectedNode(street)).LightEntity;
}
