using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Hybrid;

/// <summary>Knows which entity has which id, and tells the references that wait for one.</summary>
public sealed class EntityBindingService : SingletonSceneComponent<EntityBindingService>
{
    public EntityBindingConfigAuthoring? bindingConfig;

    readonly Dictionary<int, List<EntityWeakRef>> listeners = [];
    readonly Dictionary<int, Entity> entityBindingData = [];

    /// <summary>Entities that a clean-up record is still to be put on: not while a system walks through them.</summary>
    readonly List<(Entity Entity, int Id)> deferredList = [];

    /// <summary>Parts of the road network come and go, and their entities with them.</summary>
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
        // Its part of the road network may have gone before anybody referred to it.
        if (entityBindingData.TryGetValue(listener.Id, out var entity) && EntityManager.Exists(entity))
            RaiseEvent(listener, entity);
        others.Add(listener);
    }

    /// <summary>This very one: two objects may refer to the same entity.</summary>
    public void Unsubscribe(EntityWeakRef listener)
    {
        if (!listeners.TryGetValue(listener.Id, out var all))
            return;
        int place = all.FindIndex(other => ReferenceEquals(other, listener));
        if (place >= 0)
            all.RemoveAt(place);
        if (all.Count == 0)
            listeners.Remove(listener.Id);
    }

    // ---- entities ----

    /// <summary>A later entity with the same id takes the earlier one's place.</summary>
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

    /// <summary>Whoever referred to it stays subscribed.</summary>
    public void UnregisterEntity(int id)
    {
        entityBindingData.Remove(id);
        foreach (var listener in ListenersOf(id))
            listener.UnloadEntity();
    }

    EntityWeakRef[] ListenersOf(int id) => listeners.TryGetValue(id, out var all) ? [.. all] : [];

    void RaiseEvent(EntityWeakRef listener, Entity entity)
    {
        if (RoadStreamingFlag && !EntityManager.Has<EntityBindingCleanup>(entity))
            deferredList.Add((entity, listener.Id));
        listener.SetEntity(entity);
    }

    protected override void LateFrame()
    {
        foreach (var (entity, id) in deferredList)
            if (EntityManager.Exists(entity))
                EntityManager.Add(entity, new EntityBindingCleanup { Value = id });
        deferredList.Clear();
    }
}
