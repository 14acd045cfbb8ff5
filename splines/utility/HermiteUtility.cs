namespace Streethaul.Splines;

/// <summary>A part of a curve between two keys. The tangents are already multiplied by the duration of the part.</summary>
public readonly record struct HermiteSegment(
    float timeStart,
    float timeEnd,
    float valueStart,
    float valueEnd,
    float tangentStart,
    float tangentEnd);

/// <summary>Evaluates curves that were converted to an array of parts, so that jobs can read them.</summary>
public static class HermiteUtility
{
    /// <summary>Before the first and after the last part, the curve is constant.</summary>
    public static float Evaluate(ReadOnlySpan<HermiteSegment> pieces, float t)
    {
        if (pieces.IsEmpty)
            return 0;
        foreach (ref readonly var piece in pieces)
            if (t >= piece.timeStart && t <= piece.timeEnd)
                return Within(piece, (t - piece.timeStart) / (piece.timeEnd - piece.timeStart));
        return t < pieces[0].timeStart ? pieces[0].valueStart : pieces[^1].valueEnd;
    }

    static float Within(in HermiteSegment piece, float s)
    {
        var s2 = s * s;
        var s3 = s * s * s;
        return (2 * s3 - 3 * s2 + 1) * piece.valueStart + (s3 - 2 * s2 + s) * piece.tangentStart
            + (-2 * s3 + 3 * s2) * piece.valueEnd + (s3 - s2) * piece.tangentEnd;
    }

    public static HermiteSegment[] ConvertToNative(Curve? curve)
    {
        var pieces = new HermiteSegment[Math.Max(0, (curve?.Keys.Count ?? 0) - 1)];
        for (var i = 0; i < pieces.Length; i++)
        {
            var from = curve!.Keys[i];
            var to = curve.Keys[i + 1];
            var time = to.Time - from.Time;
            pieces[i] = new HermiteSegment(from.Time, to.Time, from.Value, to.Value, time * from.OutTangent, time * to.InTangent);
        }
        return pieces;
    }
}
