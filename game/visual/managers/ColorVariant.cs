using System.Numerics;
using Streethaul.Splines;

namespace Streethaul.Visual;

/// <summary>
/// Picks one of several colours for a house, the same in every run: by chance from its id, then a few variants on by a noise over
/// the ground, so that the parts of one long building drift from shade to shade.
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
        // A scale of 2 makes one cell of the noise one unit wide.
        var noise = Math.Clamp(NoiseUtility.PerlinNoise(x, z, 2, 2), 0, 1);
        return (chosen + Math.Min((int)(noise * (noiseSpread + 1)), noiseSpread)) % variants;
    }

    static uint WangHash(uint s)
    {
        s = (s ^ 61 ^ s >> 16) * 9;
        s = (s ^ s >> 4) * 0x27D4EB2D;
        return s ^ s >> 15;
    }

    /// <summary>Xorshift.</summary>
    static uint Next(ref uint s)
    {
        s ^= s << 13;
        s ^= s >> 17;
        return s ^= s << 5;
    }

    static float NextShare(ref uint s) => (Next(ref s) >> 9) / (float)(1 << 23);
}
