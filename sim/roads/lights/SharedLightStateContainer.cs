namespace Streethaul.Sim.Roads;

/// <summary>Light cycles that many junctions share: one cycle for each light group.</summary>
public class SharedLightStateContainer : AssetRecord
{
    public class StateContainer
    {
        public List<LightStateInfo> States = [];

        public float TotalTime => TrafficLightTimingUtils.GetTotalDuration(States);
    }

    /// <summary>Number of light groups. Further cycles are kept, but not used.</summary>
    public int lightCount = 2;
    public List<StateContainer> stateArray = [new(), new()];

    public int LightCount { get => lightCount; set => lightCount = value; }

    /// <summary>Returns the list itself, so that changes apply to all junctions; null if there is no such group.</summary>
    public List<LightStateInfo>? GetStates(int index)
    {
        if (index < 0 || index >= lightCount)
            return null;
        EnsureCapacity(index);
        return stateArray[index].States;
    }

    /// <summary>The longest cycle of all groups.</summary>
    public float GetTotalTime()
    {
        LightCountChanged();
        var longest = 0f;
        for (var i = 0; i < lightCount; i++)
            longest = Math.Max(longest, stateArray[i].TotalTime);
        return longest;
    }

    public void AddState(int handlerIndex, LightState lightState)
    {
        if (GetStates(handlerIndex) is { } states)
            states.Add(new LightStateInfo(lightState, 0));
        else
            Log.Info($"TrafficCrossRoadSettings {Name}. Failed to add '{lightState}' state. Handler '{handlerIndex}' not found.");
    }

    public void LightCountChanged() => EnsureCapacity(lightCount - 1);

    void EnsureCapacity(int index)
    {
        while (stateArray.Count <= index)
            stateArray.Add(new StateContainer());
    }
}
