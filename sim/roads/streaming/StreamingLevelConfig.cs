namespace Streethaul.Sim.Roads;

/// <summary>Whether objects that don't belong to the roads, such as houses, are loaded only near the player.</summary>
public struct StreamingLevelConfig
{
    /// <summary>Squared distance for loading sections, in square metres.</summary>
    public float DistanceForStreamingInSQ;

    /// <summary>Squared distance for unloading sections, in square metres.</summary>
    public float DistanceForStreamingOutSQ;
    public bool StreamingIsEnabled;
}

public sealed class StreamingLevelConfigAuthoring : RuntimeConfigUpdater<StreamingLevelConfig>
{
    public bool streamingIsEnabled = true;

    /// <summary>Metres from the player within which sections are loaded.</summary>
    public float distanceForStreamingIn = 100;

    /// <summary>Metres from the player beyond which sections are unloaded.</summary>
    public float distanceForStreamingOut = 120;

    public override StreamingLevelConfig CreateConfig() => new()
    {
        DistanceForStreamingInSQ = distanceForStreamingIn * distanceForStreamingIn,
        DistanceForStreamingOutSQ = distanceForStreamingOut * distanceForStreamingOut,
        StreamingIsEnabled = streamingIsEnabled,
    };
}
