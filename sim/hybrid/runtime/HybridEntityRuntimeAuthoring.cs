namespace Streethaul.Sim.Hybrid;

/// <summary>
/// Gives its scene object an entity whenever the object is switched on, and takes it away when the object
/// is switched off. Whoever asks for the entity's removal sends the object back to its pool.
/// </summary>
public sealed class HybridEntityRuntimeAuthoring
    : RuntimeEntityAuthoringBase, IRuntimeEntityComponentSetProvider, IRuntimeInitEntity, IHybridEntityRef
{
    static readonly ComponentType[] poolComponents =
        [ComponentType.Of<WorldEntitySharedType>(), ComponentType.Of<PooledEventTag>(), ComponentType.Of<PoolableTag>()];

    bool registered;

    /// <summary>Without it, somebody calls <see cref="RegisterEntity"/>.</summary>
    public bool autoRegisterEntity = true;

    /// <summary>
    /// The object stays when its entity is removed: <see cref="RuntimeHybridEntityService.OnDisposeRequested"/> tells its owner.
    /// </summary>
    public bool CustomDispose { get; set; }

    /// <summary>What the entity gets beyond what the object's components give it.</summary>
    public List<HybridComponentBase> HybridComponents { get; } = [];

    /// <summary>The entity is gone, or somebody else destroys it: the object has nothing left to do.</summary>
    public bool Destroyed { get; set; }

    /// <summary>None while the object is switched off. Whoever asks doesn't mean to make one.</summary>
    public Entity RelatedEntity => HasEntity ? Entity : Entity.Null;

    public event Action<Entity>? OnEntityInitialized;

    /// <summary>Makes the entity. False if it was made before.</summary>
    public bool RegisterEntity()
    {
        if (registered)
        {
            Log.Error($"HybridEntityRuntimeAuthoring. Entity '{Object.Name}' attempt to register entity twice");
            return false;
        }
        registered = true;
        InitEntity(force: false);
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
        HybridComponents.OfType<IRuntimeEntityComponentSetProvider>().SelectMany(component => component.GetComponentSet());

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
