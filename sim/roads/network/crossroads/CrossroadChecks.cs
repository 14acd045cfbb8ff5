/*
 * Compares the nodes and light groups registered at a junction with those among its child objects,
 * then the number of groups with the cycles of the shared container. Only counts are compared, and
 * a mistake is logged but not corrected.
 */
namespace Streethaul.Sim.Roads;

/// <summary>Logs what is missing at a junction.</summary>
static class CrossroadChecks
{
    public static void LogMistakes(this TrafficLightCrossroad crossroad)
    {
        if (crossroad.TrafficNodes.Count != crossroad.Object.GetInChildren<TrafficNode>().Count())
            Warn("has no assigned TrafficNodes");
        if (!crossroad.HasLights)
            return;
        var groups = crossroad.TrafficLightHandlers.Count;
        if (groups != crossroad.Object.GetInChildren<TrafficLightHandler>().Count())
            Warn("has no assigned TrafficLightHandlers");
        // A junction with its own cycles needs no match with the container.
        if (crossroad.CustomSettings)
            return;
        // Two shared cycles and one complete arrow call for three groups.
        var arrows = crossroad.GetCustomArrows()?.Length ?? 0;
        if (crossroad.SharedStateContainer is not { } container)
            Warn("shared container is null");
        else if (container.LightCount + arrows != groups)
            Warn("Light state count and traffic light handler count not matched");

        void Warn(string mistake) =>
            Log.Warning($"Crossroad: '{crossroad.Object.Name}' {ObjectUtils.InstanceIdText} {crossroad.InstanceId} {mistake}"
                + TrafficObjectFinderMessage.GetMessage());
    }
}
