/*
 * Finds splines in a set by a cheap test against the box around their control points, followed by
 * an exact test where one is needed. Nearest measures the curve itself, SegmentsAt compares
 * anchors, and Intersecting is content with the box.
 */
using System.Numerics;

namespace Streethaul.Splines;

/// <summary>Searches all splines for a spline or segment near a point or on a ray.</summary>
static class SplineSearch
{
    const float nearAnchors = 15;

    /// <param name="distanceToBounds">Splines that are farther away than this are skipped.</param>
    public static Spline? Nearest(Vector3 point, HashSet<Spline> splines, float distanceToBounds, out float time, out Vector3 nearestPoint)
    {
        Spline? found = null;
        var best = float.MaxValue;
        // These values remain if nothing is found. As 0 is also a valid time, callers have to
        // check the returned spline for null.
        time = 0;
        nearestPoint = Vector3.Zero;
        foreach (var spline in splines)
        {
            // A Bézier curve stays within the hull of its control points, so it can't be nearer
            // than their box. This skips the costly search without losing a match.
            if (!spline.IsEnabled() || spline.SegmentCount < 2 || Distance(spline.controlPointsBounds, point) > distanceToBounds)
                continue;
            var nearest = spline.GetNearestPoint(
                point,
                out var nearestTime,
                0, 1,
                precision: 8,
                steps100Meter: 20,
                ignoreYAxel: false,
                useFixedTime: false);
            var distance = Vector3.Distance(nearest, point);
            // The box can be near while the curve is not, so the limit is checked again.
            if (distance <= distanceToBounds && distance < best)
            {
                found = spline;
                best = distance;
                time = nearestTime;
                nearestPoint = nearest;
            }
        }
        return found;
    }

    static float Distance(Bounds box, Vector3 point) => Vector3.Distance(box.ClosestPoint(point), point);

    public static Spline? Intersecting(Ray ray, HashSet<Spline> splines)
    {
        // Returns the first match in the order of the set, which needn't be the one nearest to the
        // origin of the ray.
        foreach (var spline in splines)
            if (spline.IsEnabled() && spline.SegmentCount >= 2 && Hits(ray, spline.controlPointsBounds))
                return spline;
        return null;
    }

    static bool Hits(Ray ray, Bounds box)
    {
        var a = (box.Min - ray.Origin) / ray.Direction;
        var b = (box.Max - ray.Origin) / ray.Direction;
        var enter = Vector3.Min(a, b);
        var leave = Vector3.Max(a, b);
        // The ray hits if it has entered the box on all axes before it leaves on one. Along an
        // axis, a box from 5 to 10 gives 5 <= 10, a hit. From -10 to -5 it gives 0 <= -5, a miss,
        // because the 0 excludes boxes behind the origin.
        return Math.Max(Math.Max(enter.X, enter.Y), Math.Max(enter.Z, 0)) <= Math.Min(leave.X, Math.Min(leave.Y, leave.Z));
    }

    /// <summary>Finds segments at a point. The last segment of a closed spline is skipped, because it is a copy of the first one.</summary>
    public static void SegmentsAt(List<Segment> result, HashSet<Spline> splines, Vector3 worldPoint, float epsilon)
    {
        result.Clear();
        foreach (var spline in splines)
        {
            // An epsilon above nearAnchors doesn't extend the search to boxes farther away than
            // that.
            if (!spline.Exists() || !spline.Object.IsActiveInHierarchy || Distance(spline.controlPointsBounds, worldPoint) > nearAnchors)
                continue;
            for (var i = 0; i < spline.SegmentCount - (spline.Loop ? 1 : 0); i++)
                if (Vector3.Distance(spline.segments[i].GetPosition(ControlHandle.ANCHOR, Space.World), worldPoint) < epsilon)
                    result.Add(spline.segments[i]);
        }
    }
}
