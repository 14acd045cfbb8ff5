using System.Numerics;
using Streethaul.Engine;

namespace Streethaul.Entities;

// The components of an entity with a physics body. Baking a Body adds them.

/// <summary>A body's velocity. Written by the physics after each step. Systems that write it before a step move the body.</summary>
public struct PhysicsVelocity
{
    /// <summary>Metres per second.</summary>
    public Vector3 Linear;

    /// <summary>Radians per second about the body's own axes.</summary>
    public Vector3 Angular;
}

/// <summary>A body's mass and inertia. The axes of inertia are the body's own axes.</summary>
public struct PhysicsMass
{
    public Vector3 CenterOfMass;
    public float InverseMass;

    /// <summary>
    /// The inverse of the inertia about each axis. 0 stops all rotation about the axis. The body must be upright for that, because the
    /// physics can only stop rotation about the world's axes.
    /// </summary>
    public Vector3 InverseInertia;

    internal readonly FrozenAxes Frozen =>
        (InverseInertia.X == 0 ? FrozenAxes.RotationX : 0)
        | (InverseInertia.Y == 0 ? FrozenAxes.RotationY : 0)
        | (InverseInertia.Z == 0 ? FrozenAxes.RotationZ : 0);

    /// <summary>The values for a solid box.</summary>
    public static PhysicsMass OfBox(Vector3 size, float mass, Vector3 centerOfMass)
    {
        var square = size * size * (mass / 12);
        return new PhysicsMass
        {
            CenterOfMass = centerOfMass,
            InverseMass = 1 / mass,
            InverseInertia = Vector3.One / new Vector3(square.Y + square.Z, square.X + square.Z, square.X + square.Y),
        };
    }
}

/// <summary>
/// Which physics world simulates a body: 0 is the host's. With any other number the body isn't simulated, and nothing collides with it.
/// </summary>
public record struct PhysicsWorldIndex(int Value)
{
    public static PhysicsWorldIndex Simulated => new(0);
    public static PhysicsWorldIndex Parked => new(10);
}

/// <summary>The shape of an entity's body. All copies of a template share it.</summary>
public record struct PhysicsCollider(BodyForm Value);

/// <summary>
/// The invisible scene object that carries the entity's body. Null while the body isn't simulated. Written by the physics.
/// </summary>
public record struct PhysicsBody(SceneObject? Value);

/// <summary>How quickly the velocity falls. With 1, about a third of it is left after a second.</summary>
public struct PhysicsDamping
{
    public float Linear, Angular;
}

/// <summary>A factor for gravity. Without this component, it is 1.</summary>
public struct PhysicsGravityFactor
{
    public float Value;
}
