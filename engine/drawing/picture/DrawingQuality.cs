namespace Streethaul.Engine;

/// <summary>The renderer's settings for one quality level.</summary>
public sealed record DrawingQuality
{
    /// <summary>The width of a shadow map in pixels.</summary>
    public int ShadowSize { get; init; }

    /// <summary>The number of shadow maps. Each covers a greater distance than the one before.</summary>
    public int ShadowMaps { get; init; } = 1;

    /// <summary>How often the shadow map is read for one pixel. More makes shadows softer.</summary>
    public int ShadowTaps { get; init; } = 9;

    /// <summary>The distance from the camera up to which there are shadows, in metres.</summary>
    public float ShadowDistance { get; init; }

    /// <summary>Samples per pixel. More make edges smoother.</summary>
    public int Samples { get; init; } = 1;

    /// <summary>An object is drawn only if its radius divided by its distance is at least this.</summary>
    public float SmallestSize { get; init; }

    /// <summary>An object casts a shadow only if its radius divided by its distance is at least this.</summary>
    public float SmallestShadow { get; init; }

    /// <summary>Whether bright surfaces have a glow round them.</summary>
    public bool HasBloom { get; init; }

    static readonly DrawingQuality[] levels =
    [
        new() { ShadowSize = 1024, ShadowTaps = 1, ShadowDistance = 70, Samples = 4, SmallestSize = 0.008f, SmallestShadow = 0.02f },
        new() { ShadowSize = 2048, ShadowTaps = 4, ShadowDistance = 90, Samples = 4, SmallestSize = 0.004f, SmallestShadow = 0.01f },
        new() { ShadowSize = 2048, ShadowMaps = 2, ShadowDistance = 200, Samples = 4, SmallestSize = 0.003f, HasBloom = true },
        new() { ShadowSize = 4096, ShadowMaps = 3, ShadowDistance = 400, Samples = 4, SmallestSize = 0.002f, HasBloom = true },
    ];

    public static DrawingQuality Of(int level) => levels[Math.Clamp(level, 0, levels.Length - 1)];
}
