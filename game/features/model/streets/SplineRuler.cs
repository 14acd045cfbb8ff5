using System.Numerics;

namespace Streethaul.Features;

/// <summary>Finds places along a spline by their distance. Measures each of its curves once, however many places are asked for.</summary>
sealed class SplineRuler
{
    readonly List<Vector3> spline;
    readonly float[] lengths;

    public readonly float Length;

    public SplineRuler(List<Vector3> spline)
    {
        this.spline = spline;
        lengths = new float[LineMath.GetSplineCurveCount(spline)];
        for (var i = 0; i < lengths.Length; i++)
            Length += lengths[i] = LineMath.GetSplineCurveLength(spline, i, RoadConstants.splineSamples);
    }

    /// <summary>Only for a spline that has a length.</summary>
    public (Vector3 Position, Vector3 Direction, int Curve) At(float distance)
    {
        var curve = 0;
        while (curve < lengths.Length - 1 && distance > lengths[curve])
            distance -= lengths[curve++];
        LineMath.EvaluateSplineCurveAtDistance(spline, curve, distance, out var position, out var direction, RoadConstants.splineSamples);
        return (position, direction, curve);
    }
}
