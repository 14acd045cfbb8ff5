namespace Streethaul.Sim.Roads;

/// <summary>Whether authored roads are loaded only near the player, and how they are divided into sections.</summary>
public sealed record RoadStreamingConfig
{
    public bool StreamingIsEnabled { get; init; } = true;

    /// <summary>If true, distances are measured without the height.</summary>
    public bool IgnoreY { get; init; }

    /// <summary>Squared distance for loading sections, in square metres.</summary>
    public float DistanceForStreamingInSQ { get; init; } = 100 * 100;

    /// <summary>Squared distance for unloading sections, in square metres.</summary>
    public float DistanceForStreamingOutSQ { get; init; } = 120 * 120;

    /// <summary>Side of a section, in metres.</summary>
    public float SectionCellSize { get; init; } = 50;

    /// <summary>Side of the cells in which nodes at a border find each other, in metres.</summary>
    public float NodeCellSize { get; init; } = 0.25f;

    /// <summary>For a scene without these settings: all its roads are always loaded.</summary>
    public static RoadStreamingConfig Off { get; } = new() { StreamingIsEnabled = false };
}

public struct RoadStreamingConfigReference
{
    public RoadStreamingConfig Config;
}

public sealed class RoadStreamingConfigAuthoring : RuntimeConfigUpdater<RoadStreamingConfigReference, RoadStreamingConfig>
{
    public bool streamingIsEnabled = true;
    public bool ignoreY;

    /// <summary>Metres from the player within which sections are loaded.</summary>
    public float distanceForStreamingIn = 100;

    /// <summary>Metres from the player beyond which sections are unloaded.</summary>
    public float distanceForStreamingOut = 120;

    /// <inheritdoc cref="RoadStreamingConfig.SectionCellSize"/>
    public float sectionCellSize = 50;

    /// <inheritdoc cref="RoadStreamingConfig.NodeCellSize"/>
    public float nodeCellSize = 0.25f;

    public bool StreamingIsEnabled => streamingIsEnabled;

    public override RoadStreamingConfigReference CreateConfig(RoadStreamingConfig blobRef) => new() { Config = blobRef };

    protected override RoadStreamingConfig CreateConfigBlob() => new()
    {
        StreamingIsEnabled = streamingIsEnabled,
        IgnoreY = ignoreY,
        DistanceForStreamingInSQ = distanceForStreamingIn * distanceForStreamingIn,
        DistanceForStreamingOutSQ = distanceForStreamingOut * distanceForStreamingOut,
        SectionCellSize = sectionCellSize,
        NodeCellSize = nodeCellSize,
    };
}
