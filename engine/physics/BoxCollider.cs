/*
 * Describes a box along the object's axes and queues the collider again whenever its centre or
 * size is set.
 */
using System.Numerics;
using Jitter2.Collision.Shapes;

namespace Streethaul.Engine;

public sealed class BoxCollider : Collider
{
    const float Thinnest = 0.01f;
    Vector3 center, size = Vector3.One;

    public Vector3 Center { get => center; set => Set(ref center, value); }
    public Vector3 Size { get => size; set => Set(ref size, value); }

    public override Bounds Bounds => new(center, size);

    internal override (Vector3 Offset, Quaternion Turn) Placement => (center, Quaternion.Identity);

    /// <summary>
    /// Negative scales and flat boxes still give positive sides: size (2, 0, 1) with scale (-1, 1,
    /// 1) becomes (2, 0.01, 1).
    /// </summary>
    internal override RigidBodyShape MakeShape(Vector3 scale) =>
        new BoxShape(Vector3.Max(Vector3.Abs(size * scale), new Vector3(Thinnest)).ToJitter());
}
