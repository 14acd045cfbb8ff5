/*
 * Bakes a junction into an additional entity that later baking systems fill in. Bake collects the
 * nodes through FindNodes and, if the junction has lights, their cycles through FindLights and
 * GetCycle. Missing nodes, missing lights and empty cycles are reported but don't stop the baking.
 * TrafficLightConversionSystem later reads the stored lights.
 */
namespace Streethaul.Sim.Roads;

/// <summary>Turns a road piece into an entity with its nodes and, if it has lights, their cycles.</summary>
public sealed class TrafficLightCrossroadBaker : Baker<TrafficLightCrossroad>
{
    protected override void Bake(TrafficLightCrossroad crossroad)
    {
        var entity = this.CreateAdditionalEntityWithBakerRef(crossroad.Object);
        var data = new CrossroadBakingData
        {
            InstanceId = crossroad.InstanceId,
            Position = crossroad.Transform.Position,
            TrafficNodeScopes = [.. FindNodes(crossroad).Select(node => GetEntity(node, TransformUse.None))],
            SubNodes = [],
        };
        // The first existing node with sub-nodes decides for the whole junction whether they count
        // as inner ones. Later nodes aren't looked at.
        if (crossroad.TrafficNodes.Find(node => node.Exists() && node.HasSubNodes) is { } divided)
        {
            data.HasSubNodes = true;
            data.HasInnerSubNodes = divided.SubNodeType.HasFlag(TrafficNodeSubNodeType.Inner);
        }
        AddComponent(entity, data);
        // The segment components start with default values and the buffers empty.
        AddComponent<SegmentInitTag>(entity);
        AddComponent<SegmentComponent>(entity);
        AddBuffer<SegmentPedestrianNodeData>(entity);
        AddBuffer<SegmentTrafficNodeData>(entity);
        // Without this component the query of TrafficLightConversionSystem passes over the
        // junction.
        if (crossroad.HasLights)
            AddComponent(
                entity,
                new LightCrossroadBakingData { UniqueID = crossroad.UniqueId, LightHandlerEntities = [.. FindLights(crossroad)] });
    }

    /// <summary>
    /// Yields only nodes that exist, so the baked list can be shorter than the authored one.
    /// </summary>
    static IEnumerable<TrafficNode> FindNodes(TrafficLightCrossroad crossroad)
    {
        if (crossroad.TrafficNodes.Count == 0)
            BakingReport.Info($"TrafficLightCrossroadBaker. Crossroad {BakingReport.IdOf(crossroad)} doesn't have any traffic node. "
                + "Make sure they are assigned to TrafficLightCrossroad");
        foreach (var node in crossroad.TrafficNodes)
            if (node.Exists())
                yield return node;
            else
                BakingReport.Info($"{crossroad.Object.Name} {BakingReport.IdOf(crossroad)}. Traffic node is null. "
                    + "Select this segment to automatically clean up null nodes. ");
    }

    /// <summary>
    /// Inactive lights are left out without a message. The dictionary's key becomes the
    /// HandlerIndex, so gaps left by skipped lights stay: with keys 0, 1 and 2 and light 1
    /// inactive, the indexes are 0 and 2.
    /// </summary>
    IEnumerable<TrafficLightHandlerTempData> FindLights(TrafficLightCrossroad crossroad)
    {
        foreach (var (index, light) in crossroad.TrafficLightHandlers)
        {
            if (!light.Exists())
                BakingReport.Info($"Crossroad '{crossroad.Object.Name}' {BakingReport.IdOf(crossroad)} has null TrafficLightHandler.");
            else if (light.Object.IsActive)
                yield return new TrafficLightHandlerTempData
                {
                    Entity = GetEntity(light, TransformUse.None),
                    HandlerIndex = index,
                    LightStates = GetCycle(crossroad, light),
                };
        }
    }

    /// <summary>An arrow has its own cycle, which depends on the related group.</summary>
    static List<LightStateInfo> GetCycle(TrafficLightCrossroad crossroad, TrafficLightHandler light)
    {
        // An arrow without a related group falls back to its own states, like an ordinary light.
        var cycle = crossroad.TryToGetCustomArrow(light) is { relatedTrafficLightHandler: { } related } arrow
            ? TrafficLightTimingUtils.GetArrowLightStates(related.LightStates, arrow.startTimeOffset, arrow.enabledDuration)
            : light.LightStates;
        // Copies the states, so that the baked list is separate from the one in the authored
        // component.
        if (cycle is { Count: > 0 })
            return [.. cycle];
        BakingReport.Info(
            $"Crossroad '{light.TrafficLightCrossroad?.Object.Name ?? "Unknown crossroad"}' TrafficLightHandler {BakingReport.IdOf(light)} "
            + $"'{light.Object.Name}' HandlerIndex {light.RelatedLightIndex} - 0 light states.");
        // The light is still baked, with a cycle that has no states.
        return [];
    }
}
