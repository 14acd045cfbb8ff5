/*
 * Places the changed instances of a batch on the curve and stores the nearest segment in each
 * record. The caller fills Changed with indexes into the batch's records, calls Run and then reads
 * Places, where entry i belongs to Changed[i]. Run hands ranges of the list to JobRun and returns
 * only after they are done.
 */
using System.Numerics;

namespace Streethaul.Splines;

/// <summary>Computes the positions of the changed instances of one batch, in the spline's local space.</summary>
sealed class InstanceJob(Spline spline)
{
    /// <summary>The indexes of the changed instances in the batch.</summary>
    public readonly List<int> Changed = [];

    /// <summary>The result for each changed instance.</summary>
    public (Vector3 Position, Quaternion Rotation)[] Places = [];

    public void Run(InstanceBatch batch)
    {
        // The array only grows, so entries from Changed.Count on may be left from an earlier run.
        if (Places.Length < Changed.Count)
            Places = new (Vector3, Quaternion)[Changed.Capacity];
        JobRun.Start((first, last) => Execute(batch, first, last), Changed.Count, isWaitedFor: true).Complete();
    }

    void Execute(InstanceBatch batch, int first, int last)
    {
        var curve = new CachedCurve(spline.cache, spline.Loop);
        for (var i = first; i < last; i++)
        {
            ref var record = ref batch.NativeSplineInstances[Changed[i]];
            var placed = PlacedPoint.Of(
                curve,
                record.SplinePosition,
                record.AlignToEnd,
                record.RotationMode,
                spline.instancingOptimizationFlags);
            Places[i] = (placed.Point, Rotations.Look(placed.Forward, placed.Up) * record.SplineRotation);
            FindClosestSegment(curve, ref record);
            // The versions are now equal, so SplineInstances skips this record until something
            // raises version again.
            record.processedVersion = record.version;
        }
    }

    void FindClosestSegment(in CachedCurve curve, ref NativeSplineInstance record)
    {
        record.closestSegmentIndex = -1;
        record.closestSegmentZPosition = 0;
        if (spline.instancingOptimizationFlags.HasFlag(SplineOptimizationFlags.DISABLE_LINK_CROSSINGS))
            return;
        // Segment positions count from the start: on a curve of length 100, an end-aligned Z of 30
        // becomes 70.
        var z = record.AlignToEnd ? curve.Length - record.SplinePosition.Z : record.SplinePosition.Z;
        var nearest = float.MaxValue;
        for (var i = 0; i < curve.Segments.Length; i++)
        {
            var distance = MathF.Abs(curve.Segments[i].zPosition - z);
            if (distance >= nearest)
                continue;
            nearest = distance;
            record.closestSegmentIndex = i;
            record.closestSegmentZPosition = curve.Segments[i].zPosition;
        }
    }
}
