namespace Streethaul.Sim;

/// <summary>Enabled while the entity lives. A deadly hit switches it off.</summary>
public struct AliveTag;

/// <summary>Enabled by a hit that its entity survives; whoever shows the reaction switches it off again.</summary>
public struct ProcessHitReactionTag;

/// <summary>Linear velocity in metres a second. Written by whatever moves the entity.</summary>
public struct VelocityComponent
{
    public Vector3 Value;
}

/// <summary>The entity's box in its own axes, z along its length.</summary>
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

    /// <summary>The front end of something that stands here and looks there.</summary>
    public readonly Vector3 ForwardPoint(Vector3 position, Vector3 forward) => position + forward * Extents.Z;
    public readonly Vector3 BackwardPoint(Vector3 position, Vector3 forward) => position - forward * Extents.Z;
}
