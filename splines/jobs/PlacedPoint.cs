using System.Numerics;

namespace Streethaul.Splines;

/// <summary>Effects that can be skipped for single points on a spline, to save time.</summary>
[Flags]
public enum SplineOptimizationFlags
{
    NONE = 0,
    DISABLE_NOISE = 1,

    /// <summary>This also skips the scale profile.</summary>
    DISABLE_SCALE = 2,
    DISABLE_SADDLE_SKEW = 4,
    DISABLE_Z_ROTATION = 8,
    DISABLE_SPLINE_PROFILE = 16,

    /// <summary>The nearest segment isn't searched, so link crossings can't be found.</summary>
    DISABLE_LINK_CROSSINGS = 32,
    DISABLE_ALL = 63,
}

/// <summary>
/// The position of a point that was given in spline space, and the directions of the spline there. All are in the spline's local space.
/// </summary>
readonly record struct PlacedPoint(Vector3 Point, Vector3 Right, Vector3 Up, Vector3 Forward)
{
    /// <param name="p">The point in spline space: x to the right, y upwards, z along the spline.</param>
    public static PlacedPoint Of(
        in CachedCurve curve,
        Vector3 p,
        bool alignToEnd,
        RotationMode rotationMode,
        SplineOptimizationFlags without = 0)
    {
        var curvePoint = curve.At(p.Z, alignToEnd, rotationMode);
        var offset = new Vector2(p.X, p.Y);
        if ((without & SplineOptimizationFlags.DISABLE_SADDLE_SKEW) == 0)
            offset = CachedCurve.Skew(offset, curve.SkewAt(curvePoint));
        if ((without & SplineOptimizationFlags.DISABLE_SCALE) == 0)
            offset *= curve.ScaleAt(curvePoint, withProfile: (without & SplineOptimizationFlags.DISABLE_SPLINE_PROFILE) == 0);
        if ((without & SplineOptimizationFlags.DISABLE_NOISE) == 0 && !curve.Noises.IsEmpty)
            offset.Y += curve.NoiseHeight(new Vector3(offset, alignToEnd ? curve.Length - p.Z : p.Z), curve.NoiseShareAt(curvePoint));

        var right = curvePoint.Right;
        var up = curvePoint.Up;
        var isTwisted = rotationMode is RotationMode.FOLLOW_SPLINE or RotationMode.LOCK_UPWARDS_KEEP_Z_ROTATION;
        if (isTwisted && (without & SplineOptimizationFlags.DISABLE_Z_ROTATION) == 0)
        {
            var twist = curve.TwistAt(curvePoint, alignToEnd);
            right = Vector3.Transform(right, twist);
            up = Vector3.Transform(up, twist);
        }
        return new PlacedPoint(curvePoint.Point + right * offset.X + up * offset.Y, right, up, curvePoint.Forward);
    }
}
