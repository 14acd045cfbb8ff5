namespace Streethaul.Sim.Roads;

/// <summary>Whether authored roads come and go with the player, and how they are cut.</summary>
public sealed record RoadStreamingConfig
{
    public bool StreamingIsEnabled { get; init; } = true;

    /// <summary>Distances are measured on the ground.</summary>
    public bool IgnoreY { get; init; }

    /// <summary>Sections nearer than this are loaded, in square metres.</summary>
    public float DistanceForStreamingInSQ { get; init; } = 100 * 100;

    /// <summary>Sections farther away than this go, in square metres.</summary>
    public float DistanceForStreamingOutSQ { get; init; } = 120 * 120;

    /// <summary>Side of a section, in metres.</summary>
    public float SectionCellSize { get; init; } = 50;

    /// <summary>Side of the cells by which nodes at a border find each other, in metres.</summary>
    public float NodeCellSize { get; init; } = 0.25f;

    /// <summary>Of a scene that says nothing about it: all its roads are always there.</summary>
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

    // Metres.
    public float distanceForStreamingIn = 100;
    public float distanceForStreamingOut = 120;
    public float sectionCellSize = 50;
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
