using System.Numerics;
using System.Runtime.CompilerServices;
using Jitter2.LinearMath;

namespace Streethaul.Engine;

/// <summary>Converts vectors and quaternions for the physics library. Both kinds have the same layout, so this costs nothing.</summary>
static class JitterNumbers
{
    public static JVector ToJitter(this Vector3 v) => Unsafe.As<Vector3, JVector>(ref v);
    public static JQuaternion ToJitter(this Quaternion q) => Unsafe.As<Quaternion, JQuaternion>(ref q);
    public static Vector3 ToVector(this JVector v) => Unsafe.As<JVector, Vector3>(ref v);
    public static Quaternion ToQuaternion(this JQuaternion q) => Unsafe.As<JQuaternion, Quaternion>(ref q);
}
