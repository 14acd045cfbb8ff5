using System.Numerics;

namespace Streethaul.Splines;

/// <summary>A segment as plain data, the way jobs on worker threads read it.</summary>
public struct NativeSegment(Vector3 anchor, Vector3 tangentA, Vector3 tangentB, Quaternion rotation, bool isStatic)
{
    public Vector3 anchor = anchor, tangentA = tangentA, tangentB = tangentB;
    public Quaternion rotation = rotation;
    public bool isStatic = isStatic;

    /// <summary>Metres of the span that starts here, and from the spline's start to here.</summary>
    public float length, zPosition;

    /// <summary>In degrees.</summary>
    public float zRot;
    public float contrast = Segment.defaultContrast;
    public float noise;
    public Vector2 saddleSkew;
    public Vector2 scale = Vector2.One;
}
