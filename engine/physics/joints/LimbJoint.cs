using System.Numerics;
using Jitter2.Dynamics;
using Jitter2.Dynamics.Constraints;
using Jitter2.LinearMath;

namespace Streethaul.Engine;

/// <summary>
/// Connects a bone's body to that of a bone above it, at the bone's origin. The limits are measured from the rest pose, in which both
/// bodies have the same axes. The bodies may stand in any pose when they are connected.
/// </summary>
public abstract class LimbJoint : Joint
{
    /// <summary>The bone's start in the other body's space, in the rest pose.</summary>
    public Vector3 ConnectedAnchor;

    /// <summary>Moves both bodies to the rest pose for a moment, since the library measures limits from the current pose.</summary>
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

/// <summary>A knee or an elbow, which bends about one axis.</summary>
public sealed class HingeJoint : LimbJoint
{
    public Vector3 Axis = Vector3.UnitX;

    public float From, To = 140; // degrees about the axis

    private protected override void Limit(RigidBody own, RigidBody other) =>
        Add<HingeAngle>(other, own).Initialize(Axis.ToJitter(), AngularLimit.FromDegree(From, To));
}

/// <summary>A hip, a shoulder or the neck. The bone swings within a cone and rotates about its own axis.</summary>
public sealed class SwingJoint : LimbJoint
{
    /// <summary>The direction of the bone in the rest pose.</summary>
    public Vector3 Bone = -Vector3.UnitY;

    /// <summary>The direction of the cone's middle. It may differ from the bone's: a thigh swings farther forward than back.</summary>
    public Vector3 Middle = -Vector3.UnitY;

    /// <summary>The cone's angle in degrees.</summary>
    public float Swing = 45;

    /// <summary>How far the bone can turn about its own axis, in degrees.</summary>
    public float Twist = 30;

    private protected override void Limit(RigidBody own, RigidBody other)
    {
        Add<ConeLimit>(own, other).Initialize(Bone.ToJitter(), Vector3.Normalize(Middle).ToJitter(), AngularLimit.FromDegree(0, Swing));
        Add<TwistAngle>(own, other).Initialize(Bone.ToJitter(), Bone.ToJitter(), AngularLimit.FromDegree(-Twist, Twist));
    }
}
