/*
 * Each pass compares all samples in a window on one spline with all samples in a window on the
 * other, and keeps the closest pair. The first pass covers both splines whole. Later passes are
 * centred on the best times so far and use half the step.
 */
using System.Numerics;

namespace Streethaul.Splines;

/// <summary>
/// Finds the nearest points of two splines. It compares samples of both, and then repeats this with smaller steps around the best pair.
/// </summary>
static class NearestPointsSplinesJob
{
    const double widestStep = 0.2, finestStep = 1e-4, noStep = 1e-11;

    public static SplineClosestResult Run(
        ReadOnlySpan<NativeSegment> spline1,
        float length1,
        ReadOnlySpan<NativeSegment> spline2,
        float length2,
        float stepsPer100Meter,
        int precision)
    {
        var best = new SplineClosestResult(Vector3.Zero, Vector3.Zero, 0.5, 0.5);
        var step1 = FirstStep(length1, stepsPer100Meter);
        var step2 = FirstStep(length2, stepsPer100Meter);
        var half1 = 0.5;
        var half2 = 0.5;
        var nearest = 99999f;
        for (var pass = 0; pass < precision; pass++)
        {
            var center1 = best.timeA;
            var center2 = best.timeB;
            // The bound is one step past the window, so that rounding or an uneven step can't
            // leave out its end.
            for (var a = center1 - half1; a < center1 + half1 + step1; a += step1)
            {
                var p1 = SplineUtilityNative.GetPosition(spline1, (float)Math.Clamp(a, 0, 1));
                for (var b = center2 - half2; b < center2 + half2 + step2; b += step2)
                {
                    var p2 = SplineUtilityNative.GetPosition(spline2, (float)Math.Clamp(b, 0, 1));
                    if (Vector3.Distance(p1, p2) is var distance && distance < nearest)
                    {
                        nearest = distance;
                        best = new SplineClosestResult(p1, p2, a, b);
                    }
                }
            }
            if (step1 / 2 < noStep || step2 / 2 < noStep)
                break;
            // With a step of 0.1 and a best time of 0.5, the next pass goes from 0.3 to 0.7 in
            // steps of 0.05.
            half1 = 2 * step1;
            half2 = 2 * step2;
            step1 /= 2;
            step2 /= 2;
        }
        return best;
    }

    /// <summary>
    /// A length of 200 with 10 steps gives 100 / 200 / 10 = 0.05. A length near zero counts as 1,
    /// which avoids a division by zero.
    /// </summary>
    static double FirstStep(float length, float stepsPer100Meter) =>
        Math.Max(
            Math.Min(100 / (GeneralUtility.IsZero(length, GeneralUtility.Tolerance) ? 1d : length) / stepsPer100Meter, widestStep),
            finestStep);
}
