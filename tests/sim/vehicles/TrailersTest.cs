/*
 * Runs a town full of traffic, or a single lane search, and checks that trailers stay coupled to
 * their cars and in their lanes. The town tests fill a scene with CarsScene.Fill, step the host
 * until the bootstrap's Progress reaches 1, and then read poses out of the entity world between
 * steps. Arrays of entities are snapshots, so they are taken anew once the traffic may have
 * changed. The lane test skips the town and calls LanesBehind on two hand-made lanes. Seeded
 * random numbers and IsRepeatable are meant to give the same traffic in each run.
 */
using System.Numerics;
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using Xunit;

namespace Streethaul.Tests.Sim;

public class TrailersTest
{
    /// <summary>Each part of a trailer or long bus has to know the lane that it is on, because other cars look for it there.</summary>
    [Fact]
    public void Trailers_and_the_rears_of_buses_follow_through_turns()
    {
        using var host = new Host { Random = new Random(3), IsRepeatable = true };
        SimulationBootstrap bootstrap = null!;
        host.Load("Town", scene => bootstrap = CarsScene.Fill(scene, EntityType.PureEntityCustomPhysics));
        // At most 500 steps of 0.02 s, which are 10 simulated seconds.
        for (var frame = 0; frame < 500 && bootstrap.Progress < 1; frame++)
            host.Step(0.02f);

        var entities = DefaultWorldUtils.EntityManager;
        var graph = entities.Singleton<PathGraphSystem.Singleton>();
        var trailers = entities.Query().All<PhysicsJoint, LocalTransform>();
        var parts = entities.Query().All<TrailerDataComponent, TrafficPathComponent, LocalToWorld>().None<TrafficObstacleIgnoreTag>();
        Assert.True(trailers.Count >= 3);
        var looks = 0;
        var besideLane = 0;
        var sharpest = 0f;
        // The pose in which the car in front of a trailer was first seen standing.
        var standing = new Dictionary<Entity, LocalTransform>();
        var farthestTurn = 0f;
        // && binds more tightly than ||: the loop runs for 60 s in any case, and then goes on
        // until some trailer has bent by 25 degrees, for 300 s at most.
        for (var second = 0; second < 60 || sharpest < 25 && second < 300; second++)
        {
            for (var frame = 0; frame < 50; frame++)
                host.Step(0.02f);
            foreach (var trailer in trailers.ToArray())
            {
                var joint = entities.Read<PhysicsJoint>(trailer);
                var own = entities.Read<LocalTransform>(trailer);
                var car = entities.Read<LocalTransform>(joint.ConnectedEntity);
                // A car that moves is forgotten. One that still stands within 0.2 m of its noted
                // place is compared with the rotation it had there, so a slow creep adds up. One
                // that stands elsewhere is noted afresh, as it can have driven and stopped again
                // between two looks.
                if (!entities.Read<SpeedComponent>(joint.ConnectedEntity).Stands)
                    standing.Remove(trailer);
                else if (standing.TryGetValue(trailer, out var stopped) && Vector3.Distance(stopped.Position, car.Position) < 0.2f)
                    farthestTurn = MathF.Max(farthestTurn, Rotations.Angle(stopped.Rotation, car.Rotation));
                else
                    standing[trailer] = car;
                Assert.InRange(Vector3.Distance(At(own, joint.Anchor), At(car, joint.ConnectedAnchor)), 0, 0.15f);
                // Rounding can lift the product of two equal directions just above 1. Acos would
                // then return NaN, and MathF.Max would carry it through to the end.
                sharpest = MathF.Max(sharpest, Rotations.Degrees(MathF.Acos(Math.Clamp(Vector3.Dot(own.Forward, car.Forward), -1, 1))));
            }
            foreach (var part in parts.ToArray())
            {
                var place = entities.Read<LocalToWorld>(part).Position;
                var lane = graph.GetClosestPoint(entities.Read<TrafficPathComponent>(part).CurrentGlobalPathIndex, place);
                looks++;
                if (Vector3.Distance(lane, place) > 4.5f)
                    besideLane++; // in a junction, buses swing out of their lane
            }
        }
        Assert.Equal([], host.LogLines.Errors);
        // The lower limit proves that sharp turns were seen at all, the upper one that no trailer
        // folded against its car.
        Assert.InRange(sharpest, 25, 100);
        Assert.InRange(farthestTurn, 0, 1);
        Assert.InRange((float)besideLane / looks, 0, 0.03f);

        static Vector3 At(in LocalTransform pose, Vector3 point) => pose.Position + Vector3.Transform(point, pose.Rotation);
    }

