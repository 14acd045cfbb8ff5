using System.Numerics;
using Streethaul.Entities;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>Cars keep a junction free if they can't leave it. Otherwise queues through several junctions close to rings.</summary>
public class JunctionJamTest
{
    const int Second = 50;

    /// <param name="metres">How far the standing car is from the junction.</param>
    /// <param name="carsAhead">Cars that already drive over the junction into the same street.</param>
    [Theory]
    [InlineData(4, 0, false)]
    [InlineData(16, 0, true)]
    [InlineData(16, 2, false)]
    public void A_moving_car_enters_a_junction_without_lights_only_if_there_is_room_behind_it(float metres, int carsAhead, bool enters)
    {
        using var traffic = new TrafficWorld(new TestTrafficValues { Obstacle = new() { SelectOtherPathDuringJam = false } });
        var graph = traffic.Graph;
        int street = new TestTown(traffic, lit: false).Streets.First(path => graph.GetConnectedPaths(path).Length > 2);
        foreach (int turn in graph.GetConnectedPaths(street).ToArray())
        {
            traffic.Entities.AddIdleState(traffic.AddCar(graph.GetConnectedPaths(turn)[0], metres), TrafficIdleState.UserCreated);
            for (int i = 0; i < carsAhead; i++)
                traffic.Entities.AddIdleState(traffic.AddCar(turn, 8 + 5 * i), TrafficIdleState.UserCreated);
        }
        Entity car = traffic.AddCar(street, 5);
        Vector3 line = graph.GetEndPosition(street), forward = traffic.Entities.Read<LocalTransform>(car).Forward;
        float farthest = float.MinValue;
        for (int i = 0; i < 20 * Second; i++)
        {
            traffic.Step();
            farthest = MathF.Max(farthest, Vector3.Dot(TestCar.PlaceOf(traffic, car) - line, forward));
        }
        Assert.InRange(farthest, enters ? 3 : -10, enters ? 30 : 0);
    }
}
