using System.Numerics;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Traffic;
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
}
