/*
 * Converts the light cycles of a junction with custom settings into records, each with a group's
 * number and its timed steps, and applies such records to a junction again.
 */
using Streethaul.Sim.Roads;

namespace Streethaul.Content.Samples;

/// <summary>Writes and reads the groups of traffic lights of a junction that has its own cycles.</summary>
static class LightGroups
{
    /// <summary>Returns null for a junction with the usual cycles.</summary>
    public static List<LightGroupRecord>? Write(TrafficLightCrossroad crossroad) => !crossroad.CustomSettings ? null :
    [
        .. crossroad.GetPhases().Select(static group => new LightGroupRecord(
            group.RelatedLightIndex,
            [.. group.lightStates.Select(static step => new LightStepRecord(step.LightState, step.Duration))])),
    ];

    public static void Read(TrafficLightCrossroad crossroad, List<LightGroupRecord> groups)
    {
        crossroad.CustomSettings = true;
        foreach (var (number, steps) in groups)
        {
            // Steps of 20 and 0 seconds are refused, as are an empty cycle and a negative number.
            // Groups earlier in the list have been changed by then.
            if (number < 0 || steps.Count == 0 || steps.Exists(static step => step.Seconds <= 0))
                throw new FormatException($"a cycle of the lights of {crossroad.Object.Name} can't be right");
            // A group that exists is reused and only its steps are replaced.
            var group = crossroad.GetTrafficLightHandler(number) ?? crossroad.CreateCustomTrafficLightHandler(number)!;
            group.lightStates = [.. steps.Select(static step => new LightStateInfo(step.Light, step.Seconds))];
        }
        foreach (var node in crossroad.TrafficNodes)
            crossroad.InitializeTrafficNodeCrosswalk(node);
    }
}
