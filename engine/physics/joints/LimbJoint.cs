using System.Numerics;
using Jitter2.Dynamics;
using Jitter2.Dynamics.Constraints;
using Jitter2.LinearMath;

namespace Streethaul.Engine;

/// <summary>
/// Joins a bone's body to that of a bone above it, at the bone's own origin. Its limits count from the rest
/// pose, in which both bodies have the same axes, however they stand when the joint begins to hold.
/// </summary>
public abstract class LimbJoint : Joint
{
    /// <summary>Where the bone begins, in the other body's space at rest.</summary>
    public Vector3 ConnectedAnchor;

    /// <summary>Limits are measured from how the bodies stand when they are set, so both are at rest for that moment.</summary>
    private protected sealed override void Make(RigidBody a, RigidBody b)
    {
        var pose = (a.Data.Position, a.Data.Orientation);
        var otherPose = (b.Data.Position, b.Data.Orientation);
        a.Data.Position = Own!.CenterOfMass.ToJitter();
        a.Data.Orientation = JQuaternion.Identity;
        b.Data.Position = (ConnectedBody!.CenterOfMass - ConnectedAnchor).ToJitter();
        b.Data.Orientation = JQuaternion.Identity;
        Add<BallSocket>(a, b).Initialize(JVector.Zero);
        Limit(a, b);
        (a.Data.Position, a.Data.Orientation) = pose;
        (b.Data.Position, b.Data.Orientation) = otherPose;
    }

    private protected abstract void Limit(RigidBody own, RigidBody other);
}

/// <summary>A knee or an elbow: it bends about one axis.</summary>
public sealed class HingeJoint : LimbJoint
{
    public Vector3 Axis = Vector3.UnitX;

    /// <summary>Degrees about the axis.</summary>
    public float From, To = 140;

    private protected override void Limit(RigidBody own, RigidBody other) =>
        Add<HingeAngle>(other, own).Initialize(Axis.ToJitter(), AngularLimit.FromDegree(From, To));
}

/// <summary>A hip, a shoulder or the neck: the bone swings within a cone and turns about itself.</summary>
public sealed class SwingJoint : LimbJoint
{
    /// <summary>Along the bone at rest.</summary>
    public Vector3 Bone = -Vector3.UnitY;

    /// <summary>The middle of the cone: a thigh swings farther forward than back.</summary>
    public Vector3 Middle = -Vector3.UnitY;

    /// <summary>Degrees.</summary>
    public float Swing = 45, Twist = 30;

    private protected override void Limit(RigidBody own, RigidBody other)
    {
        Add<ConeLimit>(own, other).Initialize(Bone.ToJitter(), Vector3.Normalize(Middle).ToJitter(), AngularLimit.FromDegree(0, Swing));
        Add<TwistAngle>(own, other).Initialize(Bone.ToJitter(), Bone.ToJitter(), AngularLimit.FromDegree(-Twist, Twist));
    }
}
