using System.Numerics;

namespace Streethaul.Driving;

/// <summary>
/// Pushes the vehicle down on the side whose spring is less compressed, and up on the other, so that it leans less in a bend.
/// </summary>
public sealed class TruckAntiRollBar : SceneComponent
{
    public const float DEFAULT_ANTI_ROLL_FORCE = 8000;

    public SuspensionWheel leftWheel = null!, rightWheel = null!;

    /// <summary>Force in newtons when one wheel hangs freely and the other is fully compressed.</summary>
    public float antiRollForce = DEFAULT_ANTI_ROLL_FORCE;

    protected override void FixedStep()
    {
        if (!leftWheel.IsGrounded && !rightWheel.IsGrounded)
            return;
        var force = (Travel(leftWheel) - Travel(rightWheel)) * antiRollForce;
        Push(leftWheel, -force);
        Push(rightWheel, force);
    }

    /// <summary>0 when the spring is fully compressed, 1 when the wheel hangs freely.</summary>
    static float Travel(SuspensionWheel wheel) => wheel.IsGrounded ? (wheel.Travel - wheel.Compression) / wheel.Travel : 1;

    void Push(SuspensionWheel wheel, float force)
    {
        if (!wheel.IsGrounded || wheel.Body is not { } body)
            return;
        var up = Vector3.Transform(Vector3.UnitY, wheel.Transform.Rotation);
        body.AddImpulse(up * (force * Host.Time.FixedDelta), wheel.Transform.Position);
    }
}
