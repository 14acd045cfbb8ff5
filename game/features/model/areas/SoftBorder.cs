namespace Streethaul.Features;

/// <summary>How much the corners of an area are cut, and how wide the strip is in which its border fades out.</summary>
public sealed record SoftBorder
{
    public static readonly SoftBorder Default = new();

    /// <summary>The cut as a share of the mean edge length, and its minimum and maximum in metres.</summary>
    public float BevelPercentage { get; init; } = 0.1f;
    public float BevelMinimum { get; init; } = 0.5f;
    public float BevelMaximum { get; init; } = 5;

    public bool Intrude { get; init; } = true;

    /// <summary>Width of the strip in metres. A negative value moves the inner ring inwards.</summary>
    public float IntrusionFactor { get; init; } = -3;
    public float MaxIntrusion { get; init; } = 100;
}
