using System.Numerics;
using Streethaul.Engine;

namespace Streethaul.Entities;

// What makes an entity a body. All of them come with baking a Body.

/// <summary>How a body moves. Written by the physics after each step; whoever writes it before a step steers the body.</summary>
public struct PhysicsVelocity
{
    /// <summary>Metres a second.</summary>
    public Vector3 Linear;

    /// <summary>Radians a second about the body's own axes.</summary>
    public Vector3 Angular;
}

/// <summary>How a body answers to pushes. Its axes of inertia are its own.</summary>
public struct PhysicsMass
{
    public Vector3 CenterOfMass;
    public float InverseMass;

    /// <summary>0 for an axis about which nothing turns the body. That holds as long as the body stands upright.</summary>
    public Vector3 InverseInertia;

    internal readonly FrozenAxes Frozen =>
        (InverseInertia.X == 0 ? FrozenAxes.RotationX : 0)
        | (InverseInertia.Y == 0 ? FrozenAxes.RotationY : 0)
        | (InverseInertia.Z == 0 ? FrozenAxes.RotationZ : 0);

    /// <summary>A solid box.</summary>
    public static PhysicsMass OfBox(Vector3 size, float mass, Vector3 centerOfMass)
    {
        Vector3 square = size * size * (mass / 12);
        return new PhysicsMass
        {
            CenterOfMass = centerOfMass,
            InverseMass = 1 / mass,
            InverseInertia = Vector3.One / new Vector3(square.Y + square.Z, square.X + square.Z, square.X + square.Y),
        };
    }
}

/// <summary>Which physics world simulates a body: 0 is the host's. Any other number parks it, so that nothing touches it.</summary>
public record struct PhysicsWorldIndex(int Value)
{
    public static PhysicsWorldIndex Simulated => new(0);
    public static PhysicsWorldIndex Parked => new(10);
}

/// <summary>What can be run into. All entities of a template share it.</summary>
public record struct PhysicsCollider(BodyForm Value);

/// <summary>
/// The unseen scene object that carries the entity's body while it is simulated; null while it is parked. Written by the physics.
/// </summary>
public record struct PhysicsBody(SceneObject? Value);

/// <summary>Part of the velocity that is lost in a second.</summary>
public struct PhysicsDamping
{
    public float Linear, Angular;
}

/// <summary>How strongly gravity pulls the body. Without it, as usual.</summary>
public struct PhysicsGravityFactor
{
    public float Value;
}
