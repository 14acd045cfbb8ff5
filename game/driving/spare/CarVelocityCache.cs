using System.Numerics;

namespace Streethaul.Driving;

/// <summary>
/// Remembers how its object's body moved before the latest physics step, because a contact is reported only after it has slowed the body.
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
