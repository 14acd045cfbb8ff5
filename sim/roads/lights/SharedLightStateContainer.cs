namespace Streethaul.Sim.Roads;

/// <summary>The light cycles of many crossroads alike: one cycle for each of a crossroad's groups.</summary>
public class SharedLightStateContainer : AssetRecord
{
    public class StateContainer
    {
        public List<LightStateInfo> States = [];

        public float TotalTime => TrafficLightTimingUtils.GetTotalDuration(States);
    }

    /// <summary>How many groups are served. Cycles beyond it are kept, but nobody gets them.</summary>
    public int lightCount = 2;
    public List<StateContainer> stateArray = [new(), new()];

    public int LightCount { get => lightCount; set => lightCount = value; }

    /// <summary>The group's own list, so that changes to it hold for all crossroads; null for a group that isn't served.</summary>
    public List<LightStateInfo>? GetStates(int index)
    {
        if (index < 0 || index >= lightCount)
            return null;
        EnsureCapacity(index);
        return stateArray[index].States;
    }

    /// <summary>The longest cycle of the groups that are served.</summary>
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
