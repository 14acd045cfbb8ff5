using Streethaul.Engine;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// A car lies on its side or roof, and is turned back onto its wheels. Or a collision has pressed it into the ground, and it is lifted.
/// Otherwise it would block the street.
/// </summary>
sealed class SetUpright(EntityWorld world, double after) : Remedy(world, after)
{
    /// <summary>Cosine of the tilt below which a car has tipped over.</summary>
    const float Lies = 0.6f;

    /// <summary>Cosine of the tilt above which a car's weight brings it back onto its wheels.</summary>
    const float Stands = 0.9f;

    /// <summary>Metres below its lane at which a car's wheels no longer move it.</summary>
    const float TooDeep = 0.15f;

    const float Roll = 2; // radians per second
    const float Lift = 0.7f; // metres per second

    readonly List<Entity> rising = [];
    readonly Query cars = world.Entities.Query()
        .All<TrafficTag, LocalTransform, SpeedComponent>()
        .All<TrafficPathComponent>()
        .Any<PhysicsVelocity, CarEntityAdapterRef>()
        .Absent<TrainTag>();

    protected override void Find(double now)
    {
        foreach (var chunk in cars)
        {
            var poses = chunk.Read<LocalTransform>();
            var speeds = chunk.Read<SpeedComponent>();
            var paths = chunk.Read<TrafficPathComponent>();
            foreach (var i in chunk)
                if (Up(poses[i]).Y < Lies || speeds[i].Stands && IsSunk(poses[i], paths[i]))
                    Note(chunk.Entities[i], now);
        }
    }

    static Vector3 Up(in LocalTransform pose) => Vector3.Transform(Vector3.UnitY, pose.Rotation);

    static bool IsSunk(in LocalTransform pose, in TrafficPathComponent path) =>
        RevertTrafficCulledPhysicsSystem.Depth(pose, path) > TooDeep;

    protected override bool Help(Entity car, in Trouble trouble)
    {
        if (!rising.Contains(car))
            rising.Add(car);
        return true;
    }

    internal override void Continue()
    {
        for (var i = rising.Count - 1; i >= 0; i--)
            if (!Entities.TryRead(rising[i], out LocalTransform pose)
                || Up(pose).Y > Stands && !IsSunk(pose, Entities.Read<TrafficPathComponent>(rising[i])))
                rising.RemoveAt(i);
            else
                Raise(rising[i], pose);
    }

    internal override bool IsMoving(Entity car) => rising.Contains(car);

    void Raise(Entity car, in LocalTransform pose)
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
