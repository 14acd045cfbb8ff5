using System.Numerics;

namespace Streethaul.Splines;

/// <summary>Computes positions and directions on a spline.</summary>
public static class SplinePositions
{
    const float nearEnd = 1e-5f;

    /// <summary>
    /// Returns a position between a segment and the next one. Segments are counted from 0; for the last one, the part before it is used.
    /// </summary>
    public static Vector3 GetPositionOnSegment(this Spline spline, int segment, float time, Space space)
    {
        var (a, ata, btb, b) = spline.ControlPoints(Math.Min(segment, spline.SegmentCount - 2), space);
        return BezierUtility.Cubic(a, ata, btb, b, time);
    }

    public static Vector3 GetPosition(this Spline spline, float time, Space space = Space.World)
    {
        var span = spline.GetSegment(time);
        return spline.GetPositionOnSegment(span - 1, SplineUtility.GetSegmentTime(span, spline.SegmentCount, time), space);
    }

    /// <summary>The length in metres, with the scale of the spline's object.</summary>
    public static float GetWorldLength(this Spline spline)
    {
        const int steps = 100;
        float local = 0, world = 0;
        var last = spline.GetPosition(0, Space.Self);
        for (var i = 1; i <= steps; i++)
        {
            var next = spline.GetPosition(i / (float)steps, Space.Self);
            local += Vector3.Distance(last, next);
            world += Vector3.Distance(spline.Transform.ToWorld(last), spline.Transform.ToWorld(next));
            last = next;
        }
        return local > 0 ? spline.Length * world / local : 0;
    }

    /// <summary>Interpolates between sampled points, which is quicker. The position is in the spline's local space.</summary>
    public static Vector3 GetPositionFastLocal(this Spline spline, float time) =>
        SplineUtilityNative.GetPositionFast(spline.PositionMapLocal, time);

    /// <summary>Returns a position in world space. Beyond its ends the spline continues straight.</summary>
    public static Vector3 GetPositionExtended(this Spline spline, float time)
    {
        if (time is >= 0 and < 1)
            return spline.GetPosition(time);
        var end = spline.segments[time < 0 ? 0 : ^1];
        return end.GetPosition(ControlHandle.ANCHOR, Space.World)
            + end.GetDirection(Space.World) * ((time < 0 ? time : time - 1) * spline.Length);
    }

    /// <summary>Returns the direction of the curve. Exactly at the ends, it is taken from the outer handles.</summary>
    public static Vector3 GetDirection(this Spline spline, float time, Space space)
    {
        if (time <= nearEnd)
            return -Outwards(spline.segments[0], ControlHandle.TANGENT_B, space);
        if (time >= 1 - nearEnd)
            return Outwards(spline.segments[^1], ControlHandle.TANGENT_A, space);
        var span = spline.GetSegment(time);
        var (a, ata, btb, b) = spline.ControlPoints(span - 1, space);
        return BezierUtility.GetDirection(a, ata, btb, b, SplineUtility.GetSegmentTime(span, spline.SegmentCount, time));
    }

    static Vector3 Outwards(Segment end, ControlHandle handle, Space space) =>
        (end.GetPosition(handle, space) - end.GetPosition(ControlHandle.ANCHOR, space)).Normalized();

    static (Vector3 A, Vector3 Ata, Vector3 Btb, Vector3 B) ControlPoints(this Spline spline, int segment, Space space)
    {
        var from = spline.segments[segment];
        var to = spline.segments[segment + 1];
        return (from.GetPosition(ControlHandle.ANCHOR, space), from.GetPosition(ControlHandle.TANGENT_A, space),
            to.GetPosition(ControlHandle.TANGENT_B, space), to.GetPosition(ControlHandle.ANCHOR, space));
    }

    /// <summary>The average of all anchors.</summary>
    public static Vector3 GetCenter(this Spline spline, Space space)
    {
        var count = spline.SegmentCount - (spline.Loop ? 1 : 0);
        var sum = Vector3.Zero;
        for (var i = 0; i < count; i++)
            sum += spline.segments[i].GetPosition(ControlHandle.ANCHOR, space);
        return sum / count;
    }

    /// <summary>The box around the curve in world space, enlarged by 2 m.</summary>
    public static Bounds CalculateSplineBounds(this Spline spline)
    {
        const float samplesPerMetre = 0.25f;
        var box = new Bounds(spline.GetPosition(1), Vector3.Zero);
        var step = Math.Max(1 / (spline.Length * samplesPerMetre), 1e-5f);
        for (var time = 0f; time < 1; time += step)
            box.Include(spline.GetPosition(time));
        box.Extents += new Vector3(2);
        return box;
    }
}
