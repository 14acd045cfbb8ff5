/*
 * Searches a spline for the place nearest to a world point, and hands the search between two
 * splines on to SplineUtility. The short overloads fill in defaults, and for a single spline they
 * end in the longest GetNearestPoint. That method creates a Search, calls LookAlong for the best
 * coarse sample, and then calls Refine with ever smaller steps. LookAlong must come first, because
 * Refine starts from the Time it left.
 */
using System.Numerics;

namespace Streethaul.Splines;

/// <summary>The nearest points of two splines in world space, and the curve parameters there.</summary>
public readonly record struct SplineClosestResult(Vector3 pointA, Vector3 pointB, double timeA, double timeB);

/// <summary>
/// Finds the point of a spline that is nearest to another point. It first compares points along the curve, and then searches with smaller
/// steps.
/// </summary>
public static class NearestPoints
{
    /// <summary>
    /// The number of refinements. Each one divides the step by 1.66, so after 8 it is about 1/58 of
    /// the coarse step.
    /// </summary>
    const int precise = 8;
    const float sparse = 5;

    /// <param name="useFixedTime">If true, all times are fractions of the spline's length instead of curve parameters.</param>
    /// <param name="ignoreYAxel">If true, differences in height are ignored.</param>
    public static Vector3 GetNearestPoint(
        this Spline spline,
        Vector3 worldPoint,
        out float time,
        float startTime,
        float endTime,
        int precision,
        float steps100Meter,
        bool ignoreYAxel,
        bool useFixedTime)
    {
        var search = new Search(spline, worldPoint, ignoreYAxel, useFixedTime);
        var step = SplineUtilityNative.NearestSearchStep(spline.Length, steps100Meter);
        search.LookAlong(startTime, endTime, step);
        for (var i = 0; i < precision; i++)
            search.Refine(step /= 1.66f);
        // Refine knows only the limits 0 and 1, and none on a closed spline, so the time can have
        // left the caller's range.
        time = Math.Clamp(search.Time, startTime, endTime);
        return search.Point;
    }

    public static Vector3 GetNearestPoint(this Spline spline, Vector3 worldPoint) =>
        spline.GetNearestPoint(worldPoint, out _, 0, 1, precise, sparse, ignoreYAxel: false, useFixedTime: false);

    /// <summary>
    /// The resulting fixedTime must go through FixedTimeToTime before it is given to GetPosition.
    /// </summary>
    public static Vector3 GetNearestPointFixedTime(this Spline spline, Vector3 worldPoint, out float fixedTime, int precision = precise,
        float stepsPer100Meter = sparse, bool ignoreYAxel = false) =>
        spline.GetNearestPoint(worldPoint, out fixedTime, 0, 1, precision, stepsPer100Meter, ignoreYAxel, useFixedTime: true);

    public static float GetNearestTime(
        this Spline spline,
        Vector3 worldPoint,
        float startTime,
        float endTime,
        int precision,
        float steps100Meter,
        bool ignoreYAxel,
        bool useFixedTime)
    {
        spline.GetNearestPoint(worldPoint, out var time, startTime, endTime, precision, steps100Meter, ignoreYAxel, useFixedTime);
        return time;
    }

    public static float GetNearestTime(this Spline spline, Vector3 worldPoint, int precision, float steps100Meter) =>
        spline.GetNearestTime(worldPoint, 0, 1, precision, steps100Meter, ignoreYAxel: false, useFixedTime: false);

    public static float GetNearestFixedTime(this Spline spline, Vector3 worldPoint, int precision, float steps100Meter) =>
        spline.GetNearestTime(worldPoint, 0, 1, precision, steps100Meter, ignoreYAxel: false, useFixedTime: true);

    /// <summary>
    /// Both curves are converted to world space first, so that splines with different transforms
    /// can be compared.
    /// </summary>
    public static SplineClosestResult GetNearestPoints(this Spline spline, Spline other, int precision, float stepsPer100Meter) =>
        SplineUtility.GetNearestPoints(SplineUtilityNative.CreateNativeArray(spline.segments, Space.World), spline.Length,
            SplineUtilityNative.CreateNativeArray(other.segments, Space.World), other.Length, precision, stepsPer100Meter);

    struct Search(Spline spline, Vector3 target, bool ignoreYAxel, bool useFixedTime)
    {
        public float Time = -1;
        public Vector3 Point;

        /// <summary>
        /// The step must be above 0, or the loop would not end. If startTime isn't below endTime,
        /// nothing is sampled and Time stays -1.
        /// </summary>
        public void LookAlong(float startTime, float endTime, float step)
        {
            var nearest = float.MaxValue;
            for (var time = startTime; time < endTime; time += step)
            {
                var point = At(time);
                var distance = Distance(point);
                if (distance < nearest)
                {
                    nearest = distance;
                    Time = time;
                    Point = point;
                }
            }
        }

        /// <summary>
        /// Moves to the nearer neighbour without comparing the current point. Later steps can still
        /// lead back, since together they approach 1.5 times this one (1/1.66 + 1/1.66² + ... =
        /// 1/0.66).
        /// </summary>
        public void Refine(float step)
        {
            var aheadTime = Time + step;
            var behindTime = Time - step;
            if (!spline.Loop)
            {
                aheadTime = Math.Clamp(aheadTime, 0, 1);
                behindTime = Math.Clamp(behindTime, 0, 1);
            }
            var ahead = At(aheadTime);
            var behind = At(behindTime);
            (Time, Point) = Distance(ahead) > Distance(behind) ? (behindTime, behind) : (aheadTime, ahead);
        }

        /// <summary>
        /// Time stays in the unit that the caller chose; it is converted only for the lookup.
        /// </summary>
        readonly Vector3 At(float time) => spline.GetPosition(useFixedTime ? spline.FixedTimeToTime(time) : time);

        /// <summary>
        /// Flattening affects only the comparison; Point keeps the height of the curve.
        /// </summary>
        readonly float Distance(Vector3 point) => (ignoreYAxel ? (point - target).OnGround() : point - target).Length();
    }
}
