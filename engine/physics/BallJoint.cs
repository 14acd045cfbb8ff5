using System.Numerics;
using Jitter2;
using Jitter2.Dynamics.Constraints;
using Jitter2.LinearMath;

namespace Streethaul.Engine;

/// <summary>
/// Hangs the body of its object on another one: both turn freely about one point, within limits for yaw, pitch and roll in
/// degrees. The two bodies pass through each other.
/// </summary>
public sealed class BallJoint : Component
{
    Body? own, other;
    BallSocket? pin;
    TwistAngle? yaw;
    EllipticalConeLimit? tilt;

    /// <summary>In the own body's space.</summary>
    public Vector3 Anchor;

    /// <summary>In the other body's space.</summary>
    public Vector3 ConnectedAnchor;

    public float YawLimit = 180, PitchLimit = 90, RollLimit = 90;

    /// <summary>How much heavier than usual the other body was meant to count. The solver holds the joint without it.</summary>
    public float MassScale = 1;

    public Body? ConnectedBody
    {
        get => other;
        set
        {
            Release();
            other = value;
            own = Object.GetInParents<Body>();
            if (own is null || other is null) return;
            own.Joined.Add(other);
            other.Joined.Add(own);
        }
    }

    void Release()
    {
        own?.Joined.Remove(other!);
        other?.Joined.Remove(own!);
        RemoveConstraints();
        (own, other) = (null, null);
    }

    /// <summary>Makes the constraints once both bodies take part, and again after one of them was away.</summary>
    internal void Renew(World solver)
    {
        if (own?.Rigid is not { } a || other?.Rigid is not { } b) return;
        if (pin is { IsValid: true } && pin.Body1 == a && pin.Body2 == b) return;
        var at = (other.Position + Vector3.Transform(ConnectedAnchor, other.Rotation)).ToJitter();
        pin = solver.CreateConstraint<BallSocket>(a, b);
        pin.Initialize(at);
        pin.Anchor1 = (own.Position + Vector3.Transform(Anchor, own.Rotation)).ToJitter();
        yaw = solver.CreateConstraint<TwistAngle>(a, b);
        yaw.Initialize(Up(own), Up(other), AngularLimit.FromDegree(-YawLimit, YawLimit));
        tilt = solver.CreateConstraint<EllipticalConeLimit>(a, b);
        tilt.Initialize(Up(own), Up(other), Vector3.Transform(Vector3.UnitZ, own.Rotation).ToJitter(),
            AngularLimit.FromDegree(0, PitchLimit), AngularLimit.FromDegree(0, RollLimit));
        // the library's soft joints let a heavy trailer swing up
        pin.Softness = yaw.Softness = tilt.Softness = 0;
    }

    static JVector Up(Body body) => Vector3.Transform(Vector3.UnitY, body.Rotation).ToJitter();

    void RemoveConstraints()
    {
        var solver = PhysicsWorld.Of(Host).Solver;
        if (pin is { IsValid: true }) solver.Remove(pin);
        if (yaw is { IsValid: true }) solver.Remove(yaw);
        if (tilt is { IsValid: true }) solver.Remove(tilt);
        (pin, yaw, tilt) = (null, null, null);
    }

    protected internal override void Attached() => PhysicsWorld.Of(Host).Bodies.Add(this);

    protected internal override void Detached()
    {
        Release();
        PhysicsWorld.Of(Host).Bodies.Remove(this);
    }
}
