namespace Streethaul.Sim;

/// <summary>
/// Lets a scene object that isn't baked make its entity while the city runs. The object's other components name what belongs on the entity
/// (<see cref="IRuntimeEntityComponentSetProvider"/>) and then fill it in (<see cref="IRuntimeInitEntity"/>).
/// </summary>
public abstract class RuntimeEntityAuthoringBase : SceneComponent
{
    static readonly ComponentType[] transformComponents = [ComponentType.Of<LocalToWorld>(), ComponentType.Of<LocalTransform>()];

    /// <summary>The entity has a place in the world.</summary>
    public bool addTransform = true;

    ComponentType[]? componentSet;
    IRuntimeInitEntity[] runTimeComponents = [];
    Entity entity;

    public EntityManager EntityManager => DefaultWorldHolder.Of(Host).Entities;
    public bool HasEntity => entity != Entity.Null;

    /// <summary>Makes a bare entity if there is none: ask <see cref="HasEntity"/> first.</summary>
    public Entity Entity => HasEntity ? entity : CreateInitialEntity();

    /// <summary>False if there was none.</summary>
    public bool DestroyEntity()
    {
        if (!HasEntity)
            return false;
        EntityManager.Destroy(entity);
        ResetEntity();
        return true;
    }

    /// <summary>Lets go of the entity. Somebody else destroys it.</summary>
    public void ResetEntity() => entity = Entity.Null;

    /// <summary>Makes a new entity of the components that the object has now.</summary>
    public void ReinitEntity()
    {
        DestroyEntity();
        InitEntity(force: true);
    }

    protected override void Wake() => InitComponents(force: false);

    protected void InitEntity(bool force)
    {
        InitComponents(force);
        EntityManager.Add(Entity, new ReadOnlySpan<ComponentType>(componentSet)); // an array would count as one component
        foreach (var component in runTimeComponents)
            component.Initialize(EntityManager, Object, Entity);
        PostEntityInit(Entity);
    }

    protected virtual IEnumerable<ComponentType> GetCustomTypeList() => [];

    protected virtual IEnumerable<IRuntimeInitEntity> GetInitializers() => Object.Components.OfType<IRuntimeInitEntity>();

    protected virtual Entity CreateInitialEntity() => entity = EntityManager.Create(addTransform ? transformComponents : []);

    protected virtual void PostEntityInit(Entity entity) { }

    void InitComponents(bool force)
    {
        if (componentSet is not null && !force)
            return;
        componentSet = [.. Object.Components.OfType<IRuntimeEntityComponentSetProvider>().SelectMany(provider => provider.GetComponentSet())
            .Concat(GetCustomTypeList()).Distinct()];
        runTimeComponents = [.. GetInitializers()];
    }
}

/// <summary>Makes the entity when its object starts.</summary>
public sealed class RuntimeEntityAuthoring : RuntimeEntityAuthoringBase
{
    protected override void FirstFrame() => InitEntity(force: false);
}
