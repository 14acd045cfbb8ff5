using System.Numerics;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Roads;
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
        DefaultWorldUtils.CreateAndAddSystemUnmanaged<TrafficTargetCustomSystem, TrafficLateSimulationGroup>(traffic.World);
        foreach (Entity car in traffic.Cars.Take(8)) TakeTurnsWide(traffic.Entities, car);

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

    /// <summary>Long vehicles bring their own distances.</summary>
    static void TakeTurnsWide(EntityManager entities, Entity car)
    {
        entities.Add<TrafficCustomTargetingTag>(car);
        entities.Add(car, new TrafficDestinationSharedConfig
        {
            MinDistanceToTarget = 4,
            MinDistanceToPathPointTarget = 2,
            MinDistanceToNewLight = 8,
            MaxDistanceFromPreviousLightSQ = 20,
            MinDistanceToTargetRouteNode = 3,
        });
    }

    /// <summary>Cars spread over the emptiest streets, and a closed one is always empty.</summary>
    [Fact]
    public void Nobody_turns_into_a_closed_street()
    {
        using var traffic = new TrafficWorld();
        var town = new TestTown(traffic);
        var middle = new Vector3(180, 0, 180);
        Entity Entrance(int street) => traffic.NodesOfPaths.TryToGetSourceNode(street);
        int closed = town.Streets.First(street => Vector3.Distance(traffic.Entities.Read<LocalTransform>(Entrance(street)).Position, middle) < 20);
        traffic.Entities.Write<TrafficNodeSettingsComponent>(Entrance(closed)).Weight = 0;
        traffic.AddCars(24, [.. town.Streets.Where(street => street != closed)]);

        for (int second = 0; second < 120; second++)
        {
            traffic.Step(50);
            Assert.DoesNotContain(traffic.Cars, car => traffic.Entities.Read<TrafficPathComponent>(car).CurrentGlobalPathIndex == closed);
        }
    }
}
