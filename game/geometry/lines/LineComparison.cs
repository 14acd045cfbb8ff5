/*
 * Compares lines point by point in their stored order, without looking for the nearest points.
 * AreEqual tries both directions at once. IsSubset and SubsetConfidence let Pair align the shorter
 * line with the longer one at a shared end, then measure the distance of each pair.
 */
using System.Numerics;

namespace Streethaul.Geometry;

/// <summary>Finds streets that the map contains twice, completely or in part.</summary>
static class LineComparison
{
    const float SameEndSquared = 1, SameLineSquared = 2;

    public static bool AreEqual(Vector3[] a, Vector3[] b)
    {
        if (a.Length != b.Length)
            return false;
        var forwards = true;
        var backwards = true;
        // Stops once neither direction can match. Two empty arrays count as equal.
        for (var i = 0; i < a.Length && (forwards || backwards); i++)
        {
            forwards = forwards && a[i].IsCloseToSqrMagnitude(b[i], SameLineSquared);
            backwards = backwards && a[i].IsCloseToSqrMagnitude(b[^(i + 1)], SameLineSquared);
        }
        return forwards || backwards;
    }

    public static bool IsSubset(Line line, Line otherLine)
    {
        if (!Pair(line, otherLine, out var pairing))
            return false;
        // If both ends meet, the points between them aren't compared and the line counts as a
        // subset.
        for (var i = 0; !pairing.BothEndsMeet && i < pairing.Shorter.Length; i++)
            if (Vector3.DistanceSquared(pairing.Shorter[i], pairing.PartnerOf(i)) >= SameEndSquared)
                return false;
        return true;
    }

    public static float SubsetConfidence(Line line, Line otherLine, float distanceThreshold)
    {
        if (!Pair(line, otherLine, out var pairing))
            return 0;
        if (pairing.BothEndsMeet)
            return 1;
        if (distanceThreshold == 0)
            return 0;
        // The average over the shorter line's points: with a threshold of 4, distances of 0, 2 and
        // 6 give 1, 0.5 and 0, so the result is 0.5.
        var confidence = 0f;
        for (var i = 0; i < pairing.Shorter.Length; i++)
            confidence += Math.Clamp(1 - Vector3.Distance(pairing.Shorter[i], pairing.PartnerOf(i)) / distanceThreshold, 0, 1)
                / pairing.Shorter.Length;
        return confidence;
    }

    /// <summary>Assigns points of the longer line to those of the shorter one: point i belongs to point First + i · Step.</summary>
    readonly record struct Pairing(Vector3[] Shorter, Vector3[] Longer, int First, int Step, bool BothEndsMeet)
    {
        public Vector3 PartnerOf(int i) => Longer[First + i * Step];
    }

    /// <summary>
    /// Pairs the points of both lines, beginning at ends that lie at the same position. Returns false if there are no such ends.
    /// </summary>
    static bool Pair(Line line, Line otherLine, out Pairing pairing)
    {
        var (s, l) = line.distance <= otherLine.distance
            ? (line.featureWorldPoints, otherLine.featureWorldPoints)
            : (otherLine.featureWorldPoints, line.featureWorldPoints);
        pairing = default;
        // The line with the smaller distance can still have more points. PartnerOf would then run
        // past the other's array.
        if (l.Length < s.Length)
            return false;
        var starts = Meet(s[0], l[0]);
        var ends = Meet(s[^1], l[^1]);
        var startAtEnd = Meet(s[0], l[^1]);
        var endAtStart = Meet(s[^1], l[0]);
        var both = (starts && ends) || (startAtEnd && endAtStart);
        // For 3 points against 5, the four cases pair with 0, 1, 2, then 2, 3, 4, then 4, 3, 2 and
        // 2, 1, 0. If several ends meet, the first case wins.
        if (starts)
            pairing = new Pairing(s, l, 0, 1, both);
        else if (ends)
            pairing = new Pairing(s, l, l.Length - s.Length, 1, both);
        else if (startAtEnd)
            pairing = new Pairing(s, l, l.Length - 1, -1, both);
        else if (endAtStart)
            pairing = new Pairing(s, l, s.Length - 1, -1, both);
        // The default pairing has no Shorter, which tells that no case applied.
        return pairing.Shorter is not null;
    }

    static bool Meet(Vector3 a, Vector3 b) => a.IsCloseToSqrMagnitude(b, SameEndSquared);
}
