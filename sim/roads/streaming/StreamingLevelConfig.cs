namespace Streethaul.Sim.Roads;

/// <summary>Whether what stands beside the roads comes and goes with the player.</summary>
public struct StreamingLevelConfig
{
    /// <summary>Sections nearer than this are loaded, in square metres.</summary>
    public float DistanceForStreamingInSQ;

    /// <summary>Sections farther away than this go, in square metres.</summary>
    public float DistanceForStreamingOutSQ;
    public bool StreamingIsEnabled;
}

public sealed class StreamingLevelConfigAuthoring : RuntimeConfigUpdater<StreamingLevelConfig>
{
    public bool streamingIsEnabled = true;

    // Metres.
    public float distanceForStreamingIn = 100;
    public float distanceForStreamingOut = 120;

    public override StreamingLevelConfig CreateConfig() => new()
    {
        DistanceForStreamingInSQ = distanceForStreamingIn * distanceForStreamingIn,
        DistanceForStreamingOutSQ = distanceForStreamingOut * distanceForStreamingOut,
        StreamingIsEnabled = streamingIsEnabled,
    };
}
