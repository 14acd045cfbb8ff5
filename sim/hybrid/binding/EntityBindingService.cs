using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Hybrid;

/// <summary>Finds baked entities by their ids, and tells references when their entity is created or removed.</summary>
public sealed class EntityBindingService : SingletonSceneComponent<EntityBindingService>
{
    public EntityBindingConfigAuthoring? bindingConfig;

    readonly Dictionary<int, List<EntityWeakRef>> listeners = [];
    readonly Dictionary<int, Entity> entityBindingData = [];

    /// <summary>Entities that get a clean-up component at the end of the frame, because a system may be iterating over them now.</summary>
    readonly List<(Entity Entity, int Id)> awaitingCleanup = [];

    /// <summary>Whether parts of the road network, with their entities, are loaded and unloaded during the game.</summary>
    public bool RoadStreamingFlag { get; private set; }

    public override int Order => -10000;

    EntityManager EntityManager => DefaultWorldHolder.Of(Host).Entities;

    protected override void FirstFrame()
    {
        var streaming = EntityManager.Query().All<RoadStreamingConfigReference>();
        new SystemInitAwaiter(this, () => streaming.IsEmpty, () =>
            RoadStreamingFlag = EntityManager.Read<RoadStreamingConfigReference>(streaming.Single()).Config.StreamingIsEnabled).StartInit();
    }

    // ---- references ----

    public void Subscribe(EntityWeakRef listener)
    {
        if (bindingConfig is not { BindingAvailable: true })
        {
            Log.Error(
                "EntityBindingService. Trying to subscribe to EntityWeakRef, but binding is disabled in the EntityBindingConfigAuthoring config.");
            return;
        }
        if (listener.Id == 0)
        {
            Log.Error(
                "EntityBindingService. Attempting to subscribe an EntityRef with id 0. Make sure that you bind EntityRef with scene entity.");
            return;
        }
        if (!listeners.TryGetValue(listener.Id, out var others))
            listeners[listener.Id] = others = [];
        // The entity may already have been unloaded with its part of the road network.
        if (entityBindingData.TryGetValue(listener.Id, out var entity) && EntityManager.Exists(entity))
            RaiseEvent(listener, entity);
        others.Add(listener);
    }

    /// <summary>Unsubscribes only this object. Other references with the same id stay subscribed.</summary>
    public void Unsubscribe(EntityWeakRef listener)
    {
        if (!listeners.TryGetValue(listener.Id, out var all))
            return;
        var index = all.FindIndex(other => ReferenceEquals(other, listener));
        if (index >= 0)
            all.RemoveAt(index);
        if (all.Count == 0)
            listeners.Remove(listener.Id);
    }

    // ---- entities ----

    /// <summary>A later entity with the same id replaces the earlier one.</summary>
    public bool RegisterEntity(Entity entity, int id)
    {
        if (id == 0)
        {
            Log.Error(
                $"EntityBindingService. Attempt to register an Entity {entity.Index} with id 0. Make sure that you have baked the scene data.");
            return false;
        }
        entityBindingData[id] = entity;
        foreach (var listener in ListenersOf(id))
            RaiseEvent(listener, entity);
        return true;
    }

    /// <summary>References to the entity stay subscribed, in case it is loaded again.</summary>
    public void UnregisterEntity(int id)
    {
        entityBindingData.Remove(id);
        foreach (var listener in ListenersOf(id))
            listener.UnloadEntity();
    }

    /// <summary>Does nothing if a later entity has the id now.</summary>
    public void UnregisterEntity(Entity entity, int id)
    {
        if (entityBindingData.GetValueOrDefault(id) == entity)
            UnregisterEntity(id);
    }

    EntityWeakRef[] ListenersOf(int id) => listeners.TryGetValue(id, out var all) ? [.. all] : [];

    void RaiseEvent(EntityWeakRef listener, Entity entity)
    {
        if (RoadStreamingFlag && !EntityManager.Has<EntityBindingCleanup>(entity))
            awaitingCleanup.Add((entity, listener.Id));
        listener.SetEntity(entity);
    }

    protected override void LateFrame()
    {
        foreach (var (entity, id) in awaitingCleanup)
            if (EntityManager.Exists(entity))
                EntityManager.Add(entity, new EntityBindingCleanup { Value = id });
        awaitingCleanup.Clear();
    }
}
