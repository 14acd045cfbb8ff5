namespace Streethaul.Engine;

/// <summary>What a quality level means for the renderer.</summary>
public sealed record DrawingQuality
{
    /// <summary>Texels along a side of the shadow map, and how many maps lie behind one another.</summary>
    public int ShadowSize { get; init; }
    public int ShadowMaps { get; init; } = 1;

    /// <summary>Places looked up in the shadow map for one point: more are softer.</summary>
    public int ShadowTaps { get; init; } = 9;

    /// <summary>Metres ahead that shadows reach.</summary>
    public float ShadowDistance { get; init; }

    /// <summary>Samples a pixel: smooth edges.</summary>
    public int Samples { get; init; } = 1;

    /// <summary>Smallest radius per metre of distance that is drawn.</summary>
    public float SmallestSize { get; init; }

    /// <summary>The same for what throws a shadow.</summary>
    public float SmallestShadow { get; init; }

    /// <summary>Light that spreads round bright things.</summary>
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
