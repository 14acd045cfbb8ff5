using System.Numerics;

namespace Streethaul.Splines;

/// <summary>The data of a segment in the form that jobs read.</summary>
public struct NativeSegment(Vector3 anchor, Vector3 tangentA, Vector3 tangentB, Quaternion rotation, bool isStatic)
{
    public Vector3 anchor = anchor, tangentA = tangentA, tangentB = tangentB;
    public Quaternion rotation = rotation;
    public bool isStatic = isStatic;

    /// <summary>The length of the curve from this segment to the next one, in metres.</summary>
    public float length;

    /// <summary>The distance of this segment from the spline's start, in metres.</summary>
    public float zPosition;

    /// <summary>Twist in degrees.</summary>
    public float zRot;
    public float contrast = Segment.defaultContrast;
    public float noise;
    public Vector2 saddleSkew;
    public Vector2 scale = Vector2.One;
}
