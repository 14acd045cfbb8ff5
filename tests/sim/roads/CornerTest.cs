using System.Numerics;
using Streethaul.Content;
using Streethaul.Driving;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Roads.Runtime;
using Streethaul.Sim.Traffic;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>Cars and buses turn at a junction of two streets, where pedestrians wait on the corners.</summary>
public class CornerTest
{
    const float Block = 100;

    static readonly Vector2 saloon = new(1.04f, 2.36f); // halves of its width, with mirrors, and of its length
    static readonly Vector2 bus = new(1.27f, 6.05f);

    /// <summary>How far a car may reach over the middle line, in metres, without touching those on the other lane.</summary>
    const float RoomBesideCars = 0.7f;

    /// <summary>Metres from the middle of the junction behind which cars wait.</summary>
    const float WaitingCars = 12;

    static readonly Vector3 middle = new(500, 0, 500);
    static readonly Vector3[] arms = [Vector3.UnitX, Vector3.UnitZ, -Vector3.UnitX, -Vector3.UnitZ];

    /// <summary>The limit is measured at the mirrors; the wheels run 0.25 m further inside, and may brush the kerb.</summary>
    [Theory]
    [InlineData(3)]
    [InlineData(4)]
    public void Cars_that_turn_keep_off_the_pavement(int armCount) => Turn(armCount, saloon, overKerb: 0.28f);

    /// <summary>
    /// A bus needs some of the pavement, but must not reach the pedestrians who wait there, nor the cars that wait in the street into which
    /// it turns.
    /// </summary>
    [Theory]
    [InlineData(3)]
    [InlineData(4)]
    public void A_bus_that_turns_keeps_off_pedestrians_and_oncoming_cars(int armCount) =>
        Turn(armCount, bus, overKerb: 1.4f, static (entities, car) =>
        {
            entities.Add<TrafficCustomTargetingTag>(car);
            entities.Add(car, new TrafficDestinationSharedConfig { MinDistanceToNewLight = 12, MaxDistanceFromPreviousLightSQ = 0.01f });
            entities.Add(car, CityCars.TurnLeadOf(BusModel.Bus.Body.Bounds));
        });

    /// <summary>Streets on the map often turn at a single point.</summary>
    [Fact]
    public void Cars_stay_on_their_lane_where_a_street_turns_sharply()
    {
        const float degrees = 45;
        using var traffic = new TrafficWorld();
        var end = middle + Vector3.Transform(Vector3.UnitX, Rotations.Yaw(degrees)) * Block;
        Add(traffic, new TrafficStreets([[middle - Vector3.UnitX * Block, middle, end]]));
        var lane =
            Enumerable.Range(0, traffic.Graph.allPaths.Count).First(path => Vector3.Distance(traffic.Graph.GetEndPosition(path), end) < 10);
        var car = traffic.AddCar(lane, 5);
        float farthest = 0;
        Vector3 place;
        do
        {
            traffic.Step();
            place = traffic.Entities.Read<LocalTransform>(car).Position;
            farthest = MathF.Max(farthest, Vector3.Distance(traffic.Graph.GetClosestPoint(lane, place), place));
        }
        while (Vector3.Distance(place, end) > 30);
        Assert.InRange(farthest, 0, StreetPieces.HalfAsphalt / 2 - saloon.X + 0.25f);
    }

    /// <summary>Cars give way only where paths cross. They used to collide where paths came close without crossing.</summary>
    [Theory]
    [InlineData(3, false)]
    [InlineData(4, false)]
    [InlineData(4, true)]
    public void Cars_that_turn_past_each_other_have_enough_room(int armCount, bool hasLights)
    {
        const float room = 2.6f; // metres: the width of a car, and how far its corners swing out
        using var traffic = new TrafficWorld();
        AddJunction(traffic, armCount, hasLights);
        var graph = traffic.Graph;
        int[] turns = [.. Enumerable.Range(0, graph.allPaths.Count).Where(path => graph.GetPathData(path).Priority < 0)];
        var distances =
            from a in turns
            from b in turns
            where Vector3.Distance(graph.GetStartPosition(a), graph.GetStartPosition(b)) > 1
                && !graph.HasRelatedPath(a, b, PathGraphSystem.RelationType.Intersected)
                && (!hasLights || Vector3.Dot(StartOf(graph, a), StartOf(graph, b)) < -0.7f) // only opposite streets have green together
            select Distance(graph, a, b);
        Assert.InRange(distances.Min(), room, Block);
    }

    static Vector3 StartOf(PathGraphSystem.Singleton graph, int path) =>
        Vector3.Normalize(graph.GetRouteNodes(path)[1].Position - graph.GetStartPosition(path));

    static float Distance(PathGraphSystem.Singleton graph, int a, int b)
    {
        var nearest = float.MaxValue;
        foreach (ref readonly var node in graph.GetRouteNodes(a))
            nearest = MathF.Min(nearest, Vector3.Distance(node.Position, graph.GetClosestPoint(b, node.Position)));
        return nearest;
    }

