/*
 * Cuts a list of segments at two times. Cut works on a copy: it finds or inserts an anchor for the
 * start, then for the end, and finally removes what lies outside. Both cuts are computed from the
 * unchanged records, so indices for the end must be shifted by one if a start segment was
 * inserted. AtLeastTwo then fills up results that are too short.
 */
using System.Numerics;

namespace Streethaul.Splines;

/// <summary>Cuts out a part of a spline. If a cut isn't at an anchor, a new segment is added there.</summary>
static class SplineSlice
{
    public static List<NativeSegment> Cut(NativeSegment[] records, float startTime, float endTime, float epsilon)
    {
        var result = new List<NativeSegment>(records);
        var start = Math.Clamp(startTime, 0, 1);
        var end = Math.Clamp(endTime, 0, 1);
        var first = AnchorAt(records.Length, start, epsilon);
        var last = AnchorAt(records.Length, end, epsilon);
        var startsAtCut = first < 0;
        if (startsAtCut)
        {
            var cut = SmoothTangents.ComputeAutoSmoothData(records, start);
            first = cut.index;
            Insert(result, first, cut);
            // Dividing the curve also changes the handle of the neighbour that faces the cut. The
            // old one would bend the remaining part differently.
            result[first + 1] = result[first + 1] with { tangentB = cut.nextTangentB };
            if (last >= 0)
                last++;
        }
        if (last < 0)
        {
            var cut = SmoothTangents.ComputeAutoSmoothData(records, end);
            last = cut.index + (startsAtCut ? 1 : 0);
            Insert(result, last, cut);
            // Both cuts are between the same two anchors, so the neighbour of the end is the
            // inserted start. With 4 records and times 0.4 and 0.6, the share is 0.2 * 3 = 0.6.
            if (startsAtCut && last == first + 1)
                ShortenHandles(result, first, Math.Clamp((end - start) * (records.Length - 1), 0, 1));
            else
                result[last - 1] = result[last - 1] with { tangentA = cut.prevTangentA };
        }
        // The end is removed first, because removing the start would shift last.
        if (last + 1 < result.Count)
            result.RemoveRange(last + 1, result.Count - last - 1);
        // If the end time is before the start time, first can exceed the count. The limit then
        // leaves an empty list.
        result.RemoveRange(0, Math.Min(first, result.Count));
        return AtLeastTwo(result, records, start);
    }

    static int AnchorAt(int count, float time, float epsilon)
    {
        // Anchors are evenly spaced in time: with 5 segments, they are at 0, 0.25, 0.5, 0.75 and
        // 1. The result is -1 if none is near enough.
        for (var i = 0; i < count; i++)
            if (MathF.Abs(i / (float)(count - 1) - time) < epsilon)
                return i;
        return -1;
    }

    static void Insert(List<NativeSegment> result, int index, in AutoSmoothData cut) =>
        result.Insert(index, new NativeSegment { anchor = cut.anchor, tangentA = cut.tangentA, tangentB = cut.tangentB });

    /// <summary>
    /// Adjusts the handles if both cuts are between the same two segments. The original handles would be too long for the remaining part.
    /// </summary>
    /// <param name="share">The remaining fraction of the curve between the two segments.</param>
    static void ShortenHandles(List<NativeSegment> result, int first, float share)
    {
        var start = result[first];
        var end = result[first + 1];
        var behind = end.tangentB - end.anchor;
        var distance = Vector3.Distance(end.anchor, start.anchor);
        if (behind.Length() > distance)
            end.tangentB = end.anchor + behind.Normalized() * distance;
        // A share of 1 keeps the handle, and smaller shares pull it towards the middle between the
        // anchor and the opposite handle. That handle must already be limited here, but not yet
        // shortened.
        start.tangentA = Vector3.Lerp((start.anchor + end.tangentB) / 2, start.tangentA, share);
        // This handle points out of the slice, so it just gets the opposite direction and a length
        // of 1.
        start.tangentB = start.anchor + (start.anchor - start.tangentA).Normalized();
        end.tangentB = Vector3.Lerp((end.anchor + end.tangentB) / 2, end.tangentB, share);
        result[first] = start;
        result[first + 1] = end;
    }

    static List<NativeSegment> AtLeastTwo(List<NativeSegment> result, NativeSegment[] records, float time)
    {
        if (result.Count == 0)
        {
            var position = SplineUtilityNative.GetPosition(records, time);
            result.Add(new NativeSegment { anchor = position, tangentA = position + Vector3.UnitZ, tangentB = position - Vector3.UnitZ });
        }
        // A single segment, as when both times are at the same anchor, is doubled to form a curve
        // without length.
        if (result.Count == 1)
            result.Add(result[0]);
        return result;
    }
}
