using Streethaul.Sim.Culling;

namespace Streethaul.Sim.Hybrid;

/// <summary>
/// Binds its scene object to one entity and follows the entity's cull state, though not more often than every fifth of a second, so that
/// nothing flickers at the edge. When the object is switched off, as its pool does it, the entity goes too.
/// </summary>
public class HybridEntityAdapter : SceneComponent
{
    const float UpdateFrequency = 0.2f; // seconds between two changes of state

    double lastUpdateTime;

    public Entity RelatedEntity { get; private set; }
    public CullState CullState { get; set; }

    /// <summary>Whether the entity's first state counts.</summary>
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

    /// <summary>Takes over the entity's state. A refused one has to be offered again. What comes into view is never kept waiting.</summary>
    public virtual bool CheckCullState(CullState newCullState)
    {
        double now = Host.Time.Now;
        if (newCullState == CullState)
            return false;
        if (newCullState != CullState.InViewOfCamera && now < lastUpdateTime + UpdateFrequency)
            return false;
        lastUpdateTime = now;
        CullState = newCullState;
        OnCullStateChanged?.Invoke(newCullState);
        return true;
    }

    /// <summary>Asks for the entity's removal and lets go of it.</summary>
    public virtual void DestroyEntity()
    {
        if (HasEntity && EntityManager.Has<PooledEventTag>(RelatedEntity))
            PoolEntityUtils.DestroyEntity(EntityManager, RelatedEntity);
        ClearEntity();
    }

    /// <summary>As <see cref="DestroyEntity"/>, without waiting for the next frame.</summary>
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
