using System.Numerics;
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Culling;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using Streethaul.Sim.Vehicles.Wheels;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>Accidents and jams in view of the player must not close a street for good.</summary>
public class CarsInTroubleTest : IDisposable
{
    readonly Host host = new() { Random = new Random(5), IsRepeatable = true };

    static EntityManager Entities => DefaultWorldUtils.EntityManager;

    public void Dispose() => host.Dispose();

    [Theory]
    [InlineData(EntityType.HybridEntityScenePhysics)]
    [InlineData(EntityType.PureEntityCustomPhysics)]
    public void A_car_that_lies_on_its_roof_is_put_back_on_its_wheels(EntityType type)
    {
        Load(type);
        var car = Entities.Query().All<TrafficTag, HasDriverTag, LocalTransform>().None<TrailerEntityTag>().ToArray()
            .MinBy(car => Vector3.Distance(PoseOf(car).Position, CarsTown.Middle));
        var pose = PoseOf(car);
        var lying = LocalTransform.At(
            pose.Position + 1.6f * Vector3.UnitY,
            pose.Rotation * Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.PI));
        if (Entities.TryRead(car, out CarEntityAdapterRef hull))
            hull.GetValue()!.rb!.Place(lying.Position, lying.Rotation);
        Entities.Write<LocalTransform>(car) = lying;
        host.StepFor(2);
        Assert.InRange(Up(car).Y, -1.01f, 0.5f);
        host.StepFor(15);
        Assert.InRange(Up(car).Y, 0.95f, 1.01f);
    }

    [Fact]
    public void A_removed_trailer_takes_its_car_with_it_and_the_next_trailers_are_complete()
    {
        Load(EntityType.HybridEntityScenePhysics);
        var trailers = Entities.Query().All<TrailerEntityTag, TransformRef>();
        var old = trailers.ToArray();
        Assert.NotEmpty(old);
        Entity[] cars = [.. old.Select(trailer => Entities.Read<TrailerDataComponent>(trailer).Owner)];
        foreach (var trailer in old)
            ObjectPoolHelper.ReturnToPool(Entities.Read<TransformRef>(trailer).GetValue()!.Object);
        host.StepFor(0.1f);
        Assert.DoesNotContain([.. old, .. cars], Entities.Exists);

        host.FindAll<TrafficSettings>().Single().ClearCars();
        host.StepFor(0.1f);
        host.FindAll<TrafficSettings>().Single().ForceSpawn();
        host.StepFor(1);
        Assert.NotEqual(0, trailers.Count);
        Assert.All(trailers.ToArray(), trailer => Assert.True(Entities.Read<TransformRef>(trailer).GetValue()!.Object.IsActiveInHierarchy));
        Assert.Equal([], host.LogLines.Errors);
    }

    /// <summary>A car that was stuck beside its lane used to jump back onto it, and one with a trailer stayed there for good.</summary>
    [Theory]
    [InlineData(EntityType.HybridEntityScenePhysics)]
    [InlineData(EntityType.PureEntityCustomPhysics)]
    [InlineData(EntityType.PureEntityCustomPhysics, true)]
    public void A_car_with_a_trailer_that_is_stuck_beside_its_lane_is_moved_back_slowly(EntityType type, bool changesLane = false)
    {
        const float aside = 4, room = 20; // metres
        const float fastest = 0.5f; // metres in a frame
        Load(type);
        var cars = Entities.Query().All<TrafficTag, HasDriverTag, LocalTransform>().None<TrailerEntityTag>();
        var towing = Entities.Query().All<TrailerOwnerComponent, HasDriverTag, InViewOfCameraTag>().All<TrafficStuckInfoComponent>()
            .Off<TrafficIdleTag>().None<TrafficChangingLaneEventTag>().Absent<LongVehicleTag>();
        host.StepUntil(() => towing.ToArray().Any(HasRoom));
        var car = towing.ToArray().Where(HasRoom)
            .MinBy(car => Vector3.Distance(PoseOf(car).Position, CarsTown.Middle)); // others may soon leave the town
        var pose = PoseOf(car);
        pose = LocalTransform.At(pose.Position + pose.Right * aside, Rotations.Look(pose.Right)); // it faces the pavement
        if (Entities.TryRead(car, out CarEntityAdapterRef hull))
            hull.GetValue()!.rb!.Place(pose.Position, pose.Rotation);
        Entities.Write<LocalTransform>(car) = pose;
        Assert.InRange(FromLane(car), aside / 2, 2 * aside);
        if (changesLane)
        {
            Entities.SetEnabled<TrafficChangingLaneEventTag>(car, true);
            Entities.Write<TrafficChangeLaneComponent>(car).Destination = Entities.Read<TrafficPathComponent>(car).DestinationWayPoint;
        }
        for (float t = 0; t < 1; t += 0.02f)
        {
            ref var info = ref Entities.Write<TrafficStuckInfoComponent>(car);
            info.SavedTimestamp = info.HeldUpTimestamp = -1000; // as if the car had tried to get on for a long time
            StepSlowly();
        }
        for (float t = 0; t < 3; t += 0.02f) // later, it may change to the next lane
            StepSlowly();
        Assert.InRange(FromLane(car), 0, aside / 2);
        var lane = Entities.Read<TrafficPathComponent>(car);
        var along = Vector3.Normalize(lane.DestinationWayPoint - lane.PreviousDestination);
        Assert.InRange(Vector3.Dot(PoseOf(car).Forward, along), 0.8f, 1);

        // In a queue, the car would have to wait for the others.
        bool HasRoom(Entity car) =>
            cars.ToArray().All(other => other == car || Vector3.Distance(PoseOf(other).Position, PoseOf(car).Position) > room);

        void StepSlowly()
        {
            var before = PoseOf(car).Position;
            host.Step(0.02f);
            Assert.InRange(Vector3.Distance(before, PoseOf(car).Position), 0, fastest);
        }
    }

    /// <summary>
    /// Its axles worked against each other, harder with each bend. After some minutes, it pushed its car off the lane and against a lamp.
    /// </summary>
    [Fact]
    public void A_trailer_rolls_behind_its_car_without_pushing_it_aside()
    {
        const float most = 1000; // newtons for each tyre
        const float fixedStep = 0.02f; // seconds
        Load(EntityType.PureEntityCustomPhysics);
        var towing = Entities.Query().All<TrailerOwnerComponent, HasDriverTag, InViewOfCameraTag>().Absent<LongVehicleTag>();
        var impulses = new List<float>();
        for (var second = 0; second < 40; second++)
        {
            host.StepFor(1);
            foreach (var car in towing.ToArray())
                foreach (var wheel in Entities.Read<DynamicBuffer<VehicleWheel>>(Entities.Read<TrailerOwnerComponent>(car).TrailerEntity))
                    impulses.Add(Entities.Read<WheelOutput>(wheel.WheelEntity).FrictionImpulse.Length());
        }
        Assert.InRange(impulses.Average() / fixedStep, 0, most);
    }

    /// <summary>It has no physics there, so it used to hang over the pavement, and people couldn't get past it.</summary>
    [Fact]
    public void A_car_that_is_thrown_out_of_view_comes_down_on_its_lane()
    {
        const float aside = 4, up = 0.9f; // metres
        Load(EntityType.PureEntityCustomPhysics);
        var unseen = Entities.Query().All<TrafficTag, HasDriverTag, TrafficStuckInfoComponent>().Off<InViewOfCameraTag>()
            .Absent<TrailerOwnerComponent>();
        host.StepUntil(() => unseen.Count > 0);
        var car = unseen.ToArray()[0];
        Entities.AddIdleState(car, TrafficIdleState.UserCreated);
        var pose = PoseOf(car);
        Entities.Write<LocalTransform>(car).Position = pose.Position + pose.Right * aside + Vector3.UnitY * up;
        Entities.Write<SpeedComponent>(car) = default;
        host.StepFor(2);
        Assert.False(Entities.IsEnabled<InViewOfCameraTag>(car));
        Assert.InRange(FromLane(car), 0, 0.5f);
        Assert.InRange(PoseOf(car).Position.Y - pose.Position.Y, -0.2f, 0.2f);
    }

    /// <summary>Out of view, a car has no physics, so a car with a trailer that was pushed against it used to end up in it.</summary>
    [Theory]
    [InlineData(EntityType.HybridEntityScenePhysics)]
    [InlineData(EntityType.PureEntityCustomPhysics)]
    public void A_car_with_a_trailer_that_is_pushed_out_of_view_stops_at_the_next_car(EntityType type)
    {
        const float gap = 2; // metres
        const float push = 15; // metres per second
        const float touch = 0.6f; // metres by which boxes may overlap
        Load(type);
        var unseen = Entities.Query().All<TrafficTag, HasDriverTag, LocalTransform>().None<InViewOfCameraTag, TrailerEntityTag>();
        var towing = Entities.Query().All<TrafficTag, HasDriverTag, TrailerOwnerComponent>().None<InViewOfCameraTag>()
            .Absent<LongVehicleTag>();
        host.StepUntil(() => towing.Count > 0);
        var car = towing.ToArray()[0];
        var other = unseen.ToArray().First(other => !Entities.Has<TrailerOwnerComponent>(other));
        Entities.AddIdleState(car, TrafficIdleState.UserCreated);
        Entities.AddIdleState(other, TrafficIdleState.UserCreated);
        host.StepFor(3);
        var pose = PoseOf(car);
        var length = Entities.Read<BoundsComponent>(car).Extents.Z + Entities.Read<BoundsComponent>(other).Extents.Z;
        Entities.Write<LocalTransform>(other) = LocalTransform.At(pose.Position + pose.Forward * (length + gap), pose.Rotation);
        host.Step(0.02f);
        if (Entities.TryRead(car, out CarEntityAdapterRef hull))
            hull.GetValue()!.rb!.Velocity = pose.Forward * push;
        else
            Entities.Write<PhysicsVelocity>(car).Linear = pose.Forward * push;
        host.StepFor(3);
        Assert.False(Entities.IsEnabled<InViewOfCameraTag>(other));
        Assert.InRange(Vector3.Distance(PoseOf(car).Position, pose.Position), gap / 2, gap + touch);
    }

    /// <summary>
    /// A car that backed up past its destination used to go on backwards in a curve, until it stood across the street and blocked both
    /// lanes.
    /// </summary>
    [Fact]
    public void A_car_that_backs_up_past_its_point_doesnt_turn_across_the_street()
    {
        const float back = 2, aside = 1.5f, room = 12; // metres
        const float fastest = 7; // metres per second, from which a car stops and backs up before it gives up
        Load(EntityType.HybridEntityScenePhysics);
        var cars = Entities.Query().All<TrafficTag, HasDriverTag, LocalTransform>().None<TrailerEntityTag>();
        var driving = Entities.Query().All<TrafficTag, HasDriverTag, SpeedComponent>().Off<TrafficIdleTag>().None<TrailerEntityTag>();
        host.StepUntil(() => driving.ToArray().Any(CanBackUp));
        var car = driving.ToArray().Where(CanBackUp).MinBy(car => Vector3.Distance(PoseOf(car).Position, CarsTown.Middle));
        var start = PoseOf(car);
        var rear = Entities.Read<BoundsComponent>(car).BackwardPoint(start.Position, start.Forward);
        Entities.Add(
            car,
            new TrafficCustomDestinationComponent
            {
                Destination = rear - start.Forward * back + start.Right * aside,
                VehicleBoundsPoint = VehicleBoundsPoint.BackwardPoint,
                AchieveDistance = 0.5f,
                Flags = DestinationStateFlags.ReverseMovement,
            });
        host.StepUntil(() =>
        {
            Assert.InRange(Vector3.Dot(PoseOf(car).Forward, start.Forward), 0.8f, 1.01f);
            return !Entities.Has<TrafficCustomDestinationComponent>(car);
        });
        Assert.InRange(Vector3.Dot(start.Position - PoseOf(car).Position, start.Forward), back / 2, back * 2);

        bool CanBackUp(Entity car) =>
            Entities.Read<SpeedComponent>(car).Value < fastest
            && cars.ToArray().All(other => other == car || Vector3.Distance(PoseOf(other).Position, PoseOf(car).Position) > room);
    }

    /// <summary>One of four cars blocked the junction only because of the gap that it kept to the next car.</summary>
    [Fact]
    public void Cars_that_wait_for_each_other_in_a_ring_close_up_until_one_can_leave()
    {
        const float patience = 90; // seconds, longer than any light is red, or a queue needs to cross a full junction
        host.Load("Rules", scene => RulesScene.Fill(scene));
        var cars = Entities.Query().All<TrafficTag, HasDriverTag, TrafficStateComponent>().All<LocalTransform>().Off<TrafficIdleTag>();
        Dictionary<Entity, (Vector3 Place, int Since)> standing = [];
        for (var second = 0; second < 180; second++)
        {
            host.StepFor(1);
            foreach (var car in cars.ToArray())
                if (!standing.TryGetValue(car, out var stand) || Vector3.Distance(stand.Place, PoseOf(car).Position) > 1)
                    standing[car] = (PoseOf(car).Position, second);
                else if (!WaitsInItsPlace(car))
                    Assert.InRange(second - stand.Since, 0, patience);
        }
    }

    /// <summary>A parked car that is about to back out lets the whole street go first, which can take longer than a light.</summary>
    static bool WaitsInItsPlace(Entity car)
    {
        const float nearPlace = 3; // metres
        var path = Entities.Read<TrafficPathComponent>(car).CurrentGlobalPathIndex;
        var graph = Entities.Singleton<PathGraphSystem.Singleton>();
        return graph.GetPathNodeData(path, 0).ForwardNodeDirectionType == PathForwardType.Backward
            && Vector3.Distance(graph.GetStartPosition(path), PoseOf(car).Position) < nearPlace;
    }

    void Load(EntityType type)
    {
        SimulationBootstrap bootstrap = null!;
        host.Load("Town", scene => bootstrap = CarsScene.Fill(scene, type));
        host.StepUntil(() => bootstrap.Progress == 1);
        host.StepFor(3);
    }

    static float FromLane(Entity car)
    {
        var lane = Entities.Read<TrafficPathComponent>(car).CurrentGlobalPathIndex;
        var place = PoseOf(car).Position;
        return Vector3.Distance(Entities.Singleton<PathGraphSystem.Singleton>().GetClosestPoint(lane, place), place);
    }

    static LocalTransform PoseOf(Entity car) => Entities.Read<LocalTransform>(car);

    static Vector3 Up(Entity car) => Vector3.Transform(Vector3.UnitY, PoseOf(car).Rotation);
}
