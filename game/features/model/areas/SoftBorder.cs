namespace Streethaul.Features;

/// <summary>How much the corners of an area are cut, and how wide the strip is in which its border fades out.</summary>
public sealed record SoftBorder
{
    public static readonly SoftBorder Default = new();

    /// <summary>The cut as a share of the mean edge length.</summary>
    public float CutShare { get; init; } = 0.1f;

    // Metres.
    public float MinCut { get; init; } = 0.5f;
    public float MaxCut { get; init; } = 5;

    public bool HasStrip { get; init; } = true;

    /// <summary>Metres from the outline to the inner ring, between which the strip lies; negative because the ring lies inside.</summary>
    public float InnerRingOffset { get; init; } = -3;

    /// <summary>No corner of the inner ring is farther than this from its corner of the outline, in metres.</summary>
    public float MaxCornerOffset { get; init; } = 100;
}
