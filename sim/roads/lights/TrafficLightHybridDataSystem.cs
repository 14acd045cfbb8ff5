namespace Streethaul.Sim.Roads;

/// <summary>Finds light handlers by their ids, forces them into a state, and releases them.</summary>
[RunsIn<BeginSimulationGroup>]
public sealed class TrafficLightHybridDataSystem : SimpleSystemBase
{
    readonly HashSet<Entity> forced = [];
    Dictionary<int, Entity>? entityBinding;
    Query newHandlers = null!;
    Query triggers = null!;

    public void Initialize()
    {
        entityBinding ??= [];
        Enabled = true;
    }

    protected override void OnCreate()
    {
        newHandlers = Entities.Query().All<LightHandlerID, LightHandlerInitTag>();
        triggers = Entities.Query().All<LightTrigger, DynamicBuffer<LightTriggerRelatedEntity>>();
        Enabled = false;
    }

    protected override void OnUpdate()
    {
        foreach (var chunk in newHandlers)
        {
            var ids = chunk.Read<LightHandlerID>();
            foreach (var i in chunk)
                entityBinding![ids[i].Value] = chunk.Entities[i];
        }
    }

    public bool IsForced(Entity handler) => forced.Contains(handler);

    /// <summary>Returns false if the id is unknown.</summary>
    public bool SetForceState(int id, LightState lightState)
    {
        if (!TryFind(id, out var handler) || !Entities.Has<LightHandlerComponent>(handler))
            return false;
        Entities.TryToAddComponent<LightHandlerOverrideStateTag>(handler);
        forced.Add(handler);
        Show(handler, lightState);
        return true;
    }

    /// <summary>
    /// The handler's state is calculated from the world's time again, or depends on the vehicles that request it. Returns false if it
    /// wasn't forced.
    /// </summary>
    public bool RemoveForceState(int id)
    {
        if (!TryFind(id, out var handler) || !forced.Remove(handler) || !Entities.Has<LightHandlerOverrideStateTag>(handler))
            return false;
        if (StateWithoutRequest(handler) is { } state)
        {
            Show(handler, state);
            return true;
        }
        Entities.Remove<LightHandlerOverrideStateTag>(handler);
        Entities.SetEnabled<LightHandlerInitTag>(handler, true);
        return true;
    }

    void Show(Entity handler, LightState state)
    {
        Entities.Write<LightHandlerComponent>(handler).State = state;
        Entities.SetEnabled<LightHandlerStateUpdateTag>(handler, true);
    }

    /// <summary>
    /// What a light shows until a vehicle requests green, there or on the road that it crosses. Null for lights with a cycle.
    /// </summary>
    LightState? StateWithoutRequest(Entity handler)
    {
        foreach (var chunk in triggers)
        {
            var nodes = chunk.Read<LightTrigger>();
            var related = chunk.Read<DynamicBuffer<LightTriggerRelatedEntity>>();
            foreach (var i in chunk)
            {
                if (nodes[i].SourceLightEntity == handler)
                    return LightState.Red;
                foreach (ref var other in related[i])
                    if (other.LightEntity == handler)
                        return LightState.Green;
            }
        }
        return null;
    }

    bool TryFind(int id, out Entity handler)
    {
        handler = default;
        return entityBinding is not null && entityBinding.TryGetValue(id, out handler);
    }
}
