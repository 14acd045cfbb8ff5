using System.Numerics;

namespace Streethaul.Driving;

/// <summary>Removes most of a body's sideways velocity in every physics step, so that it hardly slides.</summary>
public sealed class TrailerResistSidewaysForce : SceneComponent
{
    const float KeptShare = 0.2f;

    public Body rigidbodyReference = null!;

    protected override void FixedStep()
    {
        var side = Transform.Right;
        var velocity = rigidbodyReference.Velocity;
        rigidbodyReference.Velocity = velocity - side * (Vector3.Dot(velocity, side) * (1 - KeptShare));
    }
}
