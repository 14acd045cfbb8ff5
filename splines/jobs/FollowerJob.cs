using System.Numerics;

namespace Streethaul.Splines;

/// <summary>The data of one object that follows a spline, and its resulting position and rotation.</summary>
struct FollowerData
{
    public Vector3 SplinePosition;
    public Quaternion SplineRotation, ParentRotation;

    public Matrix4x4 ToSpline; // from the local space of the parent object
    public Matrix4x4 FromSpline; // back to it
    public bool AlignToEnd;
    public RotationMode RotationMode;
    public float Lock;

    // ---- the results ----

    public Vector3 Position; // relative to the parent object
    public Quaternion Rotation; // relative to the parent object
    public Vector3 Right, Up, Forward; // in the spline's local space

    public void SetParentMatrix(in Matrix4x4 toSpline)
    {
        ToSpline = toSpline;
        Matrix4x4.Invert(toSpline, out FromSpline);
    }
}

/// <summary>Computes position and rotation of objects that follow a spline without being bent.</summary>
sealed class FollowerJob(SplineCache cache)
{
    const float unlocked = 0.01f, locked = 0.99f;

    public FollowerData[] Objects = [];
    public bool Loop;

    public void Execute(int first, int last)
    {
        var curve = new CachedCurve(cache, Loop);
        for (var i = first; i < last; i++)
            Place(curve, ref Objects[i]);
    }

    static void Place(in CachedCurve curve, ref FollowerData o)
    {
        var isLocked = o.Lock > unlocked;
        var curvePoint = At(curve, o, isLocked ? Vector3.Zero : o.SplinePosition);
        o.Right = curvePoint.Right;
        o.Up = curvePoint.Up;
        o.Forward = curvePoint.Forward;
        if (isLocked)
        {
            PlaceLocked(curve, ref o, curvePoint.Point);
            return;
        }
        o.Position = curvePoint.Point;
        var alongCurve = Rotations.Look(curvePoint.Forward, curvePoint.Up);
        o.Rotation = Quaternion.Inverse(o.ParentRotation) * alongCurve * o.ParentRotation * o.SplineRotation;
    }

    /// <summary>
    /// Places the object as if it were fixed to its parent, which isn't bent. If <c>Lock</c> is less than 1, interpolates between this and
    /// the position on the spline.
    /// </summary>
    static void PlaceLocked(in CachedCurve curve, ref FollowerData o, Vector3 origin)
    {
        var own = curve.At(Vector3.Transform(o.SplinePosition, o.ToSpline).Z, o.AlignToEnd, RotationMode.FOLLOW_SPLINE);
        o.Rotation = Rotations.Look(own.Forward, own.Up) * o.SplineRotation;
        o.Position = origin + o.Right * o.SplinePosition.X + o.Up * o.SplinePosition.Y + o.Forward * o.SplinePosition.Z;
        if (o.Lock < locked)
            o.Position = Vector3.Lerp(At(curve, o, o.SplinePosition).Point, o.Position, o.Lock);
    }

    static PlacedPoint At(in CachedCurve curve, in FollowerData o, Vector3 point)
    {
        var placed = PlacedPoint.Of(curve, Vector3.Transform(point, o.ToSpline), o.AlignToEnd, o.RotationMode);
        return placed with { Point = Vector3.Transform(placed.Point, o.FromSpline) };
    }
}
