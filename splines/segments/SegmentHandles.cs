using System.Numerics;
using static Streethaul.Splines.GeneralUtility;

namespace Streethaul.Splines;

/// <summary>Reads and moves a segment's anchor and handles.</summary>
public static class SegmentHandles
{
    // ---- reading ----

    public static Vector3 GetPosition(this Segment s, ControlHandle handle, Space space) =>
        space == Space.World ? s.localSpace.ToWorld(s.GetLocalPosition(handle)) : s.GetLocalPosition(handle);

    internal static Vector3 GetLocalPosition(this Segment s, ControlHandle handle) => handle switch
    {
        ControlHandle.TANGENT_A => s.tangentA,
        ControlHandle.TANGENT_B => s.tangentB,
        _ => s.anchor,
    };

    /// <summary>The direction from the anchor to tangent A; zero if both are at the same position.</summary>
    public static Vector3 GetDirection(this Segment s, Space space) =>
        (s.GetPosition(ControlHandle.TANGENT_A, space) - s.GetPosition(ControlHandle.ANCHOR, space)).Normalized();

    // ---- moving one handle ----

    public static void SetPosition(this Segment s, ControlHandle handle, Vector3 position, Space space) =>
        s.SetLocalPosition(handle, space == Space.World ? s.localSpace.ToLocal(position) : position);

    internal static void SetLocalPosition(this Segment s, ControlHandle handle, Vector3 position)
    {
        if (IsEqual(s.GetLocalPosition(handle), position, Tolerance))
            return;
        if (handle == ControlHandle.TANGENT_B)
            s.tangentB = position;
        else if (handle == ControlHandle.TANGENT_A)
            s.tangentA = position;
        else
            s.anchor = position;
        if (handle == ControlHandle.TANGENT_A)
            s.UpdateRotation();
        s.UpdateLoopPosition();
        s.MarkDirty();
    }

    /// <summary>Subtracts the value from the handle's position.</summary>
    public static void Translate(this Segment s, ControlHandle handle, Vector3 value, Space space) =>
        s.SetPosition(handle, s.GetPosition(handle, space) - value, space);

    // ---- moving handles together ----

    /// <summary>Subtracts the value from the positions of the anchor and both handles.</summary>
    public static void TranslateAnchor(this Segment s, Vector3 value, Space space)
    {
        s.Translate(ControlHandle.ANCHOR, value, space);
        s.Translate(ControlHandle.TANGENT_A, value, space);
        s.Translate(ControlHandle.TANGENT_B, value, space);
    }

    public static void SetAnchorPosition(this Segment s, Vector3 position, Space space) =>
        s.TranslateAnchor(s.GetPosition(ControlHandle.ANCHOR, space) - position, space);

    /// <summary>The opposite handle is moved too: it stays in line with this one, and keeps its distance from the anchor.</summary>
    public static void SetContinuousPosition(this Segment s, ControlHandle handle, Vector3 position, Space space) =>
        s.SetInLine(handle, position, space, keepDistance: true);

    /// <summary>The opposite handle is moved too: it is always the mirror image of this one.</summary>
    public static void SetMirroredPosition(this Segment s, ControlHandle handle, Vector3 position, Space space) =>
        s.SetInLine(handle, position, space, keepDistance: false);

    /// <summary>The opposite handle isn't moved.</summary>
    public static void SetBrokenPosition(this Segment s, ControlHandle handle, Vector3 position, Space space)
    {
        if (IsTangent(handle))
            s.SetPosition(handle, position, space);
        else
            s.SetAnchorPosition(position, space);
    }

    static void SetInLine(this Segment s, ControlHandle handle, Vector3 position, Space space, bool keepDistance)
    {
        if (IsTangent(handle))
        {
            var opposite = SplineUtility.GetOppositeTangentType(handle);
            var anchor = s.GetPosition(ControlHandle.ANCHOR, space);
            var distance = Vector3.Distance(keepDistance ? s.GetPosition(opposite, space) : position, anchor);
            if (!keepDistance || !IsEqual(position, anchor, Tolerance))
                s.SetPosition(opposite, anchor - (position - anchor).Normalized() * distance, space);
        }
        s.SetBrokenPosition(handle, position, space);
    }

    static bool IsTangent(ControlHandle handle) => handle is ControlHandle.TANGENT_A or ControlHandle.TANGENT_B;

    // ---- rotating ----

    /// <summary>Places both handles in a line along a direction in world space. They keep their distances from the anchor.</summary>
    public static void SetTangentDirection(this Segment s, Vector3 direction)
    {
        var anchor = s.GetPosition(ControlHandle.ANCHOR, Space.World);
        var a = Vector3.Distance(anchor, s.GetPosition(ControlHandle.TANGENT_A, Space.World));
        var b = Vector3.Distance(anchor, s.GetPosition(ControlHandle.TANGENT_B, Space.World));
        s.SetPosition(ControlHandle.TANGENT_A, anchor + direction * a, Space.World);
        s.SetPosition(ControlHandle.TANGENT_B, anchor - direction * b, Space.World);
    }

    /// <param name="angles">Angles in degrees.</param>
    public static void Rotate(this Segment s, Vector3 angles, Space space)
    {
        var turn = Rotations.Euler(angles.X, angles.Y, angles.Z);
        if (space == Space.Self)
            s.LocalRotation *= turn;
        else
            s.Rotation = turn * s.Rotation;
    }
}
