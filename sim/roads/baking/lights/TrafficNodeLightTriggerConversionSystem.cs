/*
 * Bakes light triggers for nodes that carry TrafficNodeLightTriggerBakingData. For each such node,
 * OnUpdate resolves the source light and, if the node has a TrafficNodeScopeBakingData, fixes the
 * related lights to green and gives each main lane a LightTrigger through AddTrigger. Last, it
 * fixes the source light to red. The lanes come from that scope, so it has to be on the node
 * before this runs.
 */
namespace Streethaul.Sim.Roads;

/// <summary>
/// Lets cars that reach a trigger node switch its light. Until then, this light stays red and the related ones green, whatever their cycles
/// say.
/// </summary>
[RunsIn<BakingSystemGroup>(OrderLast = true)]
public sealed class TrafficNodeLightTriggerConversionSystem : BakingSystem
{
    Query triggers = null!;

    protected override void OnCreate()
    {
        triggers = Entities.Query().All<TrafficNodeLightTriggerBakingData>();
        RunsOnlyWith(triggers);
    }

    protected override void OnUpdate()
    {
        foreach (var node in triggers.ToArray())
        {
            var trigger = Entities.Read<TrafficNodeLightTriggerBakingData>(node);
            var source = Entities.GetEntity(trigger.SourceLightEntity);
            if (Entities.TryRead(node, out TrafficNodeScopeBakingData scope))
            {
                Entity[] related = [.. trigger.TargetLightEntities.Select(Entities.GetEntity)];
                foreach (var light in related)
                    FixState(light, LightState.Green);
                foreach (var lane in scope.GetMainLaneEntities())
                    AddTrigger(lane.Entity, source, related, trigger);
            }
            // Comes after the green ones, so a light that is both source and related ends up red.
            FixState(source, LightState.Red);
        }
    }

    void AddTrigger(Entity lane, Entity source, Entity[] related, in TrafficNodeLightTriggerBakingData trigger)
    {
        Entities.Add<LightTriggerBinding>(lane);
        Entities.Add<LightTriggerEnabledTag>(lane);
        // The tag has to be on the lane before it can be switched off.
        Entities.SetEnabled<LightTriggerEnabledTag>(lane, false);
        // The distance is stored squared: 20 becomes 400, to be compared with a squared distance.
        Entities.Add(lane, new LightTrigger
        {
            TriggerDistanceSQ = trigger.TriggerDistance * trigger.TriggerDistance,
            ShortestGreen = trigger.ShortestGreen,
            Yellow = trigger.Yellow,
            SourceLightEntity = source,
        });
        Entities.Add<DynamicBuffer<LightTriggerRelatedEntity>>(lane);
        foreach (var light in related)
            Entities.Buffer<LightTriggerRelatedEntity>(lane).Add(new LightTriggerRelatedEntity { LightEntity = light });
    }

    void FixState(Entity light, LightState state)
    {
        Entities.Write<LightHandlerComponent>(light).State = state;
        Entities.Add<LightHandlerOverrideStateTag>(light);
    }
}
