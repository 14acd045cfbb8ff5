using System.Numerics;
using Jitter2.Dynamics;
using Jitter2.Dynamics.Constraints;
using Jitter2.LinearMath;

namespace Streethaul.Engine;

/// <summary>
/// Connects two bodies at one point, about which they can rotate. The limits for yaw, pitch and roll are degrees from
/// the pose in which they are connected.
/// </summary>
public sealed class BallJoint : Joint
{
    /// <summary>The joint's position in this body's space.</summary>
    public Vector3 Anchor;

    /// <summary>The joint's position in the other body's space.</summary>
    public Vector3 ConnectedAnchor;

    public float YawLimit = 180, PitchLimit = 90, RollLimit = 90;

    /// <summary>A factor for the other body's mass at this joint. It is only stored: the solver doesn't need it.</summary>
    public float MassScale = 1;

    private protected override void Make(RigidBody a, RigidBody b)
    {
        var own = Own!;
        var other = ConnectedBody!;
        var pin = Add<BallSocket>(a, b);
        pin.Initialize((other.Position + Vector3.Transform(ConnectedAnchor, other.Rotation)).ToJitter());
        pin.Anchor1 = (own.Position + Vector3.Transform(Anchor, own.Rotation)).ToJitter();
        var yaw = Add<TwistAngle>(a, b);
        yaw.Initialize(Up(own), Up(other), AngularLimit.FromDegree(-YawLimit, YawLimit));
        var tilt = Add<EllipticalConeLimit>(a, b);
        tilt.Initialize(Up(own), Up(other), Vector3.Transform(Vector3.UnitZ, own.Rotation).ToJitter(),
            AngularLimit.FromDegree(0, PitchLimit), AngularLimit.FromDegree(0, RollLimit));
        // With the library's default softness, a heavy trailer would swing up.
        pin.Softness = yaw.Softness = tilt.Softness = 0;
    }

    static JVector Up(Body body) => Vector3.Transform(Vector3.UnitY, body.Rotation).ToJitter();
}
