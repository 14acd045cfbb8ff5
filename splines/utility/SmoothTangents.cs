using System.Numerics;

namespace Streethaul.Splines;

/// <summary>
/// The data for a new segment on a curve that doesn't change the curve's shape: its anchor and handles, and the new inner handles of the
/// segments before and after it.
/// </summary>
public readonly record struct AutoSmoothData(
    int index,
    Vector3 anchor,
    Vector3 tangentA,
    Vector3 tangentB,
    Vector3 prevTangentA,
    Vector3 nextTangentB);

/// <summary>Computes handles that make a curve smooth.</summary>
static class SmoothTangents
{
    /// <summary>Divides the curve at the given time (de Casteljau's algorithm).</summary>
    public static AutoSmoothData ComputeAutoSmoothData(ReadOnlySpan<NativeSegment> records, float time)
    {
        time = Math.Clamp(time, 0, 1);
        var s = SplineUtility.GetSegmentIndex(records.Length, time);
        var u = Math.Clamp(SplineUtility.GetSegmentTime(s, records.Length, time), 0, 1);
        var start = records[s - 1];
        var end = records[s];
        var first = Vector3.Lerp(start.anchor, start.tangentA, u);
        var middle = Vector3.Lerp(start.tangentA, end.tangentB, u);
        var last = Vector3.Lerp(end.tangentB, end.anchor, u);
        var before = Vector3.Lerp(first, middle, u);
        var after = Vector3.Lerp(middle, last, u);
        return new AutoSmoothData(s, Vector3.Lerp(before, after, u), after, before, first, last);
    }

    /// <summary>
    /// Returns a handle in the direction from the previous anchor to the next one. It is shorter on the side of the nearer anchor.
    /// </summary>
    public static Vector3 CalculateAutoSmoothTangent(Vector3 previous, Vector3 current, Vector3 next, float tension)
    {
        var before = Vector3.Distance(current, previous);
        var after = Vector3.Distance(next, current);
        if (before == 0)
            return (next - current) * 0.1f;
        if (after == 0)
            return (current - previous) * 0.1f;
        var a = MathF.Pow(before, tension);
        var b = MathF.Pow(after, tension);
        return (next * (a * a) - previous * (b * b) + current * (b * b - a * a)) / (3 * a * (a + b));
    }

    public static NativeSegment CalculateAutoSmoothSegment(float tension, float roundness, NativeSegment record, Vector3 prevAnchor,
        bool usePrev, Vector3 nextAnchor, bool useNext)
    {
        if (!usePrev && !useNext)
            return record;
        var center = record.anchor;
        var previous = usePrev ? prevAnchor : 2 * center - nextAnchor;
        var next = useNext ? nextAnchor : 2 * center - prevAnchor;
        var ahead = CalculateAutoSmoothTangent(previous, center, next, tension);
        var behind = CalculateAutoSmoothTangent(next, center, previous, tension);
        if (ahead.LengthSquared() > 1e-6f)
            record.rotation = Rotations.Look(ahead, Vector3.Transform(Vector3.UnitY, record.rotation));
        var forward = Vector3.Transform(Vector3.UnitZ, record.rotation);
        record.tangentA = center + forward * (ahead.Length() * roundness);
        record.tangentB = center - forward * (behind.Length() * roundness);
        return record;
    }
}