    static void Turn(int armCount, Vector2 halfSize, float overKerb, Action<EntityManager, Entity>? prepare = null)
    {
        using var traffic = new TrafficWorld();
        traffic.World.CreateAndAddSystemUnmanaged<TrafficTargetCustomSystem>();
        var lanes = AddJunction(traffic, armCount);
        var turns = new HashSet<int>();
        for (var i = 0; i < 24; i++)
        {
            var car = traffic.AddCar(lanes[i % lanes.Length], Block - 40);
            prepare?.Invoke(traffic.Entities, car);
            var (over, oncoming, turn, indicates) = Drive(traffic, car, halfSize, armCount);
            Assert.True(over < overKerb, $"A vehicle that turns by {turn} degrees is {over:0.00} m over the kerb.");
            Assert.True(oncoming < RoomBesideCars, $"A vehicle that turns by {turn} degrees is {oncoming:0.00} m over the middle line.");
            Assert.Equal(MathF.Sign(turn), indicates);
            turns.Add(turn);
        }
        Assert.Equal([-90, 0, 90], turns.Order());
    }

    /// <summary>
    /// Drives over the junction. Returns how far the car was over the kerb and over the middle line of the street into which it turned, the
    /// angle of its turn, and the side that it indicated.
    /// </summary>
    static (float OverKerb, float OverMiddleLine, int Turn, int Indicates) Drive(
        TrafficWorld traffic,
        Entity car,
        Vector2 halfSize,
        int armCount)
    {
        var start = traffic.Entities.Read<LocalTransform>(car).Forward;
        var most = float.MinValue;
        var overMiddle = float.MinValue;
        var indicates = 0;
        var hasCrossed = false;
        LocalTransform pose;
        do
        {
            traffic.Step();
            pose = traffic.Entities.Read<LocalTransform>(car);
            var distance = Vector3.Distance(pose.Position, middle);
            hasCrossed |= distance < 5;
            if (traffic.Entities.Read<TrafficTargetDirectionComponent>(car).Direction is not 0 and var side)
                indicates = side;
            most = MathF.Max(most, OverKerb(pose, halfSize, armCount));
            if (hasCrossed)
                overMiddle = MathF.Max(overMiddle, OverMiddleLine(pose, halfSize));
            if (hasCrossed && distance > 30)
                break;
        }
        while (true);
        traffic.Entities.Destroy(car);
        return (most, overMiddle, 90 * (int)MathF.Round(Angles.Turn(start, pose.Forward) / 90), indicates);
    }

    static float OverMiddleLine(in LocalTransform car, Vector2 halfSize)
    {
        var forward = car.Forward;
        var arm = arms.MaxBy(arm => Vector3.Dot(arm, forward));
        return Outline(car, halfSize)
            .Where(point => Vector3.Dot(point, arm) > WaitingCars)
            .Select(point => point.Z * arm.X - point.X * arm.Z)
            .DefaultIfEmpty(float.MinValue)
            .Max();
    }

    static float OverKerb(in LocalTransform car, Vector2 halfSize, int armCount)
    {
        var most = float.MinValue;
        foreach (var point in Outline(car, halfSize))
        {
            var isPastEnd = armCount == 3 && point.Z < 0; // where the fourth street would be
            var off = isPastEnd ? -point.Z : MathF.Min(MathF.Abs(point.X), MathF.Abs(point.Z));
            most = MathF.Max(most, off - StreetPieces.HalfAsphalt);
        }
        return most;
    }

    /// <summary>Returns points along both sides of a car, as seen from the middle of the junction.</summary>
    static IEnumerable<Vector3> Outline(LocalTransform car, Vector2 halfSize) =>
        from along in (float[])[-1, -0.75f, -0.5f, -0.25f, 0, 0.25f, 0.5f, 0.75f, 1]
        from side in (int[])[-1, 1]
        select Vector3.Transform(new Vector3(side * halfSize.X, 0, along * halfSize.Y), car.Rotation) + car.Position - middle;

    /// <summary>Returns the lanes that lead to the junction.</summary>
    static int[] AddJunction(TrafficWorld traffic, int armCount, bool hasLights = false)
    {
        var streets = arms.Take(armCount).Select(arm => new List<Vector3> { middle, middle + arm * Block });
        Add(traffic, new TrafficStreets([.. streets]) { SignalJunctions = hasLights ? [new SignalJunction(middle, [])] : [] });
        return
        [
            .. from path in Enumerable.Range(0, traffic.Graph.allPaths.Count)
               where traffic.Graph.GetPathData(path).PathLength > Block / 2
                   && Vector3.Distance(traffic.Graph.GetEndPosition(path), middle) < 10
               select path,
        ];
    }

    static void Add(TrafficWorld traffic, TrafficStreets streets)
    {
        var openEnds = new OpenRoadEnds();
        var batch = new RoadBatch(StreetRoads.Build(streets));
        new RoadPreparation(openEnds).Prepare(batch);
        new RuntimeRoads(traffic.Entities, traffic.Graph, traffic.NodesOfPaths, pathHashMap: null, openEnds).Add(batch);
    }
}
