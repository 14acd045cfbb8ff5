namespace Streethaul.Sim.Hybrid;

/// <summary>
/// Creates an entity for its scene object when the object is switched on, and removes it when the object is switched off.
/// When the entity is removed first, the object returns to its pool.
/// </summary>
public sealed class HybridEntityRuntimeAuthoring
    : RuntimeEntityAuthoringBase, IRuntimeEntityComponentSetProvider, IRuntimeInitEntity, IHybridEntityRef
{
    static readonly ComponentType[] poolComponents =
        [ComponentType.Of<WorldEntitySharedType>(), ComponentType.Of<PooledEventTag>(), ComponentType.Of<PoolableTag>()];

    bool registered;

    /// <summary>If false, other code has to call <see cref="RegisterEntity"/>.</summary>
    public bool autoRegisterEntity = true;

    /// <summary>
    /// If true, the object doesn't return to its pool when its entity is removed. Instead,
    /// <see cref="RuntimeHybridEntityService.OnDisposeRequested"/> is raised, so that its owner can decide.
    /// </summary>
    public bool CustomDispose { get; set; }

    /// <summary>Adds to the entity what the object's own components don't provide.</summary>
    public List<HybridComponentBase> HybridComponents { get; } = [];

    /// <summary>Whether the entity has been removed, or will be removed by other code. This object then doesn't remove it.</summary>
    public bool Destroyed { get; set; }

    /// <summary>The null entity while the object is switched off. Reading this never creates an entity.</summary>
    public Entity RelatedEntity => HasEntity ? Entity : Entity.Null;

    public event Action<Entity>? OnEntityInitialized;

    /// <summary>Creates the entity. Returns false if it already exists.</summary>
    public bool RegisterEntity()
    {
        if (registered)
        {
            Log.Error($"HybridEntityRuntimeAuthoring. Entity '{Object.Name}' attempt to register entity twice");
            return false;
        }
        registered = true;
        // Hybrid components may have been added since the last entity was created.
        InitEntity(force: true);
        RuntimeHybridEntityService.Instance?.RegisterEntity(this);
        return true;
    }

    public T AddHybridComponent<T>() where T : HybridComponentBase, new()
    {
        var component = new T();
        HybridComponents.Add(component);
        return component;
    }

    public ComponentType[] GetComponentSet() => poolComponents;

    public void Initialize(EntityManager entityManager, SceneObject root, Entity entity)
    {
        entityManager.SetEnabled<PooledEventTag>(entity, false);
        entityManager.Write<WorldEntitySharedType>(entity) = new WorldEntitySharedType(EntityWorldType.HybridRuntimeEntity);
    }

    void IHybridEntityRef.DestroyEntity() => DestroyEntity();

    protected override IEnumerable<ComponentType> GetCustomTypeList() =>
        HybridComponents.OfType<IRuntimeEntityComponentSetProvider>().SelectMany(component => component.GetComponentSet() ?? []);

    protected override IEnumerable<IRuntimeInitEntity> GetInitializers() =>
        base.GetInitializers().Concat(HybridComponents.OfType<IRuntimeInitEntity>());

    protected override void PostEntityInit(Entity entity) => OnEntityInitialized?.Invoke(entity);

    protected override void TurnedOn()
    {
        if (autoRegisterEntity)
            RegisterEntity();
        Destroyed = false;
    }

    protected override void TurnedOff()
    {
        RuntimeHybridEntityService.InstanceIfExist?.UnregisterEntity(this);
        registered = false;
        if (!Destroyed)
            DestroyEntity();
        Destroyed = false;
    }
}
