namespace Streethaul.Content;

/// <summary>
/// A smooth curve through values at given times. It never overshoots them, so between two equal values it stays constant.
/// </summary>
/// <param name="loop">
/// Length of the curve, after which it starts again. With 0, the curve keeps its first and last value outside of its times.
/// </param>
sealed class ClipCurve(float loop, params (float Time, float Value)[] keys)
{
    public float At(float time)
    {
        if (loop > 0)
            time -= MathF.Floor((time - keys[0].Time) / loop) * loop;
        else if (time <= keys[0].Time)
            return keys[0].Value;
        else if (time >= keys[^1].Time)
            return keys[^1].Value;
        var i = 0;
        while (i + 1 < keys.Length && keys[i + 1].Time <= time)
            i++;
        var from = Key(i);
        var to = Key(i + 1);
        var length = to.Time - from.Time;
        return Between(from.Value, to.Value, SlopeAt(i) * length, SlopeAt(i + 1) * length, (time - from.Time) / length);
    }

    /// <summary>A cubic between two values with the given slopes at its ends. t runs from 0 to 1.</summary>
    public static float Between(float from, float to, float fromSlope, float toSlope, float t)
    {
        var remaining = 1 - t;
        return remaining * remaining * (from * (1 + 2 * t) + fromSlope * t) + t * t * (to * (1 + 2 * remaining) - toSlope * remaining);
    }

    /// <summary>
    /// Returns the slope of the curve at one of its values. It is zero at a highest or lowest value. Elsewhere it is the harmonic mean of
    /// the slopes on both sides, which prevents overshooting.
    /// </summary>
    float SlopeAt(int i)
    {
        if (loop <= 0 && (i == 0 || i == keys.Length - 1))
            return 0;
        var before = Key(i - 1);
        var here = Key(i);
        var after = Key(i + 1);
        var rise = (here.Value - before.Value) / (here.Time - before.Time);
        var next = (after.Value - here.Value) / (after.Time - here.Time);
        return rise * next <= 0 ? 0 : 2 * rise * next / (rise + next);
    }

    (float Time, float Value) Key(int i) =>
        i < 0 ? (keys[i + keys.Length].Time - loop, keys[i + keys.Length].Value)
        : i < keys.Length ? keys[i]
        : (keys[i - keys.Length].Time + loop, keys[i - keys.Length].Value);
}
