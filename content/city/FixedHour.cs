using Streethaul.Visual;

namespace Streethaul.Content;

/// <summary>
/// Stops the daylight of all scenes at one hour, so that pictures can be compared. It must be set before a scene is loaded.
/// </summary>
public sealed class FixedHour
{
    /// <summary>The hour, or null if the light follows the clock.</summary>
    public float? Value { get; set; }

    public static FixedHour Of(Host host) => host.ServiceOrNew<FixedHour>();

    /// <summary>Whether it is dark outside now.</summary>
    public static bool IsNight(Host host) => (Of(host).Value ?? (float)DateTime.Now.TimeOfDay.TotalHours) is < 6 or >= 18;

    public static void Set(DayTimeCycleController light, float hour)
    {
        light.debug = true;
        light.hour = (int)hour;
        light.minute = (int)(hour % 1 * 60);
    }
}
