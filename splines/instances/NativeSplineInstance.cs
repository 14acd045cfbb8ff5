using System.Numerics;

namespace Streethaul.Splines;

/// <summary>Where one copy of a mesh lies on a spline, as plain data. Every setter makes the next frame place it anew.</summary>
public struct NativeSplineInstance(
    Vector3 splinePosition,
    Vector3 scale,
    Quaternion splineRotation,
    bool alignToEnd,
    RotationMode rotationMode)
{
    internal int version, processedVersion;
    internal int splineInstanceKey;
    internal ulong instanceBatcheKey;

    /// <summary>Metres to the right, up and along the spline.</summary>
    public Vector3 SplinePosition
    {
        readonly get;
        set
        {
            field = value;
            version++;
        }
    } = splinePosition;

    public Vector3 Scale
    {
        readonly get;
        set
        {
            field = value;
            version++;
        }
    } = scale;

    public Quaternion SplineRotation
    {
        readonly get;
        set
        {
            field = value;
            version++;
        }
    } = splineRotation;

    /// <summary>The way is measured from the spline's end, and the copy faces its start.</summary>
    public bool AlignToEnd
    {
        readonly get;
        set
        {
            field = value;
            version++;
        }
    } = alignToEnd;

    public RotationMode RotationMode
    {
        readonly get;
        set
        {
            field = value;
            version++;
        }
    } = rotationMode;

    /// <summary>Of the nearest segment; -1 for none.</summary>
    public int closestSegmentIndex { get; internal set; } = -1;
    public float closestSegmentZPosition { get; internal set; }

    /// <summary>The copy that a record of the spline's batches belongs to; none when it has left.</summary>
    public readonly SplineInstance? GetSplineInstance(Spline spline) =>
        spline.instanceBatches.GetValueOrDefault(instanceBatcheKey)?.Find(splineInstanceKey);

    /// <summary>The nearest segment lies between the two positions.</summary>
    public readonly bool DidCrossSegment(Vector3 previousSplinePosition, Vector3 splinePosition) =>
        closestSegmentIndex >= 0 && (closestSegmentZPosition - previousSplinePosition.Z) * (closestSegmentZPosition - splinePosition.Z) < 0;
}
