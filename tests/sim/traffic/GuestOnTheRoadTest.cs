using System.Numerics;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>A vehicle that uses the roads without being part of the traffic, like the player's truck.</summary>
public class GuestOnTheRoadTest
{
    const int Second = 50;

    [Theory, InlineData(false), InlineData(true)]
    public void Cars_wait_for_a_foreign_vehicle_ahead_or_crossing_and_then_drive_on(bool crosses)
    {
        using var traffic = new TrafficWorld();
        var street = new TestTown(traffic, block: 200, lit: false).Streets[0];
        var car = traffic.AddCar(street, 100);
        Entity[] guests = crosses
            ? [.. PathsAcross(traffic, street).Select(path => AddGuest(traffic, path, 0.5f))]
            : [AddGuest(traffic, street, 0.8f)];
        var place = traffic.Entities.Read<TrafficGuestComponent>(guests[0]).Seen.Position;
        traffic.Step(15 * Second);
        Assert.Equal(0, traffic.Entities.Read<SpeedComponent>(car).Value);
        Assert.InRange(Vector3.Distance(place, TestCar.PlaceOf(traffic, car)), TestCar.Length, 25);

        foreach (var guest in guests)
            traffic.Entities.Destroy(guest);
        traffic.Step(3 * Second);
        Assert.True(traffic.Entities.Read<SpeedComponent>(car).Value > 1);
    }

    /// <summary>
    /// A truck that stands still sways on its springs. Whenever it swayed backwards, the cars behind it gave full throttle, and got too
    /// close to it.
    /// </summary>
    [Fact]
    public void Cars_slow_down_for_a_foreign_vehicle_that_sways_backwards()
    {
        using var traffic = new TrafficWorld();
        var street = new TestTown(traffic, block: 200, lit: false).Streets[0];
        var car = traffic.AddCar(street, 100);
        var guest = AddGuest(traffic, street, 0.8f);
        ref var seen = ref traffic.Entities.Write<TrafficGuestComponent>(guest).Seen;
        seen.Speed = -0.001f;
        while (Vector3.Distance(seen.BackwardPoint, TestCar.PlaceOf(traffic, car)) > 15)
            traffic.Step();
        traffic.Step(2);
        Assert.InRange(traffic.Entities.Read<SpeedComponent>(car).CurrentLimit, 0, 6);
    }

    /// <summary>
    /// The vehicle reaches over into the car's lane, and can't drive on because the car has stopped right before it. The car behind that
    /// one used to leave it no room to back up, and all of them stood there.
    /// </summary>
    [Fact]
    public void A_car_in_the_way_of_a_foreign_vehicle_backs_up_after_the_one_close_behind_it()
    {
        using var traffic = new TrafficWorld();
        int[] streets = [.. new TestTown(traffic, block: 200, lit: false).Streets.Take(2)];
        Entity behind = traffic.AddCar(streets[0], 100), car = traffic.AddCar(streets[0], 100.5f + TestCar.Length);
        var vehicle = AddGuest(traffic, streets[1], 0.5f);
        var part = AddGuest(traffic, streets[0], (102 + 2 * TestCar.Length) / traffic.Graph.GetPathData(streets[0]).PathLength);
        ref var covered = ref traffic.Entities.Write<TrafficGuestComponent>(part).Seen;
        covered.MainEntity = vehicle;
        ref var seen = ref traffic.Entities.Write<TrafficGuestComponent>(vehicle).Seen;
        seen.Position = covered.Position;
        seen.ObstacleEntity = car;

        var start = traffic.Entities.Read<LocalTransform>(car);
        float farthest = 0, nearest = float.MaxValue;
        for (var i = 0; i < 10 * Second; i++)
        {
            traffic.Step();
            farthest = MathF.Max(farthest, Vector3.Dot(start.Position - TestCar.PlaceOf(traffic, car), start.Forward));
            nearest = MathF.Min(nearest, Vector3.Distance(TestCar.PlaceOf(traffic, car), TestCar.PlaceOf(traffic, behind)));
        }
        Assert.InRange(farthest, 1, 10);
        Assert.InRange(nearest, TestCar.Length, TestCar.Length + 0.6f);
    }

    /// <summary>
    /// The vehicle stands behind the car in a junction, with a corner on a turn that leads into the same street. The car used to wait for
    /// it, and the vehicle couldn't drive on either.
    /// </summary>
    [Fact]
    public void A_car_in_a_junction_drives_on_before_a_foreign_vehicle_that_stands_behind_it()
    {
        using var traffic = new TrafficWorld();
        var graph = traffic.Graph;
        var straightOn = new TestTown(traffic, block: 200, lit: false).Streets
            .SelectMany(street => graph.GetConnectedPaths(street).ToArray())
            .First(path => graph.GetRouteNodes(path).Length == 2 && graph.GetIntersectedPaths(path).Length > 5);
        var leftTurn = graph.GetIntersectedPaths(straightOn).ToArray()
            .Select(crossing => crossing.IntersectedPathIndex)
            .Where(path => graph.GetEndPosition(path) == graph.GetEndPosition(straightOn))
            .MaxBy(path => graph.GetPathData(path).PathLength);
        var car = traffic.AddCar(straightOn, 14);
        ref var corner = ref traffic.Entities.Write<TrafficGuestComponent>(AddGuest(traffic, leftTurn, 0.6f)).Seen;
        corner.Bounds = new BoundsComponent { Size = new(2, 2, 0) };
        corner.States = State.IsIdle;
        traffic.Step(3 * Second);
        Assert.True(traffic.Entities.Read<SpeedComponent>(car).Value > 1);
    }

    /// <summary>Paths that cross every turn that the car can take at the end of its street.</summary>
    static IEnumerable<int> PathsAcross(TrafficWorld traffic, int street) =>
        traffic.Graph.GetConnectedPaths(street)
            .ToArray()
            .SelectMany(turn => traffic.Graph.GetIntersectedPaths(turn).ToArray())
            .Select(crossing => crossing.IntersectedPathIndex).Distinct();

    /// <param name="share">The vehicle's position, as a share of the path's length.</param>
    static Entity AddGuest(TrafficWorld traffic, int path, float share)
    {
        traffic.Graph.GetPositionOnRoad(
            path,
            traffic.Graph.GetPathData(path).PathLength * share,
            out var place,
            out var direction,
            out _);
        traffic.Graph.GetClosestPoint(path, place, out var segment);
        var end = traffic.Graph.GetEndPosition(path);
        var guest = traffic.Entities.Create(ComponentType.Of<TrafficGuestComponent>());
        traffic.Entities.Write<TrafficGuestComponent>(guest).Seen = new CarHashData
        {
            MainEntity = guest,
            Position = place,
            Rotation = Rotations.Look(direction),
            Forward = direction,
            Bounds = new BoundsComponent { Size = new Vector3(2, 2, TestCar.Length) },
            Destination = end,
            CurrentNodeIndex = -1,
            DestinationNodeIndex = -1,
            PathIndex = path,
            NextPathIndex = -1,
            LocalPathNodeIndex = segment + 1,
            DistanceToEnd = Vector3.Distance(place, end),
        };
        return guest;
    }
}
