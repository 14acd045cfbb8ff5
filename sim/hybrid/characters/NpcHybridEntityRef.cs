namespace Streethaul.Sim.Hybrid;

/// <summary>Binds a character's scene object to its entity until the object is switched off, as on its return to the pool.</summary>
public class NpcHybridEntityRef : SceneComponent, INpcEntity
{
    EntityManager entityManager = null!;
    bool isInitialized;

    public Entity RelatedEntity { get; private set; }
    public bool HasEntity => isInitialized && entityManager.Exists(RelatedEntity);

    public event Action<Entity>? OnEntityInitialized = static _ => { };
    public event Action<INpcEntity> OnDisableCallback = static _ => { };

    public virtual void Initialize(Entity entity, EntityManager entityManager)
    {
        RelatedEntity = entity;
        this.entityManager = entityManager;
        isInitialized = true;
        OnEntityInitialized?.Invoke(entity);
    }

    /// <summary>Requests the entity's removal.</summary>
    public virtual void DestroyEntity()
    {
        if (!isInitialized)
            return;
        isInitialized = false;
        if (entityManager.Exists(RelatedEntity))
            PoolEntityUtils.DestroyEntity(entityManager, RelatedEntity);
    }

    /// <summary>Calls the listeners first, so that they can still read the entity.</summary>
    protected override void TurnedOff()
    {
        OnDisableCallback(this);
        isInitialized = false;
        RelatedEntity = Entity.Null;
    }
}
