using System.Numerics;

namespace Streethaul.Splines;

/// <summary>Effects that single points on a spline can leave out; each one costs time.</summary>
[Flags]
public enum SplineOptimizationFlags
{
    NONE = 0,
    DISABLE_NOISE = 1,

    /// <summary>Leaves out the scale profile too.</summary>
    DISABLE_SCALE = 2,
    DISABLE_SADDLE_SKEW = 4,
    DISABLE_Z_ROTATION = 8,
    DISABLE_SPLINE_PROFILE = 16,

    /// <summary>The nearest segment is not looked up.</summary>
    DISABLE_LINK_CROSSINGS = 32,
    DISABLE_ALL = 63,
}

/// <summary>Where a point given in spline space comes to lie, and how the spline is turned there, in the spline's own space.</summary>
readonly record struct PlacedPoint(Vector3 Point, Vector3 Right, Vector3 Up, Vector3 Forward)
{
    /// <param name="p">Right, up and along the spline.</param>
    public static PlacedPoint Of(
        in CachedCurve curve,
        Vector3 p,
        bool alignToEnd,
        RotationMode rotationMode,
        SplineOptimizationFlags without = 0)
    {
        var place = curve.At(p.Z, alignToEnd, rotationMode);
        var offset = new Vector2(p.X, p.Y);
        if ((without & SplineOptimizationFlags.DISABLE_SADDLE_SKEW) == 0)
            offset = CachedCurve.Skew(offset, curve.SkewAt(place));
        if ((without & SplineOptimizationFlags.DISABLE_SCALE) == 0)
            offset *= curve.ScaleAt(place, withProfile: (without & SplineOptimizationFlags.DISABLE_SPLINE_PROFILE) == 0);
        if ((without & SplineOptimizationFlags.DISABLE_NOISE) == 0 && !curve.Noises.IsEmpty)
            offset.Y += curve.NoiseHeight(new Vector3(offset, alignToEnd ? curve.Length - p.Z : p.Z), curve.NoiseShareAt(place));

        var right = place.Right;
        var up = place.Up;
        var isTwisted = rotationMode is RotationMode.FOLLOW_SPLINE or RotationMode.LOCK_UPWARDS_KEEP_Z_ROTATION;
        if (isTwisted && (without & SplineOptimizationFlags.DISABLE_Z_ROTATION) == 0)
        {
            var twist = curve.TwistAt(place, alignToEnd);
            right = Vector3.Transform(right, twist);
            up = Vector3.Transform(up, twist);
        }
        return new PlacedPoint(place.Point + right * offset.X + up * offset.Y, right, up, place.Forward);
    }
}
