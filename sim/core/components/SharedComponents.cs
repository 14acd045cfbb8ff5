namespace Streethaul.Sim;

/// <summary>Enabled while the entity is alive. A deadly hit disables it.</summary>
public struct AliveTag;

/// <summary>Enabled by a hit that the entity survives. The system that shows the reaction disables it.</summary>
public struct ProcessHitReactionTag;

/// <summary>Linear velocity in metres a second. Written by whatever moves the entity.</summary>
public struct VelocityComponent
{
    public Vector3 Value;
}

/// <summary>The entity's bounding box in local coordinates; z is its length.</summary>
public struct BoundsComponent
{
    /// <summary>Half the size.</summary>
    public Vector3 Extents;
    public Vector3 Center;

    public readonly Bounds Bounds => new(Center, Extents * 2);

    public Vector3 Size
    {
        readonly get => Extents * 2;
        set => Extents = value * 0.5f;
    }

    /// <summary>The middle of the front, for an entity at this position that faces in this direction.</summary>
    public readonly Vector3 ForwardPoint(Vector3 position, Vector3 forward) => position + forward * Extents.Z;
    public readonly Vector3 BackwardPoint(Vector3 position, Vector3 forward) => position - forward * Extents.Z;
}
