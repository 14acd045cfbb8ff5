namespace Streethaul.Sim.Roads;

/// <summary>An arrow light for a single path. The time of its green phase depends on that of another group.</summary>
public sealed class CustomArrowLightSettings(Path path)
{
    /// <summary>How much later than the related group the arrow becomes green, in seconds. Negative if the arrow comes first.</summary>
    public float startTimeOffset;
    public float enabledDuration = 10; // s
    public Path path = path;

    /// <summary>The group that switches the arrow's own lamps.</summary>
    public TrafficLightHandler? currentTrafficLightHandler;

    /// <summary>The group whose green phase the arrow follows.</summary>
    public TrafficLightHandler? relatedTrafficLightHandler;

    internal bool IsComplete => path.Exists() && currentTrafficLightHandler.Exists() && relatedTrafficLightHandler.Exists();
}
