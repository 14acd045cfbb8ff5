using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Streethaul.Engine;

/// <summary>A collider's shape at its position on a physics body.</summary>
sealed class ColliderShape(Collider collider, RigidBodyShape shape, JVector offset, JMatrix turn) : TransformedShape(shape, offset, turn)
{
    public Collider Collider => collider;
    public int LayerBit { get; } = 1 << collider.Object.Layer;
}
