namespace Streethaul.Sim.Roads;

/// <summary>
/// Gives green to a car that requests it at a node, until the car has passed the node and moved away, or was removed. A car that needs long
/// takes turns with the others: perhaps it can't get away because one of them, who waits for green, is in its way.
/// </summary>
[RunsIn<SimulationGroup>]
[RunsAfter<LightHandlerSwitchSystem>]
public sealed class LightHandlerTriggerLightSystem : EntitySystem
{
    /// <summary>Seconds of green for the cars that request it, and then for the others.</summary>
    const float CarsTurn = 25, OthersTurn = 10;

    /// <param name="IsCars">Whether the light that cars request is green, and not those of the others.</param>
    /// <param name="Since">World time in seconds at which this turn began.</param>
    /// <param name="Shortest">Seconds that it lasts at least.</param>
    readonly record struct Turn(bool IsCars, float Since, float Shortest);

    /// <summary>The present turn at each light that was ever requested. Cars at several nodes may request the same light.</summary>
    readonly Dictionary<Entity, Turn> turns = [];

    /// <summary>The lights that some car needs in this frame.</summary>
    readonly HashSet<Entity> needed = [];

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
        FollowVehicles();
        foreach (var chunk in activeTriggers)
        {
            var triggers = chunk.Write<LightTrigger>();
            var bindings = chunk.Write<LightTriggerBinding>();
            var related = chunk.Read<DynamicBuffer<LightTriggerRelatedEntity>>();
            var enabled = chunk.Enabled<LightTriggerEnabledTag>();
            foreach (var i in chunk)
            {
                ref var trigger = ref triggers[i];
                var mustSwitchBack = TakeTurns(ref trigger, related[i]);
                if (trigger.IsNeeded || mustSwitchBack)
                    continue;

                enabled[i] = false;
                bindings[i].TriggerEntity = Entity.Null;
                trigger.Initialized = false;
                trigger.Passed = false;
            }
        }
    }

    void FollowVehicles()
    {
        needed.Clear();
        foreach (var chunk in activeTriggers)
        {
            var triggers = chunk.Write<LightTrigger>();
            var bindings = chunk.Read<LightTriggerBinding>();
            foreach (var i in chunk)
            {
                ref var trigger = ref triggers[i];
                trigger.IsNeeded = FollowVehicle(ref trigger, chunk.Entities[i], bindings[i].TriggerEntity);
                if (trigger.IsNeeded)
                    needed.Add(trigger.SourceLightEntity);
            }
        }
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

    /// <summary>
    /// Switches the lights when it is time to. Returns true if no car needs them any more, but it is too early to switch them back.
    /// </summary>
    bool TakeTurns(ref LightTrigger trigger, DynamicBuffer<LightTriggerRelatedEntity> related)
    {
        var light = trigger.SourceLightEntity;
        var isNeeded = needed.Contains(light);
        var now = (float)World.Time.ElapsedTime;
        var turn = turns.GetValueOrDefault(light);
        var isOver = now - turn.Since >= (turn.IsCars && isNeeded ? CarsTurn : turn.Shortest);
        if (isOver && (turn.IsCars || isNeeded))
        {
            turns[light] = turn = new(!turn.IsCars, now, turn.IsCars && isNeeded ? OthersTurn : trigger.ShortestGreen);
            trigger.Initialized = false;
        }
        if (!trigger.Initialized)
            SwitchLights(trigger, related, turn.IsCars);
        trigger.Initialized = true;
        return turn.IsCars && !isNeeded;
    }

    void SwitchLights(in LightTrigger trigger, DynamicBuffer<LightTriggerRelatedEntity> related, bool isCarsTurn)
    {
        Show(trigger.SourceLightEntity, isCarsTurn ? LightState.Green : LightState.Red);
        foreach (ref var other in related)
            Show(other.LightEntity, isCarsTurn ? LightState.Red : LightState.Green);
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
