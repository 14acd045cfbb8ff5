namespace Streethaul.Sim;

public static partial class VectorExtensions
{
    const float EqualDistanceSquared = 9.9999994e-11f;

    /// <summary>The vector is zero, which many operations on points return and take for "no point".</summary>
    public static bool IsNone(this Vector3 v) => v.LengthSquared() < EqualDistanceSquared;
}
