namespace Streethaul.Sim.Roads;

/// <summary>
/// Gives green to a car that requests it at a node, until the car has passed the node and moved away, or was removed. A car that needs long
/// takes turns with the others: perhaps it can't get away because one of them, who waits for green, is in its way.
/// </summary>
[RunsIn<SimulationGroup>]
[RunsAfter<LightHandlerSwitchSystem>]
public sealed class LightHandlerTriggerLightSystem : EntitySystem
{
    /// <summary>Seconds of green for the car, and then for the others.</summary>
    const float CarsTurn = 25, OthersTurn = 10;

    Query activeTriggers = null!;

    protected override void OnCreate()
    {
        activeTriggers =
            Entities.Query().All<LightTrigger, LightTriggerBinding, LightTriggerEnabledTag, DynamicBuffer<LightTriggerRelatedEntity>>();
        RunsOnlyWith(activeTriggers);
    }

    /// <summary>Runs on the main thread, because it writes to the light handlers.</summary>
    protected override void OnUpdate()
    {
        foreach (var chunk in activeTriggers)
        {
            var triggers = chunk.Write<LightTrigger>();
            var bindings = chunk.Write<LightTriggerBinding>();
            var related = chunk.Read<DynamicBuffer<LightTriggerRelatedEntity>>();
            var enabled = chunk.Enabled<LightTriggerEnabledTag>();
            foreach (var i in chunk)
            {
                ref var trigger = ref triggers[i];
                TakeTurns(ref trigger, related[i]);
                if (FollowVehicle(ref trigger, chunk.Entities[i], bindings[i].TriggerEntity))
                    continue;

                enabled[i] = false;
                bindings[i].TriggerEntity = Entity.Null;
                trigger.Initialized = false;
                trigger.Passed = false;
                trigger.OthersGo = false;
                SwitchLights(trigger, related[i], LightState.Red, LightState.Green);
            }
        }
    }

    void TakeTurns(ref LightTrigger trigger, DynamicBuffer<LightTriggerRelatedEntity> related)
    {
        var now = (float)World.Time.ElapsedTime;
        if (trigger.Initialized && now - trigger.SwitchTime < (trigger.OthersGo ? OthersTurn : CarsTurn))
            return;
        trigger.OthersGo = trigger.Initialized && !trigger.OthersGo;
        trigger.Initialized = true;
        trigger.SwitchTime = now;
        if (trigger.OthersGo)
            SwitchLights(trigger, related, LightState.Red, LightState.Green);
        else
            SwitchLights(trigger, related, LightState.Green, LightState.Red);
    }

    /// <summary>Notes when the vehicle passes the node. Returns false once it needs the light no more.</summary>
    bool FollowVehicle(ref LightTrigger trigger, Entity node, Entity vehicle)
    {
        if (!Entities.TryRead(vehicle, out LocalTransform transform))
            return false;
        var toNode = Entities.Read<LocalTransform>(node).Position - transform.Position;
        if (trigger.Passed)
            return toNode.LengthSquared() < trigger.TriggerDistanceSQ;
        trigger.Passed = Vector3.Dot(toNode, transform.Forward) < 0;
        return true;
    }

    void SwitchLights(in LightTrigger trigger, DynamicBuffer<LightTriggerRelatedEntity> related, LightState source, LightState others)
    {
        Show(trigger.SourceLightEntity, source);
        foreach (ref var other in related)
            Show(other.LightEntity, others);
    }

    /// <summary>Sets the state of a light handler, unless it was removed with its road.</summary>
    void Show(Entity handler, LightState state)
    {
        if (!Entities.Has<LightHandlerComponent>(handler))
            return;
        Entities.Write<LightHandlerComponent>(handler).State = state;
        Entities.SetEnabled<LightHandlerStateUpdateTag>(handler, true);
    }
}
