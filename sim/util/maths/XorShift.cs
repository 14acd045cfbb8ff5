namespace Streethaul.Sim;

/// <summary>A small random number generator for jobs. The same seed gives the same numbers on every machine.</summary>
public struct XorShift
{
    uint state;

    /// <summary>Two generators with the same state return the same numbers.</summary>
    public uint State { readonly get => state; init => state = value; }

    public XorShift(uint seed)
    {
        state = seed;
        Next();
    }

    /// <summary>
    /// Draws a seed. It is never 0, because a generator with seed 0 returns only 0.
    /// Don't replace it by <see cref="MathUtilMethods.GetRandomSeed"/>: other seeds would change every city with a fixed seed.
    /// </summary>
    public static uint DrawSeed(Random random)
    {
        uint seed;
        do
            seed = (uint)random.NextInt64(1L << 32);
        while (seed == 0);
        return seed;
    }

    /// <summary>Creates a generator from an index. Neighbouring indexes give unrelated numbers.</summary>
    public static XorShift FromIndex(uint index)
    {
        var hash = unchecked(index + 62);
        hash = hash ^ 61 ^ hash >> 16;
        hash *= 9;
        hash ^= hash >> 4;
        hash *= 0x27D4EB2D;
        hash ^= hash >> 15;
        return new XorShift(hash);
    }

    /// <summary>From 0 up to, but not including, 1.</summary>
    public float NextFloat() => BitConverter.UInt32BitsToSingle(0x3F800000 | Next() >> 9) - 1;

    public float NextFloat(float min, float max) => min + (max - min) * NextFloat();

    public double NextDouble(double min, double max) => min + (max - min) * NextDouble();

    /// <summary>From 0 up to, but not including, <paramref name="end"/>.</summary>
    public int NextInt(int end) => (int)((ulong)Next() * (uint)end >> 32);

    public int NextInt(int min, int end) => min + NextInt(end - min);

    /// <summary>From 0 up to, but not including, 1, with more digits than <see cref="NextFloat()"/>.</summary>
    public double NextDouble() => BitConverter.UInt64BitsToDouble(0x3FF0000000000000 | (ulong)Next() << 20 ^ Next()) - 1;

    /// <summary>Any number but 0.</summary>
    public uint NextUInt() => Next();

    uint Next()
    {
        var drawn = state;
        state ^= state << 13;
        state ^= state >> 17;
        state ^= state << 5;
        return drawn;
    }
}
