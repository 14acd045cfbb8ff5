namespace Streethaul.Sim;

/// <summary>Rounding, seeds and safe rotations. Halves are rounded to the even neighbour.</summary>
public static class MathUtilMethods
{
    public static Quaternion LookRotationSafe(Vector3 dir) => LookRotationSafe(dir, Vector3.UnitY);

    public static Quaternion LookRotationSafe(Vector3 dir, Vector3 upwards) =>
        dir.IsNone() ? Quaternion.Identity : Rotations.Look(dir, upwards);

    /// <summary>Draws a seed, which is never 0. It differs from that of <see cref="XorShift.DrawSeed"/>, which new cities use.</summary>
    public static uint GetRandomSeed(Random random)
    {
        uint seed;
        do
            seed = (uint)(random.NextDouble() * uint.MaxValue);
        while (seed == 0);
        return seed;
    }

    public static uint ModifySeed(uint sourceSeed, int index) => unchecked(sourceSeed + (uint)index * 1337);

    /// <summary>Rounds to a multiple of <paramref name="roundValue"/>, unless that is 0.</summary>
    public static void CustomRoundValue(ref float sourceValue, float roundValue)
    {
        if (roundValue != 0)
            sourceValue = MathF.Round(sourceValue / roundValue) * roundValue;
    }

    public static void CustomRoundVectorValue(ref Vector3 sourceVector, float roundValue)
    {
        if (roundValue <= 0)
            return;
        CustomRoundValue(ref sourceVector.X, roundValue);
        CustomRoundValue(ref sourceVector.Y, roundValue);
        CustomRoundValue(ref sourceVector.Z, roundValue);
    }

    /// <summary>Adds the offset after rounding its x and z. Its height is rounded only if <paramref name="includeYAxis"/> is set.</summary>
    public static void CustomRoundOffsetVectorValue(ref Vector3 sourceVector, Vector3 offset, float roundValue, bool includeYAxis)
    {
        var rounded = offset;
        CustomRoundVectorValue(ref rounded, roundValue);
        if (!includeYAxis)
            rounded.Y = offset.Y;
        sourceVector += rounded;
    }

    public static void CustomFloorValue(ref float sourceValue, float roundValue)
    {
        if (roundValue != 0)
            sourceValue = MathF.Floor(sourceValue / roundValue) * roundValue;
    }

    public static void CustomFloorVectorValue(ref Vector3 sourceVector, float roundValue)
    {
        if (roundValue <= 0)
            return;
        CustomFloorValue(ref sourceVector.X, roundValue);
        CustomFloorValue(ref sourceVector.Y, roundValue);
        CustomFloorValue(ref sourceVector.Z, roundValue);
    }

    public static float Round(float value, int decimals) => MathF.Round(value, decimals);
    public static bool IsEqual(float a, float b) => IsEqual(a, b, float.Epsilon);
    public static bool IsEqual(float a, float b, float precision) => MathF.Abs(a - b) < precision;
}
