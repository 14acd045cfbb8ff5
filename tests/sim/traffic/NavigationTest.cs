using Streethaul.Entities;
using Streethaul.Sim.Traffic;
using Xunit;

namespace Streethaul.Tests.Sim;

public class NavigationTest
{
    /// <summary>Longer than any queue at the lights of a small town.</summary>
    const float LongestWait = 90;

    [Fact]
    public void All_cars_keep_driving_from_node_to_node_for_ten_minutes()
    {
        using var traffic = new TrafficWorld();
        var town = new TestTown(traffic);
        traffic.AddCars(24, town.Streets);

        var since = traffic.Cars.ToDictionary(car => car, _ => 0.0);
        var path = traffic.Cars.ToDictionary(car => car, _ => -1);
        for (int second = 0; second < 600; second++)
        {
            traffic.Step(50);
            foreach (Entity car in traffic.Cars)
            {
                int now = traffic.Entities.Read<TrafficPathComponent>(car).CurrentGlobalPathIndex;
                if (now != path[car]) since[car] = second;
                path[car] = now;
                Assert.True(second - since[car] < LongestWait, $"{car} has been on path {now} since second {since[car]}");
            }
        }
    }
}
