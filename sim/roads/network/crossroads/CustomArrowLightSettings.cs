namespace Streethaul.Sim.Roads;

/// <summary>An arrow light for a single path. Its green lies somewhere round the green of another group.</summary>
public sealed class CustomArrowLightSettings(Path path)
{
    /// <summary>From the start of the related group's green to the arrow's, in seconds. Negative if the arrow comes first.</summary>
    public float startTimeOffset;
    public float enabledDuration = 10; // s
    public Path path = path;

    /// <summary>The group that switches the arrow's own lamps.</summary>
    public TrafficLightHandler? currentTrafficLightHandler;

    /// <summary>The group whose green the arrow follows.</summary>
    public TrafficLightHandler? relatedTrafficLightHandler;
}
