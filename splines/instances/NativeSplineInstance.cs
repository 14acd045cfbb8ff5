using System.Numerics;

namespace Streethaul.Splines;

/// <summary>
/// The data of one instance of a mesh on a spline. After any property is set, the spline's next update places the instance again.
/// </summary>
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

    /// <summary>Position in metres: to the right, upwards and along the spline.</summary>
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

    /// <summary>If true, the position is measured from the end of the spline, and the instance faces its start.</summary>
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

    /// <summary>The index of the nearest segment, or -1 if there is none.</summary>
    public int closestSegmentIndex { get; internal set; } = -1;
    public float closestSegmentZPosition { get; internal set; }

    /// <summary>Returns the instance to which this data belongs, or null if it is no longer on the spline.</summary>
    public readonly SplineInstance? GetSplineInstance(Spline spline) =>
        spline.instanceBatches.GetValueOrDefault(instanceBatcheKey)?.Find(splineInstanceKey);

    /// <summary>True if the nearest segment lies between the two positions.</summary>
    public readonly bool DidCrossSegment(Vector3 previousSplinePosition, Vector3 splinePosition) =>
        closestSegmentIndex >= 0 && (closestSegmentZPosition - previousSplinePosition.Z) * (closestSegmentZPosition - splinePosition.Z) < 0;
}
