using System.Numerics;

namespace Streethaul.Geometry;

/// <summary>
/// Tests whether two segments intersect on the ground. Touching counts as an intersection. Parallel segments never intersect, even if they
/// overlap.
/// </summary>
static class SegmentCrossing
{
    public static bool Find(Vector3 a, Vector3 b, Vector3 c, Vector3 d, out float alongFirst) =>
        LineCrossing.Find(a, b, c, d, out alongFirst, out var alongSecond) && alongFirst is >= 0 and <= 1 && alongSecond is >= 0 and <= 1;

    public static bool Exists(in Edge a, in Edge b) => Find(a.start, a.end, b.start, b.end, out _);

    /// <summary>
    /// Returns the first pair that intersects: the lowest index in the first list, and then in the second. (-1, -1) if there is none.
    /// </summary>
    public static (int First, int Second) FindPair(ReadOnlySpan<Edge> first, ReadOnlySpan<Edge> second)
    {
        for (var i = 0; i < first.Length; i++)
        {
            var index = FindAny(first[i], second);
            if (index != -1)
                return (i, index);
        }
        return (-1, -1);
    }

    public static int FindAny(in Edge edge, ReadOnlySpan<Edge> others)
    {
        var (low, high) = (Vector3.Min(edge.start, edge.end), Vector3.Max(edge.start, edge.end));
        for (var i = 0; i < others.Length; i++)
        {
            // PERF: most pairs are far apart, and comparing their ranges is faster than computing an intersection.
            ref readonly var other = ref others[i];
            if (!IsApart(other.start.X, other.end.X, low.X, high.X)
                && !IsApart(other.start.Z, other.end.Z, low.Z, high.Z)
                && Exists(edge, other))
                return i;
        }
        return -1;
    }

    /// <summary>True if both numbers lie on the same side of the range.</summary>
    static bool IsApart(float a, float b, float low, float high) => (a < low && b < low) || (a > high && b > high);
}
