using System.Numerics;

namespace Streethaul.Driving;

/// <summary>
/// How its object's body moved before the latest step of the physics: a contact is told of only after it has slowed the body.
/// </summary>
public sealed class CarVelocityCache : SceneComponent
{
    Body body = null!;

    public Vector3 LastVelocity { get; private set; }
    public Vector3 LastAngularVelocity { get; private set; }

    protected override void Wake() => body = Object.Get<Body>()!;

    protected override void FixedStep()
    {
        LastVelocity = body.Velocity;
        LastAngularVelocity = body.AngularVelocity;
    }
}
