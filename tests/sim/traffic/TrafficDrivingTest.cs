using System.Numerics;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using Xunit;

namespace Streethaul.Tests.Sim;

public class TrafficDrivingTest
{
    const int Second = 50;

    [Fact]
    public void Cars_queue_behind_one_that_stands_and_follow_when_it_drives_on()
    {
        using var traffic = new TrafficWorld();
        int street = new TestTown(traffic, block: 200, lit: false).Streets[0];
        Entity first = traffic.AddCar(street, 150);
        Entity[] cars = [first, .. new[] { 120, 100, 60, 20 }.Select(metres => traffic.AddCar(street, metres))];
        traffic.Entities.AddIdleState(first, TrafficIdleState.UserCreated);

        traffic.Step(20 * Second);
        Vector3[] places = [.. cars.Select(car => Place(traffic, car))];
        for (int i = 1; i < cars.Length; i++)
            Assert.InRange(Vector3.Distance(places[i], places[i - 1]) - TestCar.Length, 1.5f, 8);
        traffic.Step(Second);
        Assert.Equal(places, cars.Select(car => Place(traffic, car)));

        traffic.Entities.RemoveIdleState(first, TrafficIdleState.UserCreated);
        traffic.Step(6 * Second);
        Assert.All(cars, car => Assert.True(traffic.Entities.Read<SpeedComponent>(car).Value > 1));
    }

    /// <summary>Judged by where cars are and what their paths do, not by what they think.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Cars_on_crossing_paths_pass_one_after_another(bool lit)
    {
        using var traffic = new TrafficWorld();
        traffic.AddCars(30, new TestTown(traffic, lit: lit).Streets);
        for (int frame = 0; frame < 300 * Second; frame += 5)
        {
            traffic.Step(5);
            for (int i = 0; i < traffic.Cars.Count; i++)
                for (int other = 0; other < i; other++)
                    Assert.False(PathsCross(traffic.Cars[i], traffic.Cars[other]) && Touch(traffic.Cars[i], traffic.Cars[other]),
                        $"{traffic.Cars[i]} and {traffic.Cars[other]} touch in frame {frame}");
        }

        bool PathsCross(Entity a, Entity b) => traffic.Graph.HasRelatedPath(Path(a), Path(b), PathGraphSystem.RelationType.Intersected);
        int Path(Entity car) => traffic.Entities.Read<TrafficPathComponent>(car).CurrentGlobalPathIndex;
        bool Touch(Entity a, Entity b) => ObstacleLayoutHelper.Intersects(Ground(a), Ground(b), fullCalc: true);
        ObstacleLayout Ground(Entity car)
        {
            var (place, size) = (traffic.Entities.Read<LocalTransform>(car), traffic.Entities.Read<BoundsComponent>(car));
            return ObstacleLayoutHelper.GetLayout(place.Position, place.Rotation, size.Extents, -0.1f, calcLimits: true);
        }
    }

    [Fact]
    public void Two_cars_that_block_each_other_in_a_crossing_get_apart()
    {
        using var traffic = new TrafficWorld();
        new TestTown(traffic, lit: false);
        var graph = traffic.Graph;
        // Two ways straight over the middle crossing.
        int[] straight = [.. Enumerable.Range(0, graph.allPaths.Count).Where(path => graph.GetPathData(path) is { NodeCount: 2, PathLength: < 20 }
            && graph.GetIntersectedPaths(path).Length > 3)];
        int one = straight[0];
        int other = straight.First(path => graph.HasRelatedPath(one, path, PathGraphSystem.RelationType.Intersected));
        Entity[] cars = [traffic.AddCar(one, Before(one, other)), traffic.AddCar(other, Before(other, one))];
        Vector3[] start = [.. cars.Select(car => Place(traffic, car))];
        traffic.Step(10 * Second);
        for (int i = 0; i < 2; i++) Assert.True(Vector3.Distance(Place(traffic, cars[i]), start[i]) > 30);

        float Before(int path, int crossed)
        {
            foreach (var crossing in graph.GetIntersectedPaths(path))
                if (crossing.IntersectedPathIndex == crossed)
                    return Vector3.Distance(graph.GetStartPosition(path), crossing.IntersectPosition) - 2.4f;
            throw new ArgumentException();
        }
    }

