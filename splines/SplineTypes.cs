namespace Streethaul.Splines;

/// <summary><see cref="DYNAMIC"/> is for splines whose segments turn all the time: frames then ignore the segments' own turn.</summary>
public enum SplineType
{
    STATIC_3D,
    STATIC_2D,
    DYNAMIC,
    NOT_USED,
}

/// <summary>Anything but <see cref="ACTIVE"/> is processed once, when the spline starts, and then left alone.</summary>
public enum ComponentMode
{
    REMOVE_FROM_BUILD,
    INACTIVE,
    ACTIVE,
    NONE,
}

/// <summary>How something on a spline is turned.</summary>
public enum RotationMode
{
    FOLLOW_SPLINE,
    LOCK_UPWARDS,
    LOCK_UPWARDS_KEEP_Z_ROTATION,
    FOLLOW_PROJECTION,
}
