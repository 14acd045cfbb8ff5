using Streethaul.Visual;

namespace Streethaul.Content;

/// <summary>
/// Stops the light of all drives at one hour, so that pictures can be compared. Whoever starts the game says so before it loads a scene.
/// </summary>
public sealed class FixedHour
{
    /// <summary>Null lets the light follow the clock.</summary>
    public float? Value { get; set; }

    public static FixedHour Of(Host host) => host.ServiceOrNew<FixedHour>();

    public static void Set(DayTimeCycleController light, float hour)
    {
        light.debug = true;
        light.hour = (int)hour;
        light.minute = (int)(hour % 1 * 60);
    }
}
