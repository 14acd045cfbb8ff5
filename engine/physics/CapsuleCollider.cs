using System.Numerics;
using Jitter2.Collision.Shapes;

namespace Streethaul.Engine;

/// <summary>A rounded post along the object's y axis; with a height of twice the radius it is a ball.</summary>
public sealed class CapsuleCollider : Collider
{
    Vector3 center;
    float radius = 0.5f, height = 2;

    public Vector3 Center
    {
        get => center;
        set
        {
            center = value;
            Changed();
        }
    }

    public float Radius
    {
        get => radius;
        set
        {
            radius = value;
            Changed();
        }
    }

    /// <summary>From tip to tip.</summary>
    public float Height
    {
        get => height;
        set
        {
            height = value;
            Changed();
        }
    }

    /// <summary>Lays it along the x axis. Only for objects that are scaled alike in all directions.</summary>
    public bool Lies
    {
        get;
        set
        {
            field = value;
            Changed();
        }
    }

    internal override (Vector3 Offset, Quaternion Turn) Placement => (center, Lies ? Rotations.Euler(0, 0, 90) : Quaternion.Identity);

    internal override RigidBodyShape MakeShape(Vector3 scale)
    {
        scale = Vector3.Abs(scale);
        var scaledRadius = Math.Max(0.01f, radius * Math.Max(scale.X, scale.Z));
        var middle = Math.Max(0, height * scale.Y - 2 * scaledRadius);
        return middle > 0 ? new CapsuleShape(scaledRadius, middle) : new SphereShape(scaledRadius);
    }
}
