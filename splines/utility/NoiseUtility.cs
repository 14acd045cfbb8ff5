/*
 * Turns layers of noise into a height at a point on the ground. GetNoiseValue for a single layer
 * converts its scale and seed to coordinates and passes them to the function for its type, which
 * samples GradientNoise.At once or several times. The overload for several layers adds up the
 * results, and GetHeighestNoiseValue takes the largest. Neither of these two reads group or
 * enabled, so every layer in the span is treated as active. Nothing is stored between calls, and
 * equal input gives equal heights.
 */
using System.Numerics;

namespace Streethaul.Splines;

public enum NoiseType
{
    PERLIN_NOISE,
    BILLOW_NOISE,
    DOMAIN_WARPED_NOISE,
    VORONOI_NOISE,
    TERRACE_NOISE,
    RIDGED_PERLIN_NOISE,
    FMB_NOISE,
    HYBRID_MULTI_FRACTAL,
}

/// <summary>A spline uses only the noise layers of its own group.</summary>
public enum NoiseGroup
{
    NONE,
    A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P,
}

/// <summary>A layer of noise that makes bent meshes uneven. x and z of the scale are its size on the ground, y is its height.</summary>
public record struct NoiseLayer(NoiseType type, Vector3 scale, float seed, int octaves, float frequency, float amplitude)
{
    /// <summary>
    /// These initial values apply when the constructor with parameters runs. A zeroed layer, such
    /// as default(NoiseLayer), has the group NONE and is disabled.
    /// </summary>
    public NoiseGroup group = NoiseGroup.A;
    public bool enabled = true;
}

/// <summary>Computes the height of the noise at a point on the ground.</summary>
public static class NoiseUtility
{
    const int terraceSteps = 5;

    public static float GetNoiseValue(in NoiseLayer layer, Vector3 point)
    {
        // The scale is a size, so its reciprocal multiplies the coordinates: 50 becomes 0.02, and
        // larger sizes stretch the noise. A size of 0 becomes the factor 1, which avoids a
        // division by zero.
        var (scaleX, scaleZ) = (layer.scale.X == 0 ? 1 : 1 / layer.scale.X, layer.scale.Z == 0 ? 1 : 1 / layer.scale.Z);
        // The seed moves the point diagonally and is added before scaling, so it is in the same
        // unit as the point.
        var (x, z) = (point.X + layer.seed, point.Z + layer.seed);
        return layer.type switch
        {
            NoiseType.PERLIN_NOISE => PerlinNoise(x, z, scaleX, scaleZ),
            NoiseType.BILLOW_NOISE => BillowNoise(x, z, scaleX, scaleZ),
            NoiseType.DOMAIN_WARPED_NOISE => DomainWarpedNoise(x, z, scaleX, scaleZ, layer.amplitude),
            NoiseType.VORONOI_NOISE => VoronoiNoise(x, z, scaleX, scaleZ),
            NoiseType.TERRACE_NOISE => TerraceNoise(x, z, scaleX, scaleZ, terraceSteps),
            NoiseType.RIDGED_PERLIN_NOISE => RidgedPerlinNoise(x, z, scaleX, scaleZ, layer.octaves, layer.frequency, layer.amplitude),
            NoiseType.FMB_NOISE => FBMNoise(x, z, scaleX, scaleZ, layer.octaves, layer.frequency, layer.amplitude),
            NoiseType.HYBRID_MULTI_FRACTAL => HybridMultifractal(x, z, scaleX, scaleZ, layer.octaves, layer.frequency, layer.amplitude),
            _ => 0,
        };
    }

    public static float GetNoiseValue(
        ReadOnlySpan<NoiseLayer> layers,
        Vector3 point,
        float modification,
        bool centerAroundZero,
        bool useYScale)
    {
        // With centering, 0.5 is subtracted per layer, before the height is applied. For a value
        // of 0.75, a scale.Y of 2 and a modification of 1, the layer adds 2 * 0.25 = 0.5.
        var sum = 0f;
        foreach (ref readonly var layer in layers)
        {
            // A layer without height would add 0, so its noise needn't be computed.
            if (useYScale && layer.scale.Y == 0)
                continue;
            var value = GetNoiseValue(layer, point) - (centerAroundZero ? 0.5f : 0);
            sum += (useYScale ? layer.scale.Y : 1) * value * modification;
        }
        return sum;
    }

    public static float GetHeighestNoiseValue(ReadOnlySpan<NoiseLayer> layers, Vector3 point)
    {
        // Starting at 0 means that the result is 0 for an empty span or if all layers are
        // negative. The height in scale.Y isn't applied here.
        var highest = 0f;
        foreach (ref readonly var layer in layers)
            highest = Math.Max(highest, GetNoiseValue(layer, point));
        return highest;
    }

    // ---- types of noise ----

    public static float PerlinNoise(float x, float z, float scaleX, float scaleZ) => GradientNoise.At(0.5f * scaleX * x, 0.5f * scaleZ * z);

