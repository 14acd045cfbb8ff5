namespace Streethaul.Tiles;

/// <summary>
/// Random numbers that are the same each time the same place of the map is built, on any thread. So a lamp stands where it stood
/// when the player comes back. Pass the struct by reference: a copy repeats the same numbers.
/// </summary>
public struct MapRandom(long place, long salt = 0)
{
    ulong state = Mix((ulong)place ^ Mix((ulong)salt));

    public static MapRandom At(Vector2d coordinate, long salt = 0) =>
        new(BitConverter.DoubleToInt64Bits(coordinate.x) ^ BitConverter.DoubleToInt64Bits(coordinate.y) << 1, salt);

    public static MapRandom Of(Tile tile, long salt = 0) => new((long)tile.canonicalTileIDX << 32 ^ tile.canonicalTileIDY, salt);

    /// <summary>From 0 up to, but not including, 1.</summary>
    public float Next()
    {
        state += 0x9E3779B97F4A7C15;
        return (Mix(state) >> 40) * (1f / (1 << 24));
    }

    public float Next(float min, float max) => min + (max - min) * Next();

    /// <summary>
    /// Draws a number and returns the index of the first threshold above it, or -1 if there is none. The thresholds must be ascending.
    /// </summary>
    public int NextIndex(float[] cumulativeChances)
    {
        var draw = Next();
        for (var i = 0; i < cumulativeChances.Length; i++)
            if (draw < cumulativeChances[i])
                return i;
        return -1;
    }

    static ulong Mix(ulong z)
    {
        z = (z ^ z >> 30) * 0xBF58476D1CE4E5B9;
        z = (z ^ z >> 27) * 0x94D049BB133111EB;
        return z ^ z >> 31;
    }
}