    [Fact]
    public void A_car_that_cannot_leave_the_crossing_ahead_turns_another_way()
    {
        using var traffic = new TrafficWorld();
        int street = new TestTown(traffic).Streets.First(path => traffic.Graph.GetConnectedPaths(path).Length > 2);
        int[] exits = [.. traffic.Graph.GetConnectedPaths(street).ToArray().Select(turn => traffic.Graph.GetConnectedPaths(turn)[0])];
        Entity car = traffic.AddCar(street, 40);
        Entity[] blockers = [.. exits.Select(exit => traffic.AddCar(exit, 2))];
        foreach (Entity blocker in blockers) traffic.Entities.AddIdleState(blocker, TrafficIdleState.UserCreated);
        traffic.Step(50 * Second);
        Vector3 start = Place(traffic, car);

        int turn = traffic.Entities.Read<TrafficPathComponent>(car).CurrentGlobalPathIndex;
        int planned = Array.IndexOf(exits, traffic.Graph.GetConnectedPaths(turn)[0]);
        traffic.Entities.RemoveIdleState(blockers[(planned + 1) % exits.Length], TrafficIdleState.UserCreated);
        traffic.Step(40 * Second);
        Assert.True(Vector3.Distance(start, Place(traffic, car)) > 20);
    }

    /// <summary>A street that runs north at x = 0, and a car that meets a round obstacle of 2 m.</summary>
    [Theory]
    [InlineData(0, 2, 2)]
    [InlineData(1, 1, 3)]
    [InlineData(-1, 3, 1)]
    [InlineData(5, 0, 7)]
    [InlineData(-5, 7, 0)]
    public void Cars_know_how_far_to_swerve_on_either_side(float right, float leftWay, float rightWay)
    {
        var graph = new PathGraphSystem.Singleton();
        graph.AddPath(new PathData { PathIndex = 0, NodeCount = 2 });
        graph.AddRouteNodes(0, [new RouteNodeData(), new RouteNodeData { Position = new Vector3(0, 0, 100) }]);
        var measure = CircleMeasure.CalcCircleDistances(new TrafficPathComponent { LocalPathNodeIndex = 1 }, graph, new Vector3(right, 1, 50), 2);
        Assert.Equal((leftWay, rightWay), (measure.OverlapDistanceLeft, measure.OverlapDistanceRight));
    }

    [Fact]
    public void A_car_that_pushes_against_something_backs_off_and_tries_again()
    {
        using var traffic = new TrafficWorld();
        DefaultWorldUtils.CreateAndAddSystemUnmanaged<TrafficSceneCollisionSystem, PreEarlyJobGroup>(traffic.World);
        int street = new TestTown(traffic, block: 200, lit: false).Streets[0];
        Entity car = traffic.AddCar(street, 50);
        traffic.Entities.Add<TrafficSceneStuckInfoComponent>(car);
        Vector3 start = Place(traffic, car);
        SetAcceleration(0);
        traffic.Step(6 * Second);
        Assert.InRange(Vector3.Distance(start, Place(traffic, car)), 3, 12);

        SetAcceleration(5);
        traffic.Step(15 * Second);
        Assert.True(Vector3.Distance(start, Place(traffic, car)) > 50);
        Assert.False(traffic.Entities.Has<TrafficCustomDestinationComponent>(car));

        void SetAcceleration(float acceleration) => traffic.Entities.Write<TrafficSettingsComponent>(car).Acceleration = acceleration;
    }

