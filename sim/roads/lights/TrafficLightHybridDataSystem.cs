namespace Streethaul.Sim.Roads;

/// <summary>Finds light handlers by their ids, forces them into a state, and releases them.</summary>
[RunsIn<BeginSimulationGroup>]
public sealed class TrafficLightHybridDataSystem : SimpleSystemBase
{
    Dictionary<int, Entity>? entityBinding;
    Query newHandlers = null!;

    public void Initialize()
    {
        entityBinding ??= [];
        Enabled = true;
    }

    protected override void OnCreate()
    {
        newHandlers = Entities.Query().All<LightHandlerID, LightHandlerInitTag>();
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

    /// <summary>Returns false if the id is unknown.</summary>
    public bool SetForceState(int id, LightState lightState)
    {
        if (!TryFind(id, out var handler) || !Entities.Has<LightHandlerComponent>(handler))
            return false;
        Entities.TryToAddComponent<LightHandlerOverrideStateTag>(handler);
        Entities.Write<LightHandlerComponent>(handler).State = lightState;
        Entities.SetEnabled<LightHandlerStateUpdateTag>(handler, true);
        return true;
    }

    /// <summary>The handler's state is calculated from the world's time again. Returns false if it wasn't forced.</summary>
    public bool RemoveForceState(int id)
    {
        if (!TryFind(id, out var handler) || !Entities.Has<LightHandlerOverrideStateTag>(handler))
            return false;
        Entities.Remove<LightHandlerOverrideStateTag>(handler);
        Entities.SetEnabled<LightHandlerInitTag>(handler, true);
        return true;
    }

    bool TryFind(int id, out Entity handler)
    {
        handler = default;
        return entityBinding is not null && entityBinding.TryGetValue(id, out handler);
    }
}
