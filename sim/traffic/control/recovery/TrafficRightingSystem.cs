using Streethaul.Engine;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// Turns cars back onto their wheels that have lain on their side or roof for a while, and lifts cars
/// that a collision has pressed into the ground. Otherwise they would block the street.
/// </summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
public sealed class TrafficRightingSystem : EntitySystem
{
    /// <summary>Cosine of the tilt below which a car has tipped over, and above which its weight brings it back onto its wheels.</summary>
    const float Lies = 0.6f, Stands = 0.9f;

    /// <summary>Metres below its lane at which a car's wheels no longer move it, and metres per second below which it stands.</summary>
    const float TooDeep = 0.15f, StandingSpeed = 0.1f;
    const double Patience = 5; // seconds

    /// <summary>Radians per second, and metres per second.</summary>
    const float Roll = 2, Lift = 0.7f;

    readonly Dictionary<Entity, double> stuckSince = [];
    readonly List<Entity> free = [];
    IntervalTimer checks = new(seconds: 0.5);
    Query cars = null!;

    protected override void OnCreate() => RunsOnlyWith(cars = Entities.Query()
        .All<TrafficTag, LocalTransform, SpeedComponent>()
        .All<TrafficPathComponent>()
        .Any<PhysicsVelocity, CarEntityAdapterRef>()
        .Absent<TrainTag>());

    protected override void OnUpdate()
    {
        if (checks.TryRestart(World.Time.ElapsedTime))
            FindStuckCars();
        foreach (var (car, since) in stuckSince)
            if (!Entities.TryRead(car, out LocalTransform pose)
                || Up(pose).Y > Stands && !IsSunk(pose, Entities.Read<TrafficPathComponent>(car)))
                free.Add(car);
            else if (World.Time.ElapsedTime - since > Patience)
                Help(car, pose);
        foreach (var car in free)
            stuckSince.Remove(car);
        free.Clear();
    }

    void FindStuckCars()
    {
        foreach (var chunk in cars)
        {
            var poses = chunk.Read<LocalTransform>();
            var speeds = chunk.Read<SpeedComponent>();
            var paths = chunk.Read<TrafficPathComponent>();
            foreach (var i in chunk)
                if (Up(poses[i]).Y < Lies || speeds[i].ValueAbs < StandingSpeed && IsSunk(poses[i], paths[i]))
                    stuckSince.TryAdd(chunk.Entities[i], World.Time.ElapsedTime);
        }
    }

    static Vector3 Up(in LocalTransform pose) => Vector3.Transform(Vector3.UnitY, pose.Rotation);

    static bool IsSunk(in LocalTransform pose, in TrafficPathComponent path) =>
        RevertTrafficCulledPhysicsSystem.Depth(pose, path) > TooDeep;

    void Help(Entity car, in LocalTransform pose)
    {
        var up = Up(pose);
        var turn = up.Y > Stands ? Vector3.Zero : Vector3.Cross(up, Vector3.UnitY).Normalized() * Roll;
        if (up.Y < -Stands)
            turn = pose.Forward * Roll;
        var body = Entities.TryRead(car, out CarEntityAdapterRef hull) ? hull.GetValue()?.rb : null;
        var depth = RevertTrafficCulledPhysicsSystem.Depth(pose, Entities.Read<TrafficPathComponent>(car));
        if (depth > TooDeep)
        {
            var higher = pose.Position + Vector3.UnitY * MathF.Min(depth, Lift * World.Time.DeltaTime);
            body?.MoveTo(higher, pose.Rotation);
            Entities.Write<LocalTransform>(car).Position = higher;
        }
        if (body is not null)
        {
            body.AngularVelocity = turn;
            body.Velocity = Vector3.UnitY * Lift;
        }
        else if (Entities.Has<PhysicsVelocity>(car))
        {
            Entities.Write<PhysicsVelocity>(car) = new PhysicsVelocity
            {
                Linear = Vector3.UnitY * Lift,
                Angular = Vector3.Transform(turn, Quaternion.Inverse(pose.Rotation))
            };
        }
    }
}
