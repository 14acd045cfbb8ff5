using static Streethaul.Splines.GeneralUtility;

namespace Streethaul.Splines;

public enum SnapMode
{
    NONE,
    CONTROL_POINTS,
    SPLINE_POINT,
}

/// <summary>
/// Stretches an object so that its start or end meets a point along the spline. An end farther than its snap distance
/// from the point stays where it is.
/// </summary>
public struct SnapSettings(SnapMode mode) : IEquatable<SnapSettings>
{
    public float startSnapDistance = 1, endSnapDistance = 1;
    public float startSnapOffset, endSnapOffset;

    /// <summary>Metres from the spline's start; used by <see cref="SnapMode.SPLINE_POINT"/>.</summary>
    public float snapTargetPoint;
    public SnapMode snapMode = mode;

    public readonly bool Equals(SnapSettings other) =>
        snapMode == other.snapMode
        && IsEqual(startSnapDistance, other.startSnapDistance, Tolerance)
        && IsEqual(endSnapDistance, other.endSnapDistance, Tolerance)
        && IsEqual(startSnapOffset, other.startSnapOffset, Tolerance)
        && IsEqual(endSnapOffset, other.endSnapOffset, Tolerance)
        && IsEqual(snapTargetPoint, other.snapTargetPoint, Tolerance);

    public override readonly bool Equals(object? obj) => obj is SnapSettings other && Equals(other);

    public override readonly int GetHashCode() =>
        HashCode.Combine(startSnapDistance, endSnapDistance, startSnapOffset, endSnapOffset, snapTargetPoint, snapMode);

    public static bool operator ==(SnapSettings a, SnapSettings b) => a.Equals(b);
    public static bool operator !=(SnapSettings a, SnapSettings b) => !a.Equals(b);
}

/// <summary>Where the ends of one object lie along the spline and where they snap to.</summary>
public struct SnapData
{
    public bool start, end;
    public float snapStartPoint, snapEndPoint, soStartPoint, soEndPoint;

    /// <summary>Stretches the object along the spline: an end that doesn't snap stays, and with both the middle does.</summary>
    public readonly float Stretch(float z)
    {
        var length = soEndPoint - soStartPoint;
        if (start && end)
        {
            var middle = soStartPoint + length * 0.5f;
            return middle + MathF.Abs(z - middle) / (MathF.Abs(length) * 0.5f) * ((z > middle ? snapEndPoint : snapStartPoint) - middle);
        }
        if (end)
            return soStartPoint + (snapEndPoint - soStartPoint) * MathF.Abs((z - soStartPoint) / length);
        return start ? soEndPoint + (snapStartPoint - soEndPoint) * MathF.Abs((z - soEndPoint) / length) : z;
    }
}
