using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Streethaul.Engine;

/// <summary>A collider's shape at its position on a physics body.</summary>
sealed class ColliderShape(Collider collider, RigidBodyShape shape, JVector offset, JMatrix turn) : TransformedShape(shape, offset, turn)
{
    public Collider Collider => collider;
    public int LayerBit { get; } = 1 << collider.Object.Layer;

    /// <summary>
    /// PERF: asks the inner shape, because a box or a ball calculates the hit directly. Otherwise the solver would search for it step by
    /// step.
    /// </summary>
    public override bool LocalRayCast(in JVector origin, in JVector direction, out JVector normal, out float lambda)
    {
        var from = JVector.TransposedTransform(origin - Translation, Transformation);
        var along = JVector.TransposedTransform(direction, Transformation);
        var hits = OriginalShape.LocalRayCast(from, along, out normal, out lambda);
        normal = JVector.Transform(normal, Transformation);
        return hits;
    }
}
