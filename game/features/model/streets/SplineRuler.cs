using System.Numerics;

namespace Streethaul.Features;

/// <summary>Finds points on a spline by their distance from its start. The length of each curve is measured only once.</summary>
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

    /// <summary>The spline must have at least one curve.</summary>
    public (Vector3 Position, Vector3 Direction, int Curve) At(float distance)
    {
        var curve = 0;
        while (curve < lengths.Length - 1 && distance > lengths[curve])
            distance -= lengths[curve++];
        LineMath.EvaluateSplineCurveAtDistance(spline, curve, distance, out var position, out var direction, RoadConstants.splineSamples);
        return (position, direction, curve);
    }
}
