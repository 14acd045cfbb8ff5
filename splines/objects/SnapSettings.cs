using static Streethaul.Splines.GeneralUtility;

namespace Streethaul.Splines;

public enum SnapMode
{
    NONE,
    CONTROL_POINTS,
    SPLINE_POINT,
}

/// <summary>
/// Settings for stretching an object so that its start or end lies exactly on a point of the spline. An end that is farther from the point
/// than its snap distance isn't moved.
/// </summary>
public struct SnapSettings(SnapMode mode) : IEquatable<SnapSettings>
{
    public float startSnapDistance = 1, endSnapDistance = 1;
    public float startSnapOffset, endSnapOffset;

    /// <summary>
    /// Distance of the target from the spline's start in metres. It is used only with <see cref="SnapMode.SPLINE_POINT"/>.
    /// </summary>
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

/// <summary>The positions of an object's ends along the spline, and the points to which they are moved.</summary>
public struct SnapData
{
    public bool start, end;
    public float snapStartPoint, snapEndPoint, soStartPoint, soEndPoint;

    /// <summary>
    /// Stretches a position along the spline. An end that doesn't snap keeps its position. If both ends snap, the middle keeps its
    /// position.
    /// </summary>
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
