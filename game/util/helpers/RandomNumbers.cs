using System.Numerics;

namespace Streethaul.Util;

// Random numbers, which any thread can use.
public static partial class Helpers
{
    static Random SharedRandom => Host.CurrentRandom;

    public static float ThreadSafeRandom(float min, float max, Random? generator = null) =>
        (float)((max - min) * (generator ?? SharedRandom).NextDouble() + min);

    public static int ThreadSafeRandom(int min, int max, Random? generator = null) =>
        min + (generator ?? SharedRandom).Next() % (max - min);

    /// <summary>The same seed always gives the same number.</summary>
    public static int ThreadSafeRandomWithSeed(int min, int max, uint seed)
    {
        unchecked
        {
            var h = seed + 62;
            h = h ^ 61 ^ (h >> 16);
            h *= 9;
            h ^= h >> 4;
            h *= 0x27D4EB2D;
            h ^= h >> 15;
            h ^= h << 13;
            h ^= h >> 17;
            h ^= h << 5;
            return min + (int)((ulong)(uint)(max - min) * h >> 32);
        }
    }

    /// <summary>
    /// Returns the index of the first threshold above a random number from 0 to 1, or -1. The thresholds must be ascending.
    /// </summary>
    public static int ThreadSafeRandomIndex(float[] cumulativeChances)
    {
        var draw = SharedRandom.NextSingle();
        return Array.FindIndex(cumulativeChances, chance => draw < chance);
    }

    /// <summary>Like <see cref="ThreadSafeRandomIndex"/>, but returns the last index instead of -1.</summary>
    public static int GetRandomIndex(float[] cumulativeChances)
    {
        var index = ThreadSafeRandomIndex(cumulativeChances);
        return index < 0 ? cumulativeChances.Length - 1 : index;
    }

    /// <summary>Returns the direction to one of a tile's eight neighbours. Diagonals are less frequent than straight directions.</summary>
    public static Vector2 GetRandomVector2Unit()
    {
        var r1 = ThreadSafeRandom(-1f, 1f);
        var r2 = ThreadSafeRandom(-1f, 1f);
        var (x, y) = (MathF.Round(r1), MathF.Round(r2));
        if (x == 0 && y == 0)
            y = r2 >= 0 ? MathF.Ceiling(r2) : MathF.Floor(r2);
        return new Vector2(x, y);
    }
}
