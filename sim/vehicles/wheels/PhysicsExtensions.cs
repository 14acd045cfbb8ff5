namespace Streethaul.Sim.Vehicles.Wheels;

/// <summary>Changes and reads the velocities of physics bodies.</summary>
public static class PhysicsExtensions
{
    // Methods for accelerations add a change of velocity as it is. The caller has already taken mass and time into account.

    public static void ApplyLinearAcceleration(ref this PhysicsVelocity velocity, Vector3 delta) => velocity.Linear += delta;

    /// <param name="delta">The change of rotation speed about the body's own axes.</param>
    public static void ApplyAngularAcceleration(ref this PhysicsVelocity velocity, Vector3 delta) => velocity.Angular += delta;

    public static void ApplyAcceleration(
        ref this PhysicsVelocity velocity,
        in PhysicsMass mass,
        in LocalTransform transform,
        Vector3 delta,
        Vector3 point)
    {
        velocity.Linear += delta;
        velocity.Angular += TurnOf(mass, transform, delta, point);
    }

    /// <param name="impulse">In newton seconds.</param>
    public static void ApplyImpulse(
        ref this PhysicsVelocity velocity,
        in PhysicsMass mass,
        in LocalTransform transform,
        Vector3 impulse,
        Vector3 point)
    {
        velocity.Linear += impulse * mass.InverseMass;
        velocity.Angular += mass.InverseInertia * TurnOf(mass, transform, impulse, point);
    }

    /// <param name="impulse">In newton metre seconds, about the body's own axes.</param>
    public static void ApplyAngularImpulse(ref this PhysicsVelocity velocity, in PhysicsMass mass, Vector3 impulse) =>
        velocity.Angular += mass.InverseInertia * impulse;

    /// <summary>The velocity of a point of the body.</summary>
    public static Vector3 GetLinearVelocity(
        in this PhysicsVelocity velocity,
        in PhysicsMass mass,
        in LocalTransform transform,
        Vector3 point) =>
        velocity.Linear
        + Vector3.Cross(Vector3.Transform(velocity.Angular, transform.Rotation), point - WorldCenterOfMass(mass, transform));

    /// <summary>The rotational part of a push at a point, about the body's own axes.</summary>
    static Vector3 TurnOf(in PhysicsMass mass, in LocalTransform transform, Vector3 push, Vector3 point) =>
        Vector3.Transform(Vector3.Cross(point - WorldCenterOfMass(mass, transform), push), Quaternion.Inverse(transform.Rotation));

    static Vector3 WorldCenterOfMass(in PhysicsMass mass, in LocalTransform transform) =>
        transform.Position + Vector3.Transform(mass.CenterOfMass, transform.Rotation);
}
