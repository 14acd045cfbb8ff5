namespace Streethaul.Splines;

/// <summary>
/// The type decides how the cross-section is turned along the curve. <see cref="DYNAMIC"/> is for splines whose segments rotate all the
/// time: the rotation of the segments is ignored.
/// </summary>
public enum SplineType
{
    STATIC_3D,
    STATIC_2D,
    DYNAMIC,
    NOT_USED,
}

/// <summary>
/// Whether a component is updated while the game runs. If the mode isn't <see cref="ACTIVE"/>, the component is processed once when the
/// spline starts, and isn't updated afterwards.
/// </summary>
public enum ComponentMode
{
    REMOVE_FROM_BUILD,
    INACTIVE,
    ACTIVE,
    NONE,
}

/// <summary>How objects on a spline are rotated.</summary>
public enum RotationMode
{
    FOLLOW_SPLINE,
    LOCK_UPWARDS,
    LOCK_UPWARDS_KEEP_Z_ROTATION,
    FOLLOW_PROJECTION,
}
