namespace Streethaul.Sim.Roads;

/// <summary>Logs what is missing at a junction.</summary>
static class CrossroadChecks
{
    public static void LogMistakes(this TrafficLightCrossroad crossroad)
    {
        if (crossroad.TrafficNodes.Count != crossroad.Object.GetInChildren<TrafficNode>().Count())
            Say("has no assigned TrafficNodes");
        if (!crossroad.HasLights)
            return;
        int groups = crossroad.TrafficLightHandlers.Count;
        if (groups != crossroad.Object.GetInChildren<TrafficLightHandler>().Count())
            Say("has no assigned TrafficLightHandlers");
        if (crossroad.CustomSettings)
            return;
        int arrows = crossroad.GetCustomArrows()?.Length ?? 0;
        if (crossroad.SharedStateContainer is not { } container)
            Say("shared container is null");
        else if (container.LightCount + arrows != groups)
            Say("Light state count and traffic light handler count not matched");

        void Say(string mistake) =>
            Log.Warning($"Crossroad: '{crossroad.Object.Name}' {ObjectUtils.InstanceIdText} {crossroad.InstanceId} {mistake}"
                + TrafficObjectFinderMessage.GetMessage());
    }
}
