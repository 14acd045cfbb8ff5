namespace Streethaul.Sim.Roads;

public static class TrafficLightTimingUtils
{
    /// <summary>0 if there are no states.</summary>
    public static float GetTotalDuration(List<LightStateInfo>? states)
    {
        var duration = 0f;
        foreach (var state in states ?? [])
            duration += state.Duration;
        return duration;
    }

    /// <summary>
    /// Returns the same cycle, but started this many seconds after its beginning. So one light group is ahead of another. If the offset
    /// cuts a step in two, the second part comes first, and the first part last.
    /// </summary>
    public static List<LightStateInfo>? GetLightStatesWithTimeOffset(List<LightStateInfo>? states, float timeOffset)
    {
        if (states is null)
            return null;
        var (split, cut) = FindSplit(states, timeOffset);
        var result = new List<LightStateInfo>();
        for (var i = split; i < states.Count; i++)
        {
            var duration = i == split ? states[i].Duration - cut : states[i].Duration;
            if (duration > 0)
                result.Add(states[i] with { Duration = duration });
        }
        for (var i = 0; i < split; i++)
        {
            // If the cycle starts and ends with the same state, both steps are joined.
            if (i == 0 && result.Count > 0 && result[^1].LightState == states[0].LightState)
                result[^1] = result[^1] with { Duration = result[^1].Duration + states[0].Duration };
            else
                result.Add(states[i]);
        }
        if (cut > 0)
            result.Add(states[split] with { Duration = cut });
        return result;
    }

    public static List<LightStateInfo> GetArrowLightStates(CustomArrowLightSettings arrow) =>
        GetArrowLightStates(arrow.relatedTrafficLightHandler?.LightStates, arrow.startTimeOffset, arrow.enabledDuration);

    /// <summary>
    /// Returns the cycle of an arrow. Its green phase lasts `enabledDuration` seconds. It starts `startTimeOffset` seconds after that of
    /// the related group, or before it if the offset is negative. An arrow has no yellow.
    /// </summary>
    public static List<LightStateInfo> GetArrowLightStates(
        List<LightStateInfo>? relatedStates,
        float startTimeOffset,
        float enabledDuration)
    {
        GetArrowTimings(
            relatedStates,
            startTimeOffset,
            enabledDuration,
            out var redStartTime,
            out var greenStartTime,
            out var redEndTime,
            out var greenEndTime);
        List<LightStateInfo> states =
        [
            new(LightState.Red, redStartTime), new(LightState.Green, greenStartTime),
            new(LightState.Red, redEndTime), new(LightState.Green, greenEndTime),
        ];
        states.RemoveAll(static state => !(state.Duration > 0));
        return states;
    }

    /// <summary>
    /// How long each part of an arrow's cycle lasts: red, green, red, green. If the green phase reaches beyond the end of the cycle, its
    /// rest comes at the start.
    /// </summary>
    public static void GetArrowTimings(List<LightStateInfo>? relatedStates, float startTimeOffset, float enabledDuration,
        out float redStartTime, out float greenStartTime, out float redEndTime, out float greenEndTime)
    {
        var cycle = GetTotalDuration(relatedStates);
        redStartTime = redEndTime = greenEndTime = 0;
        greenStartTime = cycle;
        if (enabledDuration > cycle)
            return;

        var start = (TimeBeforeGreen(relatedStates) + startTimeOffset) % cycle;
        if (start < 0)
            start += cycle;
        var pastEnd = start + enabledDuration - cycle;
        if (pastEnd <= 0)
        {
            redStartTime = start;
            greenStartTime = enabledDuration;
            redEndTime = -pastEnd;
        }
        else
        {
            greenStartTime = pastEnd;
            redEndTime = cycle - enabledDuration;
            greenEndTime = cycle - start;
        }
    }

    static float TimeBeforeGreen(List<LightStateInfo>? states)
    {
        var time = 0f;
        foreach (var state in states ?? [])
        {
            if (state.LightState == LightState.Green)
                break;
            time += state.Duration;
        }
        return time;
    }

    /// <summary>The step in which the offset lies, and the time from its start to the offset.</summary>
    static (int Split, float Cut) FindSplit(List<LightStateInfo> states, float timeOffset)
    {
        var end = 0f;
        for (var i = 0; i < states.Count; i++)
        {
            end += states[i].Duration;
            if (end >= timeOffset)
                return (i, states[i].Duration - (end - timeOffset));
        }
        return (0, 0);
    }
}
