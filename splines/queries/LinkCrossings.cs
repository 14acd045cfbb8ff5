using System.Numerics;

namespace Streethaul.Splines;

/// <summary>
/// Selects links that
/// <see cref="LinkCrossings.FindLinkCrossingsNonAlloc(Spline, List{Segment}, Vector3, Vector3, LinkFlags, out Segment)"/> ignores.
/// </summary>
[Flags]
public enum LinkFlags
{
    NONE = 0,
    SKIP_LAST = 1,
    SKIP_FIRST = 2,
    SKIP_SELF = 4,
}

/// <summary>Finds links at which an object can move from one spline to another.</summary>
public static class LinkCrossings
{
    /// <summary>Finds the first linked segment between the two positions, and adds its links to the list.</summary>
    /// <param name="currentSegment">The segment, or null if there is none.</param>
    public static void FindLinkCrossingsNonAlloc(
        this Spline spline,
        List<Segment> result,
        Vector3 splinePosition,
        Vector3 previousSplinePosition,
        LinkFlags linkFlags,
        out Segment? currentSegment)
    {
        var z = splinePosition.Z;
        var previousZ = previousSplinePosition.Z;
        if (spline.Loop && z > spline.Length)
        {
            var rounds = MathF.Floor(z / spline.Length) * spline.Length;
            z -= rounds;
            previousZ -= rounds;
        }
        currentSegment = FirstPassed(spline, previousZ, z);
        if (currentSegment is null)
            return;
        foreach (var link in currentSegment.links!)
            if (!IsSkipped(link, currentSegment, linkFlags))
                result.Add(link);
    }

    public static Segment? FindLinkCrossingsNonAlloc(
        this Spline spline,
        List<Segment> result,
        Vector3 splinePosition,
        Vector3 previousSplinePosition)
    {
        spline.FindLinkCrossingsNonAlloc(result, splinePosition, previousSplinePosition, LinkFlags.NONE, out var currentSegment);
        return currentSegment;
    }

    static Segment? FirstPassed(Spline spline, float from, float to)
    {
        foreach (var segment in spline.segments)
            if (segment.LinkCount() > 0 && WasPassed(segment.zPosition, from, to))
                return segment;
        return null;
    }

    static bool WasPassed(float at, float from, float to) => at == to || (at > Math.Min(from, to) && at < Math.Max(from, to));

    static bool IsSkipped(Segment link, Segment current, LinkFlags flags) =>
        link.ignoreLink
        || (flags.HasFlag(LinkFlags.SKIP_SELF) && link == current)
        || (flags.HasFlag(LinkFlags.SKIP_FIRST) && link.indexInSpline == 0)
        || (flags.HasFlag(LinkFlags.SKIP_LAST) && link.indexInSpline == link.splineParent!.SegmentCount - 1);

    /// <summary>Returns the position along the linked spline that corresponds to the position on this one.</summary>
    public static float CalculateLinkCrossingZPosition(
        this Spline spline,
        Vector3 splinePosition,
        Segment fromSegment,
        Segment toSegment) =>
        toSegment.zPosition + SplineUtility.GetValidatedPosition(splinePosition, spline.Length, spline.Loop).Z - fromSegment.zPosition;
}
