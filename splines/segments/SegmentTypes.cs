namespace Streethaul.Splines;

/// <summary>Tells whether a position is in world space or in the spline's local space.</summary>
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

/// <summary>How the opposite handle reacts when one handle is moved.</summary>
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
