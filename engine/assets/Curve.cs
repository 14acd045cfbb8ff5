namespace Streethaul.Engine;

public readonly record struct CurveKey(float Time, float Value, float InTangent = 0, float OutTangent = 0);

/// <summary>A smooth curve through keys with tangents. Before the first and after the last key it is constant.</summary>
public sealed class Curve(params CurveKey[] keys)
{
    public IReadOnlyList<CurveKey> Keys => keys;

    public static Curve Line(float fromTime, float fromValue, float toTime, float toValue)
    {
        var slope = (toValue - fromValue) / (toTime - fromTime);
        return new Curve(new CurveKey(fromTime, fromValue, slope, slope), new CurveKey(toTime, toValue, slope, slope));
    }

    /// <summary>Connects evenly spaced values by straight lines, from time 0 to 1.</summary>
    public static Curve Through(ReadOnlySpan<float> values)
    {
        var keys = new CurveKey[values.Length];
        for (var i = 0; i < keys.Length; i++)
        {
            var before = i > 0 ? values[i] - values[i - 1] : 0;
            var after = i + 1 < keys.Length ? values[i + 1] - values[i] : 0;
            keys[i] = new CurveKey((float)i / (keys.Length - 1), values[i], before * (keys.Length - 1), after * (keys.Length - 1));
        }
        return new Curve(keys);
    }

    public float Evaluate(float time)
    {
        if (keys.Length == 0)
            return 0;
        if (!(time > keys[0].Time))
            return keys[0].Value;
        for (var i = 1; i < keys.Length; i++)
            if (time < keys[i].Time)
                return Between(keys[i - 1], keys[i], time);
        return keys[^1].Value;
    }

    static float Between(CurveKey a, CurveKey b, float time)
    {
        var length = b.Time - a.Time;
        var t = (time - a.Time) / length;
        var t2 = t * t;
        var t3 = t * t * t;
        return (2 * t3 - 3 * t2 + 1) * a.Value + (t3 - 2 * t2 + t) * length * a.OutTangent
            + (3 * t2 - 2 * t3) * b.Value + (t3 - t2) * length * b.InTangent;
    }
}
