using System.Numerics;

namespace Streethaul.Engine;

/// <summary>Bends a knee or an elbow so that the end of the limb reaches a given position.</summary>
/// <param name="Upper">The rotation of the upper bone from hanging straight down. Lower is the rotation of the lower bone.</param>
public readonly record struct TwoBones(Quaternion Upper, Quaternion Lower)
{
    /// <summary>The limb is never stretched completely, since a straight limb would jerk when it begins to bend.</summary>
    const float MostStretch = 0.9995f;

    /// <param name="toJoint">The approximate direction in which the joint moves when the limb bends.</param>
    /// <param name="bendsForward">True for a knee, which moves to the front when the leg bends.</param>
    public static TwoBones Reach(Vector3 start, Vector3 end, float upper, float lower, Vector3 toJoint, bool bendsForward)
    {
        var direction = (end - start).Normalized();
        var distance = MathF.Min(Vector3.Distance(start, end), (upper + lower) * MostStretch);
        var aside = (toJoint - direction * Vector3.Dot(toJoint, direction)).Normalized();
        var along = (upper * upper + distance * distance - lower * lower) / (2 * distance);
        var joint = direction * along + aside * MathF.Sqrt(MathF.Max(0, upper * upper - along * along));
        var hinge = Vector3.Cross(-direction, bendsForward ? aside : -aside);
        return new TwoBones(RotationFromHanging(joint, hinge), RotationFromHanging(direction * distance - joint, hinge));
    }

    static Quaternion RotationFromHanging(Vector3 bone, Vector3 hinge) => Rotations.Look(Vector3.Cross(hinge, -bone), -bone);
}