    /// <summary>
    /// The physics may run before the next frame begins. If the trailer were still somewhere else then, its joint would throw the car away.
    /// </summary>
    [Theory]
    [InlineData(EntityType.PureEntityCustomPhysics)]
    [InlineData(EntityType.HybridEntityScenePhysics)]
    public void A_car_that_is_spawned_in_the_middle_of_a_frame_has_its_trailer_behind_it(EntityType type)
    {
        using var host = new Host { Random = new Random(5), IsRepeatable = true };
        SimulationBootstrap bootstrap = null!;
        host.Load("Town", scene => bootstrap = CarsScene.Fill(scene, type));
        for (var frame = 0; frame < 500 && bootstrap.Progress < 1; frame++)
            host.Step(0.02f);
        var entities = DefaultWorldUtils.EntityManager;
        var trailers = entities.Query().All<DynamicBuffer<TrafficTrailerElement>, TrailerDataComponent, LocalTransform>();
        var old = trailers.ToArray();
        // Takes the model from a car that has a trailer already, so the spawned one is sure to
        // need one.
        var car = entities.Read<TrailerDataComponent>(old[0]).Owner;
        var pose = entities.Read<LocalTransform>(car);

        host.EntityWorld!.GetOrCreate<TrafficSpawnerSystem>().Spawn(
            entities.Read<CarModelComponent>(car).Value,
            pose.Position,
            pose.Rotation,
            Vector3.Zero,
            currentHealth: 0,
            hasDriver: true,
            hasStoppingEngine: false);

        // No step runs after Spawn, so the trailer must have been created and placed within the
        // call. The entities listed before are left out, which leaves the new one.
        var trailer = Assert.Single(trailers.ToArray().Except(old));
        Assert.InRange(Vector3.Distance(entities.Read<LocalTransform>(trailer).Position, pose.Position), 3, 9);
    }

    /// <summary>Its trailer used to be placed from the lane's start on: in the car, and turned round.</summary>
    /// <param name="beforeLane">Metres between the car and the start of its lane.</param>
    [Theory]
    [InlineData(-1)]
    [InlineData(1)]
    [InlineData(5)]
    public void The_trailer_of_a_car_that_begins_before_its_lane_stands_behind_it(float beforeLane)
    {
        const float length = 6;
        using var traffic = new TrafficWorld();
        // A straight line along +Z from 100 to 138, in steps of 2 m. The second lane goes on from
        // its last point.
        Vector3[] curve = [.. Enumerable.Range(0, 20).Select(i => new Vector3(100, 0, 100 + 2 * i))];
        var before = TestLane.Add(traffic, curve);
        var lane = TestLane.Add(traffic, [curve[^1], curve[^1] + 50 * Vector3.UnitZ], after: before);
        var car = curve[^1] - beforeLane * Vector3.UnitZ;
        var path = new TrafficPathComponent { CurrentGlobalPathIndex = lane, LocalPathNodeIndex = 1 };
        var destination = new TrafficDestinationComponent();
        var place = new LanesBehind(traffic.Graph, traffic.NodesOfPaths).Walk(car, length, ref path, ref destination);
        // With beforeLane 5 the car stands at 133 and the trailer belongs at 127; with -1 they are
        // at 139 and 133. In all three cases the trailer's place lies before 138, so Walk must
        // also switch the path to the first lane.
        Assert.InRange(Vector3.Distance(car - length * Vector3.UnitZ, place!.Value.Position), 0, 0.01f);
        Assert.Equal(before, path.CurrentGlobalPathIndex);
    }

    /// <summary>With bodies on scene objects, a car and its trailer are pooled as a pair.</summary>
    [Fact]
    public void A_trailer_is_removed_with_its_car_and_reused_behind_the_next()
    {
        using var host = new Host { Random = new Random(7), IsRepeatable = true };
        SimulationBootstrap bootstrap = null!;
        host.Load("Town", scene => bootstrap = CarsScene.Fill(scene, EntityType.HybridEntityScenePhysics));
        for (var frame = 0; frame < 500 && bootstrap.Progress < 1; frame++)
            host.Step(0.02f);
        var entities = DefaultWorldUtils.EntityManager;
        var trailers = entities.Query().All<TrailerEntityTag, TransformRef>();
        var seen = 0;
        var sharpest = 0f;
        for (var round = 0; round < 3; round++)
        {
            // Counts the trailers over the rounds, so that the test can't pass with none to look
            // at.
            seen += trailers.Count;
            for (var second = 0; second < 15; second++)
            {
                for (var frame = 0; frame < 50; frame++)
                    host.Step(0.02f);
                foreach (var trailer in trailers.ToArray())
                {
                    var own = entities.Read<TransformRef>(trailer).GetValue()!;
                    var joint = own.Object.Get<BallJoint>()!;
                    var car = joint.ConnectedBody!.Transform;
                    Assert.InRange(Vector3.Distance(own.ToWorld(joint.Anchor), car.ToWorld(joint.ConnectedAnchor)), 0, 0.15f);
                    sharpest = MathF.Max(sharpest, Rotations.Degrees(MathF.Acos(Math.Clamp(Vector3.Dot(own.Forward, car.Forward), -1, 1))));
                }
            }
            // Noted before the clearing, to check that these very entities are gone. The following
            // rounds then look at the trailers that ForceSpawn has brought back.
            var old = trailers.ToArray();
            host.FindAll<TrafficSettings>().Single().ClearCars();
            host.Step(0.02f);
            host.Step(0.02f);
            Assert.DoesNotContain(old, entities.Exists);
            host.FindAll<TrafficSettings>().Single().ForceSpawn();
            host.Step(0.02f);
            host.Step(0.02f);
        }
        Assert.Equal([], host.LogLines.Errors);
        Assert.True(seen > 0);
        Assert.InRange(sharpest, 15, 100);
    }
}
