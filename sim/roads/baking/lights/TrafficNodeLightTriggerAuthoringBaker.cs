/*
 * Bakes the lights that a traffic node switches, together with distance and times, onto the entity
 * of the trigger's own object. Bake adds the data only if there is a source light and the list of
 * related lights isn't empty; otherwise it reports the mistake and adds nothing.
 */
namespace Streethaul.Sim.Roads;

/// <summary>The lights that a traffic node switches. Belongs to the node's own entity.</summary>
[BakingOnly]
public struct TrafficNodeLightTriggerBakingData
{
    public Entity SourceLightEntity;
    public Entity[] TargetLightEntities;
    /// <summary>
    /// Metres. The two fields below are in seconds.
    /// </summary>
    public float TriggerDistance;
    public float ShortestGreen;
    public float Yellow;
}

public sealed class TrafficNodeLightTriggerAuthoringBaker : Baker<TrafficNodeLightTriggerAuthoring>
{
    protected override void Bake(TrafficNodeLightTriggerAuthoring trigger)
    {
        if (!trigger.sourceLight.Exists())
            Report(trigger, "Source light is null");
        else if (trigger.relatedLights.Count == 0)
            Report(trigger, "Related lights is empty");
        else
            AddComponent(GetEntity(TransformUse.None), new TrafficNodeLightTriggerBakingData
            {
                SourceLightEntity = GetEntity(trigger.sourceLight, TransformUse.None),
                TargetLightEntities = [.. FindRelated(trigger).Select(light => GetEntity(light, TransformUse.None))],
                TriggerDistance = trigger.TriggerDistance,
                ShortestGreen = trigger.ShortestGreen,
                Yellow = trigger.Yellow,
            });
    }

    /// <summary>
    /// Reports missing lights and leaves them out, so three entries with one missing give two
    /// targets. The check for an empty list comes earlier and counts missing entries as well.
    /// </summary>
    static IEnumerable<TrafficLightHandler> FindRelated(TrafficNodeLightTriggerAuthoring trigger)
    {
        foreach (var light in trigger.relatedLights)
            if (light.Exists())
                yield return light;
            else
                Report(trigger, "Related light is null");
    }

    /// <summary>
    /// Names the traffic node, or the trigger itself if its object has none.
    /// </summary>
    static void Report(TrafficNodeLightTriggerAuthoring trigger, string mistake) =>
        BakingReport.Info(
            $"TrafficNodeLightTriggerAuthoring. TrafficNode {BakingReport.IdOf((EngineObject?)trigger.Get<TrafficNode>() ?? trigger)}. {mistake}");
}
