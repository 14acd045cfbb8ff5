using Streethaul.Sim.Roads;

namespace Streethaul.Content.Samples;

/// <summary>
/// Finds groups of lights that are green at the same time, so that their cars would collide. This happens easily when the user changes the
/// cycle of only one group: the cycles drift apart, until both groups are green at once.
/// </summary>
static class GreenTogether
{
    const float CheckedSeconds = 600;
    const float Step = 0.5f; // seconds between two checks

    /// <summary>Returns a message for the user, or null if there are no such groups.</summary>
    public static string? Describe(TrafficLightHandler[] groups)
    {
        for (var i = 0; i < groups.Length; i++)
            for (var other = i + 1; other < groups.Length; other++)
            {
                if (AreGreenTogether(groups[i], groups[other]))
                {
                    return $"Groups {i + 1} and {other + 1} are green together at times. "
                        + "Make them equally long, and one red while the other is green.";
                }
            }
        return null;
    }

    static bool AreGreenTogether(TrafficLightHandler one, TrafficLightHandler other)
    {
        for (var time = Step / 2; time < CheckedSeconds; time += Step)
        {
            if (IsGreen(one, time) && IsGreen(other, time))
                return true;
        }
        return false;
    }

    static bool IsGreen(TrafficLightHandler group, float time)
    {
        time %= MathF.Max(group.GetTotalLightCycleTime(), Step);
        foreach (var step in group.LightStates ?? [])
        {
            time -= step.Duration;
            if (time < 0)
                return step.LightState == LightState.Green;
        }
        return false;
    }
}
