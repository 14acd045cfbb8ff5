using System.Numerics;
using Streethaul.Splines;

namespace Streethaul.Visual;

/// <summary>
/// Chooses one of several colours for a building, the same in every run. The building's id selects a colour at random. A noise over the
/// ground then moves it on by a few variants, so that the parts of a long building change their shade gradually.
/// </summary>
static class ColorVariant
{
    public static int Choose(long id, Vector3 position, int variants, float noiseScale, int noiseSpread)
    {
        var state = WangHash((uint)id + 62);
        var chosen = (int)(Next(ref state) * (ulong)variants >> 32);
        if (noiseSpread <= 0 || noiseScale <= 0)
            return chosen;
        var (x, z) = (256 * NextShare(ref state) + position.X / noiseScale, 256 * NextShare(ref state) + position.Z / noiseScale);
        // With a scale of 2, one cell of the noise is one unit wide.
        var noise = Math.Clamp(NoiseUtility.PerlinNoise(x, z, 2, 2), 0, 1);
        return (chosen + Math.Min((int)(noise * (noiseSpread + 1)), noiseSpread)) % variants;
    }

    static uint WangHash(uint s)
    {
        s = (s ^ 61 ^ s >> 16) * 9;
        s = (s ^ s >> 4) * 0x27D4EB2D;
        return s ^ s >> 15;
    }

    /// <summary>The next number of a xorshift generator.</summary>
    static uint Next(ref uint s)
    {
        s ^= s << 13;
        s ^= s >> 17;
        s ^= s << 5;
        return s;
    }

    static float NextShare(ref uint s) => (Next(ref s) >> 9) / (float)(1 << 23);
}