    /// <summary>The road graph doesn't know of it: only casts see it.</summary>
    [Fact]
    public void Cars_stop_behind_the_players_trailer_and_drive_on_when_it_has_gone()
    {
        const float trailerLength = 12;
        var host = new Host();
        Scene scene = host.Load("Street", _ => { });
        using var traffic = new TrafficWorld(new TrafficValues
        {
            Common = new TrafficCommonSettingsConfigBlob { DetectNpcMode = DetectNpcMode.Disabled, SimplePhysicsType = SimplePhysicsSimulationType.FollowTarget },
        });
        AddCasts(traffic);
        int street = new TestTown(traffic, block: 200, lit: false).Streets[0];
        traffic.Graph.GetPositionOnRoad(street, 150, out Vector3 middle, out Vector3 direction, out _);
        SceneObject trailer = scene.Create("Trailer");
        trailer.Layer = Layers.Trailer;
        trailer.Transform.Place(middle + Vector3.UnitY * 2, Rotations.Look(direction));
        trailer.Add<BoxCollider>(box => box.Size = new Vector3(2.5f, 3, trailerLength));
        Entity target = traffic.Entities.Create(ComponentType.Of<TrafficCustomRaycastTargetTag>());
        traffic.Entities.Add(target, new LocalToWorld { Value = Matrix4x4.CreateTranslation(middle) });
        Entity[] cars = [.. new[] { 100, 60, 20 }.Select(metres => AddCastingCar(traffic, street, metres))];
        host.Step(TrafficWorld.FrameTime);

        traffic.Step(15 * Second);
        Assert.InRange(Vector3.Distance(middle, Place(traffic, cars[0])) - (trailerLength + TestCar.Length) / 2, 1, 7);
        Assert.All(cars, car => Assert.Equal(0, traffic.Entities.Read<SpeedComponent>(car).Value));

        trailer.Destroy();
        traffic.Entities.Destroy(target);
        host.Step(TrafficWorld.FrameTime);
        traffic.Step(5 * Second);
        Assert.All(cars, car => Assert.True(traffic.Entities.Read<SpeedComponent>(car).Value > 1));
    }

    /// <summary>With the drive's values.</summary>
    static void AddCasts(TrafficWorld traffic)
    {
        traffic.Entities.Add(traffic.Entities.Create(), new RaycastConfigReference
        {
            Config = new RaycastConfig
            {
                SideOffset = 0.9f,
                MaxRayLength = 25,
                CellHashSize = 25,
                CastFrequency = new Vector2(0.04f, 0.08f),
                RaycastFilter = 1u << Layers.Trailer,
            },
        });
        DefaultWorldUtils.CreateAndAddSystemUnmanaged<TrafficEnableRaycastSystem, EarlyEventGroup>(traffic.World);
        DefaultWorldUtils.CreateAndAddSystemUnmanaged<TrafficSceneRaycastObstacleSystem, PreEarlyJobGroup>(traffic.World);
    }

    static Entity AddCastingCar(TrafficWorld traffic, int street, float metres)
    {
        Entity car = traffic.AddCar(street, metres);
        traffic.Entities.Add<TrafficRaycastObstacleComponent>(car);
        traffic.Entities.Add<TrafficRaycastTag>(car);
        traffic.Entities.SetEnabled<TrafficRaycastTag>(car, false);
        return car;
    }

    [Fact]
    public void A_town_runs_alike_on_one_thread_and_on_four()
    {
        int threads = JobScheduler.ThreadCount;
        Assert.Equal(Run(1), Run(4));

        LocalTransform[] Run(int threadCount)
        {
            using var traffic = new TrafficWorld();
            traffic.AddCars(300, new TestTown(traffic, 6, 6).Streets);
            JobScheduler.ThreadCount = threadCount;
            traffic.Step(30 * Second);
            JobScheduler.ThreadCount = threads;
            return [.. traffic.Cars.Select(car => traffic.Entities.Read<LocalTransform>(car))];
        }
    }

    static Vector3 Place(TrafficWorld traffic, Entity car) => traffic.Entities.Read<LocalTransform>(car).Position;
}
