using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Streethaul.Engine;

/// <summary>A collider's shape at its position on a physics body.</summary>
sealed class ColliderShape(Collider collider, RigidBodyShape shape, JVector offset, JMatrix turn) : TransformedShape(shape, offset, turn)
{
    public Collider Collider => collider;
    public int LayerBit { get; } = 1 << collider.Object.Layer;

    /// <summary>
    /// Lets the inner shape answer. A box or a ball calculates the hit, for which the solver would otherwise search step by step.
    /// </summary>
    public override bool LocalRayCast(in JVector origin, in JVector direction, out JVector normal, out float lambda)
    {
        var from = JVector.TransposedTransform(origin - Translation, Transformation);
        var along = JVector.TransposedTransform(direction, Transformation);
        bool hits = OriginalShape.LocalRayCast(from, along, out normal, out lambda);
        normal = JVector.Transform(normal, Transformation);
        return hits;
    }
}
