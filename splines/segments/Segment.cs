using System.Numerics;
using static Streethaul.Splines.GeneralUtility;

namespace Streethaul.Splines;

/// <summary>
/// One control point of a spline: an anchor the curve passes through, a handle towards the next anchor (tangent A) and one
/// towards the previous (tangent B), and the values that bent meshes blend between anchors. Positions are kept in the
/// spline's own space. Every change marks the spline's cache as dirty.
/// </summary>
public sealed class Segment
{
    public const float defaultZRotation = 0,
        defaultContrast = 1.5f,
        defaultNoise = 1,
        defaultSaddleSkewX = 0,
        defaultSaddleSkewY = 0,
        defaultScale = 1;

    public const float contrastMin = -15, contrastMax = 15, noiseMin = 0, noiseMax = 1;
    public const float autoSmoothTension = 0.4f, autoSmoothRoundness = 1.25f;

    internal Vector3 anchor, tangentA, tangentB;

    /// <summary>Turns +z from the anchor towards tangent A.</summary>
    internal Quaternion rotation = Quaternion.Identity;
    internal Transform localSpace;
    internal Spline? splineParent;
    internal int indexInSpline;

    /// <summary>Metres of the span that starts here, and from the spline's start to here; written by the cache.</summary>
    internal float length, zPosition;

    /// <summary>The handles as they were before the segment became a line.</summary>
    internal Vector3 oldDirTangentA = Vector3.UnitX, oldDirTangentB = -Vector3.UnitX;
    internal float oldDisTangentA = 3, oldDisTangentB = 3;
    internal InterpolationType interpolationType;

    internal LinkTarget linkTarget;
    internal List<Segment>? links;
    internal SplineConnector? splineConnector;

    /// <summary>Against the connector that holds the segment: metres along the world's axes, and degrees.</summary>
    public Vector3 connectorPosOffset, connectorEulerOffset;

    /// <summary>Searches for crossed links pass this segment over when they meet it as a link.</summary>
    public bool ignoreLink;

    bool isStatic, ignoreSnapping;
    float zRotation, contrast = defaultContrast, noise = defaultNoise;
    Vector2 saddleSkew, scale = Vector2.One;

    /// <summary>Keeps its own up axis. The index is looked up when it is negative.</summary>
    public Segment(
        Spline spline,
        Vector3 position,
        float distanceTangentA,
        float distanceTangentB,
        Quaternion rotation,
        Space space,
        int indexInSpline = -1)
        : this(spline, indexInSpline)
    {
        this.rotation = space == Space.World ? Quaternion.Inverse(localSpace.Rotation) * rotation : rotation;
        var forward = Vector3.Transform(Vector3.UnitZ, rotation);
        this.SetPosition(ControlHandle.ANCHOR, position, space);
        this.SetPosition(ControlHandle.TANGENT_A, position + forward * distanceTangentA, space);
        this.SetPosition(ControlHandle.TANGENT_B, position - forward * distanceTangentB, space);
    }

    /// <summary>A static segment: its up axis follows the world's. Roads are made of these.</summary>
    public Segment(Spline spline, Vector3 position, Vector3 tangentA, Vector3 tangentB, Space space, int indexInSpline = -1)
        : this(spline, indexInSpline)
    {
        isStatic = true;
        this.SetPosition(ControlHandle.ANCHOR, position, space);
        this.SetPosition(ControlHandle.TANGENT_A, tangentA, space);
        this.SetPosition(ControlHandle.TANGENT_B, tangentB, space);
    }

    Segment(Spline spline, int index)
    {
        splineParent = spline;
        localSpace = spline.Transform;
        indexInSpline = index < 0 ? GetIndexInSpline() : index;
    }

    // ---- where it is ----

    public float Length => length;
    public float ZPosition => zPosition;
    public int IndexInSpline => indexInSpline;
    public Spline? SplineParent => splineParent;
    public InterpolationType GetInterpolationType => interpolationType;
    public LinkTarget LinkTarget => linkTarget;
    public SplineConnector? SplineConnector => splineConnector;
    public float TangentADistance => Vector3.Distance(anchor, tangentA);
    public float TangentBDistance => Vector3.Distance(anchor, tangentB);

    internal int GetIndexInSpline() => splineParent?.segments.IndexOf(this) ?? -1;

    /// <summary>On a loop the closing copy of the first segment is passed over.</summary>
    public Segment? PrevSegment =>
        indexInSpline > 0 ? splineParent!.segments[indexInSpline - 1]
        : splineParent is { Loop: true, SegmentCount: > 1 } ? splineParent.segments[^2] : null;

    public Segment? NextSegment
    {
        get
        {
            var all = splineParent!.segments;
            if (splineParent.Loop && indexInSpline >= all.Count - 2)
                return all[0];
            return indexInSpline + 1 < all.Count ? all[indexInSpline + 1] : null;
        }
    }

