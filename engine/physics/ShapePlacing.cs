/*
 * Builds the solver shape of a collider and works out its pose in the frame of the carrier, the
 * object whose rigid body will hold it.
 */
using System.Numerics;
using Jitter2.LinearMath;

namespace Streethaul.Engine;

/// <summary>Places a collider's shape relative to the object that carries it.</summary>
static class ShapePlacing
{
    public static ColliderShape? Make(Collider collider, Transform carrier, Vector3 centerOfMass = default)
    {
        var scale = ScaleOf(collider.Transform.World);
        if (collider.MakeShape(scale) is not { } shape)
            return null;
        var (offset, rotation) = collider.Placement;
        var toCarrier = Quaternion.Normalize(Quaternion.Inverse(carrier.Rotation) * collider.Transform.Rotation);
        // The carrier's position and rotation are taken out, but not its scale, so the result
        // stays in world units. With an unrotated carrier at x = 5, a shape centre at x = 7 gives
        // 2.
        var position = Vector3.Transform(collider.Transform.ToWorld(offset) - carrier.Position, Quaternion.Inverse(carrier.Rotation));
        return new ColliderShape(
            collider,
            shape,
            (position - centerOfMass).ToJitter(),
            JMatrix.CreateFromQuaternion((toCarrier * rotation).ToJitter()));
    }

    /// <summary>
    /// Each row's length is the scale of one axis, so a mirrored axis also gives a positive number.
    /// </summary>
    public static Vector3 ScaleOf(in Matrix4x4 m) => new(
        new Vector3(m.M11, m.M12, m.M13).Length(),
        new Vector3(m.M21, m.M22, m.M23).Length(),
        new Vector3(m.M31, m.M32, m.M33).Length());
}
