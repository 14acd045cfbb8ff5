using System.Numerics;

namespace Streethaul.Splines;

/// <summary>One object that is carried on the spline: what is known of it, and where it comes to stand.</summary>
struct CarriedObject
{
    public Vector3 SplinePosition;
    public Quaternion SplineRotation, ParentRotation;

    /// <summary>From the space of the object it hangs under to spline space and back.</summary>
    public Matrix4x4 ToSpline, FromSpline;
    public bool AlignToEnd;
    public RotationMode RotationMode;
    public float Lock;

    /// <summary>The result, in the space of the object it hangs under; the directions are the spline's.</summary>
    public Vector3 Position, Right, Up, Forward;
    public Quaternion Rotation;

    public void HangUnder(in Matrix4x4 toSpline)
    {
        ToSpline = toSpline;
        Matrix4x4.Invert(toSpline, out FromSpline);
    }
}

/// <summary>Places and turns objects on a spline without bending them.</summary>
sealed class FollowerJob(SplineCache cache)
{
    const float unlocked = 0.01f, locked = 0.99f;

    public CarriedObject[] Objects = [];
    public bool Loop;

    public void Execute(int first, int last)
    {
        var curve = new CachedCurve(cache, Loop);
        for (var i = first; i < last; i++)
            Place(curve, ref Objects[i]);
    }

    static void Place(in CachedCurve curve, ref CarriedObject o)
    {
        var isLocked = o.Lock > unlocked;
        var place = At(curve, o, isLocked ? Vector3.Zero : o.SplinePosition);
        o.Right = place.Right;
        o.Up = place.Up;
        o.Forward = place.Forward;
        if (isLocked)
        {
            PlaceLocked(curve, ref o, place.Point);
            return;
        }
        o.Position = place.Point;
        o.Rotation = Quaternion.Inverse(o.ParentRotation) * Rotations.Look(place.Forward, place.Up) * o.ParentRotation * o.SplineRotation;
    }

    /// <summary>Carried by the frame at its parent's origin like a plank, or partly so.</summary>
    static void PlaceLocked(in CachedCurve curve, ref CarriedObject o, Vector3 origin)
    {
        var own = curve.At(Vector3.Transform(o.SplinePosition, o.ToSpline).Z, o.AlignToEnd, RotationMode.FOLLOW_SPLINE);
        o.Rotation = Rotations.Look(own.Forward, own.Up) * o.SplineRotation;
        o.Position = origin + o.Right * o.SplinePosition.X + o.Up * o.SplinePosition.Y + o.Forward * o.SplinePosition.Z;
        if (o.Lock < locked)
            o.Position = Vector3.Lerp(At(curve, o, o.SplinePosition).Point, o.Position, o.Lock);
    }

    static PlacedPoint At(in CachedCurve curve, in CarriedObject o, Vector3 point)
    {
        var placed = PlacedPoint.Of(curve, Vector3.Transform(point, o.ToSpline), o.AlignToEnd, o.RotationMode);
        return placed with { Point = Vector3.Transform(placed.Point, o.FromSpline) };
    }
}
