namespace Streethaul.Splines.Examples;

/// <summary>Measures the smallest distance of a pipeline from all others, and of its newest piece from its older ones.</summary>
sealed class PipeClearance(float threshold)
{
    const float epsilon = 0.0001f, steps = 25;
    const int precision = 7;

    public float Distance { get; private set; } = float.MaxValue;

    /// <summary>The two points with the smallest distance.</summary>
    public Vector3 PointA { get; private set; }
    public Vector3 PointB { get; private set; }

    /// <summary>The start and end points of the compared pieces, to be drawn for debugging.</summary>
    public readonly List<(Vector3 Start, Vector3 End)> Slices = [];

    public void Measure(Spline active, IEnumerable<Spline> others)
    {
        var records = RecordsOf(active);
        if (active.SegmentCount > 2)
            CompareWithItself(active, records);
        var whole = Slice(active, records, 1.5f * threshold, active.Length);
        foreach (var other in others)
            if (other != active && other.controlPointsBounds.Intersects(active.controlPointsBounds))
                Compare(whole, active.Length - threshold, RecordsOf(other), other.Length);
    }

    static NativeSegment[] RecordsOf(Spline spline) =>
        SplineUtilityNative.CreateNativeArray([.. Enumerable.Range(0, spline.SegmentCount).Select(spline.GetSegmentAtIndex)], Space.World);

    /// <summary>
    /// Compares the newest piece with the older ones. The parts next to their common joint are left out, because they always touch.
    /// </summary>
    void CompareWithItself(Spline active, NativeSegment[] records)
    {
        var joint = active.GetSegmentAtIndex(active.SegmentCount - 2);
        var older = Slice(active, records, 1.5f * threshold, joint.ZPosition);
        var newer = Slice(active, records, joint.ZPosition + 1.5f * threshold, active.Length);
        Compare(older, active.Length - joint.Length, newer, joint.Length * 0.5f);
    }

    /// <param name="from">Distance from the spline's start in metres.</param>
    NativeSegment[] Slice(Spline spline, NativeSegment[] records, float from, float to)
    {
        float TimeAt(float z) => spline.Length > 0 ? spline.TimeToFixedTime(Math.Clamp(z / spline.Length, 0, 1)) : 1;
        NativeSegment[] slice = [.. SplineUtility.CreateSlice(records, TimeAt(from), TimeAt(to), epsilon)];
        Slices.Add((slice[0].anchor, slice[^1].anchor));
        return slice;
    }

    void Compare(NativeSegment[] a, float lengthA, NativeSegment[] b, float lengthB)
    {
        var nearest = SplineUtility.GetNearestPoints(a, Math.Max(lengthA, 1), b, Math.Max(lengthB, 1), precision, steps);
        var distance = Vector3.Distance(nearest.pointA, nearest.pointB);
        if (distance < Distance)
        {
            Distance = distance;
            PointA = nearest.pointA;
            PointB = nearest.pointB;
        }
    }
}
