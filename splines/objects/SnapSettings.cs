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