    /// <summary>
    /// Folds the noise at its middle: 0.3 and 0.7 both give 0.4, and 0.5 gives 0, which forms the
    /// creases between the billows.
    /// </summary>
    public static float BillowNoise(float x, float z, float scaleX, float scaleZ) =>
        2 * MathF.Abs(GradientNoise.At(0.33f * scaleX * x, 0.33f * scaleZ * z) - 0.5f);

    /// <summary>
    /// Rounds down to a multiple of 1 / steps. With 5 steps, 0.47 becomes floor(2.35) / 5 = 0.4. As
    /// steps is a float, the last division keeps its fraction.
    /// </summary>
    public static float TerraceNoise(float x, float z, float scaleX, float scaleZ, float steps) =>
        MathF.Floor(GradientNoise.At(0.1f * scaleX * x, 0.1f * scaleZ * z) * steps) / steps;

    /// <summary>The distance to the nearest of many random points. There is one of them in each cell.</summary>
    public static float VoronoiNoise(float x, float z, float scaleX, float scaleZ)
    {
        var point = new Vector2(scaleX * 4 * x / 10, scaleZ * 4 * z / 10);
        var column = MathF.Floor(point.X);
        var row = MathF.Floor(point.Y);
        var nearest = float.MaxValue;
        for (var i = column - 1; i <= column + 1; i++)
            for (var k = row - 1; k <= row + 1; k++)
            {
                // The noise moves each point by about 0 to 1 from the corner of its cell, so the
                // neighbouring cells are searched too. The shift by 100 gives the second
                // coordinate a different offset from the first.
                var strewn = new Vector2(
                    i + GradientNoise.At(0.1f * i, 0.1f * k),
                    k + GradientNoise.At(0.1f * (i + 100), 0.1f * (k + 100)));
                // Squared distances have the same order as distances, so one root at the end is
                // enough. The result is measured in cells and isn't limited to 1.
                nearest = Math.Min(nearest, Vector2.DistanceSquared(point, strewn));
            }
        return MathF.Sqrt(nearest);
    }

    public static float DomainWarpedNoise(float x, float z, float scaleX, float scaleZ, float amplitude)
    {
        var (sx, sz) = (0.35f * scaleX, 0.35f * scaleZ);
        var p = GradientNoise.At(sx * x, sz * z);
        var q = GradientNoise.At(sx * (x + 100), sz * (z + 100));
        // Maps p and q from 0..1 to -1..1 and moves the point by up to about the amplitude before
        // sampling again. With p = 0.75 and an amplitude of 10, x moves by 5. An amplitude of 0
        // leaves the noise unwarped.
        return GradientNoise.At(sx * ((2 * p - 1) * amplitude + x), sz * ((2 * q - 1) * amplitude + z));
    }

    public static float RidgedPerlinNoise(float x, float z, float scaleX, float scaleZ, int octaves, float frequency, float amplitude)
    {
        var sum = 0f;
        // Each octave has twice the frequency and half the amplitude of the one before. The
        // parameters are copies, so changing them doesn't affect the layer.
        for (var i = 0; i < octaves; i++, frequency *= 2, amplitude /= 2)
        {
            var n = 1 - MathF.Abs(GradientNoise.At(0.1f * scaleX * x * frequency, 0.1f * scaleZ * z * frequency) - 1);
            sum += amplitude * n * n;
        }
        return sum;
    }

    public static float FBMNoise(float x, float z, float scaleX, float scaleZ, int octaves, float frequency, float amplitude)
    {
        var sum = 0f;
        // With an amplitude of 1 and 3 octaves, the weights are 0.25, 0.125 and 0.0625, so
        // together they stay below half the amplitude.
        frequency /= 2;
        amplitude /= 4;
        for (var i = 0; i < octaves; i++, frequency *= 2, amplitude /= 2)
            sum += amplitude * GradientNoise.At(0.2f * scaleX * x * frequency, 0.2f * scaleZ * z * frequency);
        return sum;
    }

    public static float HybridMultifractal(float x, float z, float scaleX, float scaleZ, int octaves, float frequency, float amplitude)
    {
        var sum = 0f;
        var weight = 1f;
        for (var i = 0; i < octaves; i++, frequency *= 2, amplitude /= 2)
        {
            var n = 0.7f - MathF.Abs(GradientNoise.At(0.1f * scaleX * x * frequency, 0.1f * scaleZ * z * frequency));
            // The weight carries over, so an octave adds detail where the earlier ones were
            // strong. For a noise of 0.5, n is 0.2 and the weight 0.04, and the next octave starts
            // with 20 * 0.04 = 0.8. Once the weight is 0, later octaves add nothing.
            weight *= n * n;
            sum += amplitude * weight;
            weight = Math.Clamp(20 * weight, 0, 1);
        }
        return sum;
    }
}
