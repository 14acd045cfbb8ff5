namespace Streethaul.Splines;

/// <summary>Whether a position is meant in the world or in the spline's own space.</summary>
public enum Space
{
    World,
    Self,
}

public enum ControlHandle
{
    NONE,
    ANCHOR,
    TANGENT_A,
    TANGENT_B,
}

/// <summary>What the opposite handle does when one is moved.</summary>
public enum ControlHandleType
{
    MIRRORED,
    CONTINUOUS,
    BROKEN,
    AUTO,
}

public enum InterpolationType
{
    SPLINE,
    LINE,
}

public enum LinkTarget
{
    NONE,
    ANCHOR,
    SPLINE_CONNECTOR,
}
