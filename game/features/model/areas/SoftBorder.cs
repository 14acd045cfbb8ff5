namespace Streethaul.Features;

/// <summary>How far a flat area's corners are cut and how broad the band is in which its border fades.</summary>
public sealed record SoftBorder
{
    public static readonly SoftBorder Default = new();

    /// <summary>A share of the mean edge length, kept between two lengths in metres.</summary>
    public float BevelPercentage { get; init; } = 0.1f;
    public float BevelMinimum { get; init; } = 0.5f;
    public float BevelMaximum { get; init; } = 5;

    public bool Intrude { get; init; } = true;

    /// <summary>Metres; negative is inwards.</summary>
    public float IntrusionFactor { get; init; } = -3;
    public float MaxIntrusion { get; init; } = 100;
}