    // ---- turn ----

    public Quaternion Rotation
    {
        get => localSpace.Rotation * rotation;
        set => LocalRotation = Quaternion.Inverse(localSpace.Rotation) * value;
    }

    /// <summary>Setting it takes both handles along.</summary>
    public Quaternion LocalRotation
    {
        get => rotation;
        set
        {
            if (IsEqualFast(rotation, value, Tolerance))
                return;
            var turn = value * Quaternion.Inverse(rotation);
            tangentA = anchor + Vector3.Transform(tangentA - anchor, turn);
            tangentB = anchor + Vector3.Transform(tangentB - anchor, turn);
            rotation = value;
            DataChanged();
        }
    }

    /// <summary>Turns the stored rotation towards tangent A.</summary>
    internal void UpdateRotation(bool forceStatic = false)
    {
        var direction = this.GetDirection(Space.Self);
        if (!(direction.LengthSquared() > 1e-4f))
            return;
        var right = Vector3.Cross(Vector3.UnitY, direction).Normalized();
        var up = isStatic || forceStatic ? Vector3.Cross(direction, right).Normalized() : Vector3.Transform(Vector3.UnitY, rotation);
        rotation = Rotations.Look(direction, up);
    }

    // ---- what bent meshes blend between anchors ----

    public bool IsStatic
    {
        get => isStatic;
        set
        {
            if (isStatic == value)
                return;
            isStatic = value;
            UpdateRotation();
            DataChanged();
        }
    }

    /// <summary>Objects don't snap to this anchor.</summary>
    public bool IgnoreSnapping
    {
        get => ignoreSnapping;
        set
        {
            if (ignoreSnapping == value)
                return;
            ignoreSnapping = value;
            MarkDirty();
        }
    }

    /// <summary>Twist in degrees.</summary>
    public float ZRotation { get => zRotation; set => Set(ref zRotation, value); }

    /// <summary>How sharply values change towards the next anchor.</summary>
    public float Contrast { get => contrast; set => Set(ref contrast, Math.Clamp(value, contrastMin, contrastMax)); }

    /// <summary>How much of the spline's noise applies, 0 to 1.</summary>
    public float Noise { get => noise; set => Set(ref noise, Math.Clamp(value, noiseMin, noiseMax)); }
    public Vector2 SaddleSkew { get => saddleSkew; set => Set(ref saddleSkew, value); }

    /// <summary>Of the cross-section: x across, y up.</summary>
    public Vector2 Scale { get => scale; set => Set(ref scale, value); }

    void Set(ref float stored, float value)
    {
        if (IsEqual(stored, value, Tolerance))
            return;
        stored = value;
        DataChanged();
    }

    void Set(ref Vector2 stored, Vector2 value)
    {
        if (IsEqual(stored.X, value.X, Tolerance) && IsEqual(stored.Y, value.Y, Tolerance))
            return;
        stored = value;
        DataChanged();
    }

    void DataChanged()
    {
        UpdateLoopData();
        MarkDirty();
    }

    internal void MarkDirty() => splineParent?.MarkCacheDirty();

    // ---- a closed spline ends in a copy of its first segment ----

    Segment? ClosingCopy => indexInSpline == 0 && splineParent is { Loop: true, SegmentCount: > 1 } ? splineParent.segments[^1] : null;

    internal void UpdateLoopPosition()
    {
        if (ClosingCopy is not { } copy || copy == this)
            return;
        copy.SetLocalPosition(ControlHandle.ANCHOR, anchor);
        copy.SetLocalPosition(ControlHandle.TANGENT_A, tangentA);
        copy.SetLocalPosition(ControlHandle.TANGENT_B, tangentB);
    }

    internal void UpdateLoopData()
    {
        if (ClosingCopy is { } copy && copy != this)
            copy.TakeDataOf(this);
    }

    internal void TakeDataOf(Segment other)
    {
        rotation = other.rotation;
        contrast = other.contrast;
        scale = other.scale;
        noise = other.noise;
        saddleSkew = other.saddleSkew;
        zRotation = other.zRotation;
    }

    /// <summary>Joins another spline without moving in the world.</summary>
    internal void SwitchSplineParent(Spline spline, int index)
    {
        var previous = splineParent;
        var a = this.GetPosition(ControlHandle.ANCHOR, Space.World);
        var b = this.GetPosition(ControlHandle.TANGENT_A, Space.World);
        var c = this.GetPosition(ControlHandle.TANGENT_B, Space.World);
        splineParent = spline;
        localSpace = spline.Transform;
        indexInSpline = index < 0 ? GetIndexInSpline() : index;
        if (previous is null || previous == spline)
            return;
        this.SetPosition(ControlHandle.ANCHOR, a, Space.World);
        this.SetPosition(ControlHandle.TANGENT_A, b, Space.World);
        this.SetPosition(ControlHandle.TANGENT_B, c, Space.World);
    }
}
