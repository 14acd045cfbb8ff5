namespace Streethaul.Sim.Hybrid;

/// <summary>Is called when a reference finds its entity, and when that entity is removed.</summary>
public interface IEntityListener
{
    void OnInitialized(EntityWeakRef entityWeakRef);
    void OnUnload(EntityWeakRef entityWeakRef);
}

/// <summary>A scene object's reference to a baked entity, which may be loaded later and unloaded earlier than the object.</summary>
public sealed class EntityWeakRef : IEquatable<EntityWeakRef>
{
    readonly List<IEntityListener> listeners = [];

    /// <summary>The id of the entity; 0 for none.</summary>
    public int Id { get; init; }
    public Entity Entity { get; private set; }
    public bool IsInitialized { get; private set; }

    public int EntityIndex => Entity.Index;
    public EntityManager EntityManager => DefaultWorldUtils.EntityManager;

    public void Subscribe(IEntityListener listener)
    {
        listeners.Add(listener);
        if (IsInitialized)
            listener.OnInitialized(this);
    }

    public void Unsubscribe(IEntityListener listener) => listeners.Remove(listener);

    public void SubscribeBinding() => EntityBindingService.Instance?.Subscribe(this);

    public void SubscribeBinding(IEntityListener listener)
    {
        Subscribe(listener);
        SubscribeBinding();
    }

    public void UnsubscribeBinding() => EntityBindingService.InstanceIfExist?.Unsubscribe(this);

    public void UnsubscribeBinding(IEntityListener listener)
    {
        Unsubscribe(listener);
        UnsubscribeBinding();
    }

    public void SetEntity(Entity entity)
    {
        Entity = entity;
        IsInitialized = true;
        foreach (var listener in listeners.ToArray())
            listener.OnInitialized(this);
    }

    public void UnloadEntity()
    {
        IsInitialized = false;
        Entity = Entity.Null;
        foreach (var listener in listeners.ToArray())
            listener.OnUnload(this);
    }

    /// <summary>Returns false, and a default transform, if the entity doesn't exist or has no transform.</summary>
    public bool GetTransform(EntityManager entities, out LocalTransform transform)
    {
        transform = default;
        return entities.Exists(Entity) && entities.TryRead(Entity, out transform);
    }

    public bool GetTransform(out LocalTransform transform) => GetTransform(EntityManager, out transform);
    public Vector3 GetPosition() => GetTransform(out var transform) ? transform.Position : Vector3.Zero;

    public bool Equals(EntityWeakRef? other) => other is not null && Id == other.Id && Entity == other.Entity;
    public override bool Equals(object? obj) => Equals(obj as EntityWeakRef);
    public override int GetHashCode() => Id;
}
