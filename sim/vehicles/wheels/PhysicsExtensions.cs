namespace Streethaul.Sim.Vehicles.Wheels;

/// <summary>Changes how bodies move.</summary>
public static class PhysicsExtensions
{
    // These take changes of speed: whoever calls them has divided by the mass already.

    public static void ApplyLinearAcceleration(ref this PhysicsVelocity velocity, Vector3 delta) => velocity.Linear += delta;

    /// <param name="delta">About the body's own axes.</param>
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

    /// <param name="impulse">Newton seconds.</param>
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

    /// <param name="impulse">Newton metre seconds about the body's own axes.</param>
    public static void ApplyAngularImpulse(ref this PhysicsVelocity velocity, in PhysicsMass mass, Vector3 impulse) =>
        velocity.Angular += mass.InverseInertia * impulse;

    /// <summary>How fast a point of the body moves.</summary>
    public static Vector3 GetLinearVelocity(
        in this PhysicsVelocity velocity,
        in PhysicsMass mass,
        in LocalTransform transform,
        Vector3 point) =>
        velocity.Linear
        + Vector3.Cross(Vector3.Transform(velocity.Angular, transform.Rotation), point - WorldCenterOfMass(mass, transform));

    /// <summary>About the body's own axes.</summary>
    static Vector3 TurnOf(in PhysicsMass mass, in LocalTransform transform, Vector3 push, Vector3 point) =>
        Vector3.Transform(Vector3.Cross(point - WorldCenterOfMass(mass, transform), push), Quaternion.Inverse(transform.Rotation));

    static Vector3 WorldCenterOfMass(in PhysicsMass mass, in LocalTransform transform) =>
        transform.Position + Vector3.Transform(mass.CenterOfMass, transform.Rotation);
}
