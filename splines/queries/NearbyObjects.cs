using System.Numerics;
using static Streethaul.Splines.GeneralUtility;

namespace Streethaul.Splines;

/// <summary>
/// Selects where <see cref="NearbyObjects.DistanceToClosestSplineObjectNonAlloc"/> searches. Objects exactly at the position need no
/// direction flag.
/// </summary>
[Flags]
public enum SplineSearchResultFlags
{
    NONE = 0,
    SEARCH_FORWARD = 1,
    SEARCH_BACKWARD = 2,

    /// <summary>Continues on the splines that are linked at the nearest linked segment.</summary>
    SEARCH_CLOSEST_LINK_FORWARD = 4,
    SEARCH_CLOSEST_LINK_BACKWARD = 8,
    NEED_SAME_X_POSITION = 16,
    NEED_SAME_Y_POSITION = 32,
}

/// <summary>An object that was found, and the distance to it. If it is on another spline, the distance leads through a link.</summary>
public readonly record struct SplineSearchResult(float distanceFromLink, float distanceFromTargetToLink, float distanceFromSplinePoint,
    SplineObject target, bool isOnLinkedSpline, bool isForwardAlongSpline);

/// <summary>Finds the nearest objects along a spline, for example the vehicle in front.</summary>
public static class NearbyObjects
{
    /// <summary>
    /// Adds the nearest objects to the list, in the order of their distance. Entries that are already in the list count as found, too.
    /// </summary>
    public static void DistanceToClosestSplineObjectNonAlloc(
        this Spline spline,
        List<SplineSearchResult> searchResults,
        Vector3 searchSplinePosition,
        int maxResults,
        SplineSearchResultFlags searchFlags,
        bool includeNestedSplineObjects,
        bool includeIgnoredLinks)
    {
        var search = new Search(spline, searchResults, maxResults, searchFlags, includeNestedSplineObjects);
        var position = SplineUtility.GetValidatedPosition(searchSplinePosition, spline.Length, spline.Loop);
        search.LookAlong(spline, position, 0, isLink: false);
        if (!search.Has(SplineSearchResultFlags.SEARCH_CLOSEST_LINK_FORWARD)
            && !search.Has(SplineSearchResultFlags.SEARCH_CLOSEST_LINK_BACKWARD))
            return;
        if (search.ClosestLinked(position, out var distance) is not { } linked)
            return;
        foreach (var link in linked.links!)
            if (link.splineParent.Exists() && link.splineParent != spline && (includeIgnoredLinks || !link.ignoreLink))
                search.LookAlong(link.splineParent, new Vector3(0, 0, link.zPosition), distance, isLink: true);
    }

    readonly struct Search(Spline spline, List<SplineSearchResult> results, int maxResults, SplineSearchResultFlags flags, bool withNested)
    {
        public bool Has(SplineSearchResultFlags flag) => (flags & flag) != 0;

        /// <param name="distance">Distance to the segment in metres, whether it is ahead or behind.</param>
        public Segment? ClosestLinked(Vector3 position, out float distance)
        {
            Segment? closest = null;
            var best = float.MaxValue;
            foreach (var segment in spline.segments)
            {
                if (segment.LinkCount() == 0)
                    continue;
                var away = SplineUtility.GetValidatedZDistance(position, new Vector3(0, 0, segment.zPosition), spline.Length, spline.Loop);
                if (away <= 0 && !Has(SplineSearchResultFlags.SEARCH_BACKWARD))
                    continue;
                if (away >= 0 && !Has(SplineSearchResultFlags.SEARCH_FORWARD))
                    continue;
                if (MathF.Abs(away) < MathF.Abs(best))
                {
                    closest = segment;
                    best = away;
                }
            }
            distance = MathF.Abs(best);
            return closest;
        }

        public void LookAlong(Spline along, Vector3 from, float offset, bool isLink)
        {
            var forward = isLink ? SplineSearchResultFlags.SEARCH_CLOSEST_LINK_FORWARD : SplineSearchResultFlags.SEARCH_FORWARD;
            var backward = isLink ? SplineSearchResultFlags.SEARCH_CLOSEST_LINK_BACKWARD : SplineSearchResultFlags.SEARCH_BACKWARD;
            foreach (var target in withNested ? along.objects.All : along.objects.Roots)
            {
                var place = target.splinePosition;
                var z = SplineUtility.GetValidatedZDistance(from, place, along.Length, along.Loop);
                if ((z < 0 && !Has(backward)) || (z > 0 && !Has(forward)))
                    continue;
                if (Has(SplineSearchResultFlags.NEED_SAME_X_POSITION) && !IsEqual(from.X, place.X, Tolerance))
                    continue;
                if (Has(SplineSearchResultFlags.NEED_SAME_Y_POSITION) && !IsEqual(from.Y, place.Y, Tolerance))
                    continue;
                Insert(new SplineSearchResult(offset, -z, MathF.Abs(z) + offset, target, isLink, z > 0));
            }
        }

        void Insert(in SplineSearchResult found)
        {
            var at = 0;
            while (at < results.Count && MathF.Abs(results[at].distanceFromSplinePoint) <= found.distanceFromSplinePoint)
                at++;
            results.Insert(at, found);
            if (results.Count > Math.Max(maxResults, 1))
                results.RemoveAt(results.Count - 1);
        }
    }
}
