using System.Numerics;
using Jitter2.Collision.Shapes;

namespace Streethaul.Engine;

/// <summary>A cylinder with round ends along the object's y axis, or a ball.</summary>
public sealed class CapsuleCollider : Collider
{
    Vector3 center;
    float radius = 0.5f, height = 2;

    public Vector3 Center { get => center; set => Set(ref center, value); }
    public float Radius { get => radius; set => Set(ref radius, value); }

    /// <summary>The whole height, including the round ends.</summary>
    public float Height { get => height; set => Set(ref height, value); }

    /// <summary>Whether it is a ball, whose height doesn't count.</summary>
    public bool IsBall { get; set => Set(ref field, value); }

    /// <summary>Whether the capsule lies along the x axis instead. Only for objects whose scale is the same in all directions.</summary>
    public bool IsLying { get; set => Set(ref field, value); }

    public override Bounds Bounds
    {
        get
        {
            var width = 2 * radius;
            var length = IsBall ? width : MathF.Max(width, height);
            return new(center, IsLying ? new(length, width, width) : new(width, length, width));
        }
    }

    internal override (Vector3 Offset, Quaternion Turn) Placement => (center, IsLying ? Rotations.Euler(0, 0, 90) : Quaternion.Identity);

    internal override RigidBodyShape MakeShape(Vector3 scale)
    {
        scale = Vector3.Abs(scale);
        var scaledRadius = Math.Max(0.01f, radius * Math.Max(scale.X, scale.Z));
        var middle = IsBall ? 0 : Math.Max(0, height * scale.Y - 2 * scaledRadius);
        return middle > 0 ? new CapsuleShape(scaledRadius, middle) : new SphereShape(scaledRadius);
    }
}
