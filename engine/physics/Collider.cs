using System.Numerics;

namespace Streethaul.Engine;

/// <summary>A shape that things run into. Without a <see cref="Body"/> above it, it stands still.</summary>
public abstract class Collider : Component
{
    /// <summary>Lets everything pass and only reports who came in.</summary>
    public bool IsTrigger { get; set; }
}

public sealed class BoxCollider : Collider
{
    public Vector3 Center { get; set; }
    public Vector3 Size { get; set; } = Vector3.One;
}

public sealed class MeshCollider : Collider
{
    public Mesh? Mesh { get; set; }
}

/// <summary>What one component learns of a hit, after the physics step that solved it.</summary>
/// <param name="RelativeVelocity">The other's velocity minus this one's before the hit, metres a second.</param>
public readonly record struct Contact(Collider Own, Collider Other, Vector3 Point, Vector3 Normal, Vector3 RelativeVelocity, float Impulse);
