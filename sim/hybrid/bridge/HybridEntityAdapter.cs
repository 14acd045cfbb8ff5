using Streethaul.Sim.Culling;

namespace Streethaul.Sim.Hybrid;

/// <summary>
/// Binds its scene object to one entity and follows the entity's cull state, at most every fifth of a second, so that objects at the
/// edge of the range don't flicker. When the object is switched off, as on its return to the pool, the entity is removed.
/// </summary>
public class HybridEntityAdapter : SceneComponent
{
    const float SecondsBetweenChanges = 0.2f;

    double lastUpdateTime;

    public Entity RelatedEntity { get; private set; }
    public CullState CullState { get; set; }

    /// <summary>Whether the adapter takes over the entity's cull state when it is bound.</summary>
    public bool HasCulling { get; set; } = true;
    public bool HasEntity => RelatedEntity != Entity.Null && EntityManager.Exists(RelatedEntity);
    protected EntityManager EntityManager => DefaultWorldHolder.Of(Host).Entities;

    public event Action<Entity>? OnEntityInitialized;
    public event Action<CullState>? OnCullStateChanged;

    public virtual void Initialize(Entity entity, CullState cullState)
    {
        RelatedEntity = entity;
        OnEntityInitialized?.Invoke(entity);
        if (HasCulling)
            CheckCullState(cullState);
    }

    /// <summary>
    /// Takes over the new state. Returns false if the state is unchanged, or follows the last change too soon: then call again later.
    /// Coming into view is never delayed.
    /// </summary>
    public virtual bool CheckCullState(CullState newCullState)
    {
        var now = Host.Time.Now;
        if (newCullState == CullState)
            return false;
        if (newCullState != CullState.InViewOfCamera && now < lastUpdateTime + SecondsBetweenChanges)
            return false;
        lastUpdateTime = now;
        CullState = newCullState;
        OnCullStateChanged?.Invoke(newCullState);
        return true;
    }

    /// <summary>Requests the entity's removal and clears the reference to it.</summary>
    public virtual void DestroyEntity()
    {
        if (HasEntity && EntityManager.Has<PooledEventTag>(RelatedEntity))
            PoolEntityUtils.DestroyEntity(EntityManager, RelatedEntity);
        ClearEntity();
    }

    /// <summary>Works like <see cref="DestroyEntity"/>, but removes the entity at once.</summary>
    public virtual void DestroyEntityImmediate()
    {
        if (HasEntity && EntityManager.Has<PooledEventTag>(RelatedEntity))
            EntityManager.Destroy(RelatedEntity);
        ClearEntity();
    }

    public void ClearEntity() => RelatedEntity = Entity.Null;

    protected override void TurnedOff()
    {
        CullState = CullState.Uninitialized;
        DestroyEntity();
    }
}
