/*
 * Checks what ReasonToStand.Of answers, first in a simulated crowd and then in cases set up by
 * hand. The first test runs a town for 6000 frames and fails when a car stands for 50 frames
 * without a reason. The second gives one car several reasons at once and compares the text of the
 * answer, which shows how they outrank each other.
 */
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>Whoever asks why a car stands gets the reason that has stopped it.</summary>
public class ReasonToStandTest
{
    const int Second = 50;

    /// <summary>
    /// A car that touched another one used to say that this one stood on a neighbouring lane, and one that stood without any reason
    /// couldn't be told from one that was about to drive off.
    /// </summary>
    [Fact]
    public void Every_car_that_stands_in_a_crowded_town_says_why()
    {
        using var traffic = new TrafficWorld();
        traffic.AddCars(90, new TestTown(traffic).Streets);
        var standsSince = new Dictionary<Entity, int>();
        var reasons = new HashSet<ReasonKind>();
        for (var frame = 0; frame < 120 * Second; frame++)
        {
            traffic.Step();
            foreach (var car in traffic.Cars)
            {
                if (!traffic.Entities.TryRead(car, out SpeedComponent speed) || speed.ValueAbs > 0.1f)
                {
                    standsSince[car] = frame;
                    continue;
                }
                var reason = ReasonToStand.Of(traffic.Entities, car);
                reasons.Add(reason.Kind);
                if (reason.Kind != ReasonKind.None)
                    standsSince[car] = frame;
                // Driving or naming a reason sets the car's mark to the current frame, so the
                // difference counts frames without an explanation: 49 in a row pass, the 50th
                // fails. A car without a mark counts from frame 0.
                Assert.True(frame - standsSince.GetValueOrDefault(car) < Second, $"#{car.Index} stands and says: {reason}");
                Assert.True(reason.Kind != ReasonKind.Vehicle || traffic.Entities.Exists(reason.Who));
            }
        }
        // Other kinds may occur too, but a run without these two was not crowded enough to prove
        // much.
        Assert.Superset(new HashSet<ReasonKind> { ReasonKind.Idle, ReasonKind.Vehicle }, reasons);
    }

    [Theory]
    [InlineData(ReasonKind.NoDriver, "has no driver")]
    [InlineData(ReasonKind.Idle, "idle: UserCreated")]
    [InlineData(ReasonKind.Vehicle, "waits for #7: DefaultPath")]
    [InlineData(ReasonKind.Person, "waits for a person")]
    [InlineData(ReasonKind.Seen, "waits for something, which its casts have hit")]
    [InlineData(ReasonKind.None, "free to drive")]
    public void The_strongest_reason_holds(ReasonKind strongest, string text)
    {
        using var traffic = new TrafficWorld();
        var car = traffic.AddCar(new TestTown(traffic).Streets[0], 20);
        var entities = traffic.Entities;
        // Each case also adds the weaker reasons. Person, for example, sets the cast and the
        // person obstacle but no vehicle, and NoDriver sets all of them, so a wrong ranking shows
        // up as the wrong text.
        if (strongest is not ReasonKind.None)
            entities.Add(car, new TrafficRaycastObstacleComponent { HasObstacle = true });
        if (strongest is not (ReasonKind.None or ReasonKind.Seen))
            entities.Add(car, new TrafficNpcObstacleComponent { HasObstacle = true });
        if (strongest is ReasonKind.NoDriver or ReasonKind.Idle or ReasonKind.Vehicle)
            entities.Write<TrafficObstacleComponent>(car).Add(new Entity(7, 1), ObstacleType.DefaultPath);
        if (strongest is ReasonKind.NoDriver or ReasonKind.Idle)
            entities.AddIdleState(car, TrafficIdleState.UserCreated);
        entities.SetEnabled<HasDriverTag>(car, strongest is not ReasonKind.NoDriver);
        Assert.Equal(text, ReasonToStand.Of(entities, car).ToString());
    }
}
