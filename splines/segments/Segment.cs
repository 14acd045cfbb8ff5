using System.Numerics;
using static Streethaul.Splines.GeneralUtility;

namespace Streethaul.Splines;

/// <summary>
/// A control point of a spline. It has an anchor through which the curve passes, a handle towards the next anchor (tangent A), and one
/// towards the previous anchor (tangent B). Other values, such as the scale, are interpolated between anchors when meshes are bent.
/// Positions are in the spline's local space. Every change marks the spline's cache as dirty.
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

    /// <summary>Rotates the z axis to the direction from the anchor to tangent A.</summary>
    internal Quaternion rotation = Quaternion.Identity;
    internal Transform localSpace;
    internal Spline? splineParent;
    internal int indexInSpline;

    /// <summary>The length of the curve from this segment to the next one, in metres. Set by the spline's cache.</summary>
    internal float length;

    /// <summary>The distance of this segment from the spline's start, in metres. Set by the spline's cache.</summary>
    internal float zPosition;

    // The directions and lengths of the handles before the segment was changed to a straight line, to restore them later.
    internal Vector3 oldDirTangentA = Vector3.UnitX, oldDirTangentB = -Vector3.UnitX;
    internal float oldDisTangentA = 3, oldDisTangentB = 3;

    internal InterpolationType interpolationType;

    internal LinkTarget linkTarget;
    internal List<Segment>? links;
    internal SplineConnector? splineConnector;

    /// <summary>The offset from the connector to which the segment belongs, in metres along the world's axes.</summary>
    public Vector3 connectorPosOffset;

    /// <summary>The rotation from that connector, in degrees.</summary>
    public Vector3 connectorEulerOffset;

    /// <summary>If true, objects on other splines don't move to this segment at a link.</summary>
    public bool ignoreLink;

    bool isStatic, ignoreSnapping;
    float zRotation, contrast = defaultContrast, noise = defaultNoise;
    Vector2 saddleSkew, scale = Vector2.One;

    /// <summary>Creates a segment with its own rotation. If the index is negative, it is looked up.</summary>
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

    /// <summary>
    /// Creates a static segment: its upper side always points upwards in the spline's local space. Roads have only static segments.
    /// </summary>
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

    // ---- position ----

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

    /// <summary>The previous segment. On a closed spline, the copy of the first segment is skipped.</summary>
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

    // ---- rotation ----

    public Quaternion Rotation
    {
        get => localSpace.Rotation * rotation;
        set => LocalRotation = Quaternion.Inverse(localSpace.Rotation) * value;
    }

    /// <summary>Setting it rotates both handles about the anchor.</summary>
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
            UpdateLoopPosition();
            MarkDirty();
        }
    }

    /// <summary>Updates the stored rotation after tangent A was moved.</summary>
    internal void UpdateRotation(bool forceStatic = false)
    {
        var direction = this.GetDirection(Space.Self);
        if (!(direction.LengthSquared() > 1e-4f))
            return;
        var right = Vector3.Cross(Vector3.UnitY, direction).Normalized();
        var up = isStatic || forceStatic ? Vector3.Cross(direction, right).Normalized() : Vector3.Transform(Vector3.UnitY, rotation);
        rotation = Rotations.Look(direction, up);
    }

    // ---- values that are interpolated between anchors when meshes are bent ----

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

    /// <summary>If true, the ends of objects aren't moved to this anchor.</summary>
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

    /// <summary>How sharply the values change on the way to the next anchor.</summary>
    public float Contrast { get => contrast; set => Set(ref contrast, Math.Clamp(value, contrastMin, contrastMax)); }

    /// <summary>How strongly the spline's noise is applied, from 0 to 1.</summary>
    public float Noise { get => noise; set => Set(ref noise, Math.Clamp(value, noiseMin, noiseMax)); }
    public Vector2 SaddleSkew { get => saddleSkew; set => Set(ref saddleSkew, value); }

    /// <summary>The scale of the cross-section: x to the sides, y upwards.</summary>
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

    // ---- the last segment of a closed spline, which is a copy of the first one ----

    Segment? ClosingCopy =>
        splineParent is { Loop: true, SegmentCount: > 1 } && splineParent.segments[0] == this ? splineParent.segments[^1] : null;

    /// <summary>Called whenever a handle of the segment was moved.</summary>
    internal void UpdateLoopPosition()
    {
        if (ClosingCopy is not { } copy)
            return;
        copy.SetLocalPosition(ControlHandle.ANCHOR, anchor);
        copy.SetLocalPosition(ControlHandle.TANGENT_A, tangentA);
        copy.SetLocalPosition(ControlHandle.TANGENT_B, tangentB);
        copy.rotation = rotation;
    }

    internal void UpdateLoopData()
    {
        if (ClosingCopy is not { } copy)
            return;
        copy.rotation = rotation;
        copy.contrast = contrast;
        copy.scale = scale;
        copy.noise = noise;
        copy.saddleSkew = saddleSkew;
        copy.zRotation = zRotation;
    }

    /// <summary>Makes the segment belong to another spline. Its position in the world doesn't change.</summary>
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
