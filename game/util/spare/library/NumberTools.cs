using System.Numerics;

namespace Streethaul.Util;

// Random choices, sums, ranges, and calculations with vectors.
public static partial class ZVUtils
{
    static readonly string[] romanNumerals = ["", "I", "II", "III", "IV", "V", "VI", "VII", "VIII", "IX", "X", "X+"];

    // ---- chance ----

    public static bool RandomChoice() => SharedRandom.Next(2) == 1;
    public static bool RollChance(float chance) => chance >= SharedRandom.NextSingle();
    public static float Random2(Vector2 value) => value.X + SharedRandom.NextSingle() * (value.Y - value.X);

    /// <summary>The chance of the first positive weight is slightly too high: it counts as one more than it is.</summary>
    public static int GetWeightedChoice(List<int> weights) => Choose(weights, 0, whenPastEnd: weights.Count - 1);
    public static int GetWeightedChoice(int[] weights, int startIndex) => Choose(weights, startIndex, whenPastEnd: 0);

    static int Choose(IReadOnlyList<int> weights, int start, int whenPastEnd)
    {
        if (weights.Count == 0)
        {
            Log.Error("Error: Return Choice outside of array - 0");
            return -1;
        }
        if (start >= weights.Count)
            return whenPastEnd;
        var left = SharedRandom.Next(1 + weights.Skip(start).Sum());
        for (var i = start; i < weights.Count; i++)
        {
            if (weights[i] <= 0)
                continue;
            if (weights[i] >= left)
                return i;
            left -= weights[i];
        }
        return weights.Count - 1;
    }

    // ---- sums and ranges ----

    public static float GetSum(IEnumerable<float> values) => values.Sum();
    public static int GetSum(IEnumerable<int> values) => values.Sum();

    /// <summary>
    /// Unlike the result of <see cref="Helpers.Remap"/>, this one lies outside of the second range if the value lies outside of the first.
    /// </summary>
    public static float Remap(float value, float range1Min, float range1Max, float range2Min, float range2Max) =>
        (value - range1Min) / (range1Max - range1Min) * (range2Max - range2Min) + range2Min;

    public static float Remap(float value, Vector2 range1, Vector2 range2) => Remap(value, range1.X, range1.Y, range2.X, range2.Y);

    public static float RemapClamped(float value, float range1Min, float range1Max, float range2Min, float range2Max) =>
        Math.Clamp((value - range1Min) / (range1Max - range1Min), 0, 1) * (range2Max - range2Min) + range2Min;

    public static float RemapNormalized(float value, float range1Min, float range1Max, float range2Min, float range2Max) =>
        RemapClamped(value, range1Min, range1Max, range2Min, range2Max);

    /// <summary>
    /// Moves a number towards the target, but never past it. Call it every frame; <paramref name="accel"/> is the change per second of real
    /// time.
    /// </summary>
    public static float IncrementTowards(float n, float target, float accel)
    {
        if (n == target)
            return n;
        var direction = target - n >= 0 ? 1 : -1;
        var next = n + direction * Host.Current!.Time.UnscaledDelta * accel;
        return (target - next >= 0 ? 1 : -1) == direction ? next : target;
    }

    public static string ConvertIntToRomanNumeral(int amount) => romanNumerals[Math.Clamp(amount, 0, romanNumerals.Length - 1)];

    public static string ConvertSecondsToTimeString(float seconds)
    {
        var time = TimeSpan.FromSeconds((long)seconds);
        return FormattableString.Invariant($"{(long)time.TotalHours}:{time.Minutes:00}:{time.Seconds:00}");
    }

    // ---- vectors ----

    public static Vector3 V3(float value) => new(value);
    public static Vector2 Add(Vector2 v, float f) => v + new Vector2(f);
    public static Vector3 Add(Vector3 v, float f) => v + new Vector3(f);
    public static Vector2 Subtract(Vector2 v, float f) => v - new Vector2(f);
    public static Vector3 Subtract(Vector3 v, float f) => v - new Vector3(f);
    public static float SqrDistanceToV2(Vector2 v, Vector2 to) => Vector2.DistanceSquared(v, to);
    public static float SqrDistanceToV3(Vector3 v, Vector3 to) => Vector3.DistanceSquared(v, to);
    public static Vector2 LerpUnClamped(Vector3 a, Vector3 b, float t) => new(a.X + (b.X - a.X) * t, a.Y + (b.Y - a.Y) * t);

    /// <summary>Tests a square around the source, not a circle. The depth is ignored.</summary>
    public static bool IsWithinRadiusXY(Vector3 source, Vector3 target, float radius) =>
        MathF.Abs(target.X - source.X) < radius && MathF.Abs(target.Y - source.Y) < radius;

    public static bool ApproxEqual(Vector2 a, Vector2 b, float angleError = 0.001f) =>
        ApproxEqual(new Vector3(a, 0), new Vector3(b, 0), angleError);

    /// <summary>
    /// True if both have the same length and, within an error in degrees, the same direction. Vectors of length 0 are never equal.
    /// </summary>
    public static bool ApproxEqual(Vector3 a, Vector3 b, float angleError = 0.001f)
    {
        var la = a.Length();
        var lb = b.Length();
        return MathF.Abs(la - lb) < Math.Max(0.000001f * Math.Max(la, lb), 8 * float.Epsilon)
            && Vector3.Dot(a.Normalized(), b.Normalized()) >= MathF.Cos(Rotations.Radians(angleError));
    }

    public static Vector3 TopLeft(Bounds bound) => bound.Center + new Vector3(-bound.Extents.X, bound.Extents.Y, 0);
    public static Vector3 TopRight(Bounds bound) => bound.Center + new Vector3(bound.Extents.X, bound.Extents.Y, 0);
}
