namespace Streethaul.Content;

/// <summary>Goes smoothly through values at given times and never beyond them, so what stays equal between two times stays still.</summary>
/// <param name="loop">Time after which it starts again; 0 for a curve that holds its ends.</param>
sealed class Curve(float loop, params (float Time, float Value)[] keys)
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

    /// <summary>A cubic with the given slopes at its ends; t runs from 0 to 1.</summary>
    public static float Between(float from, float to, float fromSlope, float toSlope, float t)
    {
        var rest = 1 - t;
        return rest * rest * (from * (1 + 2 * t) + fromSlope * t) + t * t * (to * (1 + 2 * rest) - toSlope * rest);
    }

    /// <summary>Zero at a high or low point, else nearer to the flatter side.</summary>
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
