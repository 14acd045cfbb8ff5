namespace Streethaul.Sim;

/// <summary>
/// Creates the entity of a scene object that isn't baked. The object's other components list the entity components that they need
/// (<see cref="IRuntimeEntityComponentSetProvider"/>), then set their data (<see cref="IRuntimeInitEntity"/>).
/// </summary>
public abstract class RuntimeEntityAuthoringBase : SceneComponent
{
    /// <summary>Whether the entity gets a transform.</summary>
    public bool addTransform = true;

    ComponentType[]? componentSet;
    IRuntimeInitEntity[] initializers = [];
    Entity entity;
    EntityWorld? worldOfEntity;

    public EntityManager EntityManager => DefaultWorldHolder.Of(Host).Entities;

    /// <summary>An entity ends with its world, which may be replaced while this object exists.</summary>
    public bool HasEntity => entity != Entity.Null && worldOfEntity == Host.EntityWorld;

    /// <summary>
    /// If there is no entity, creates one without the data of the object's other components. To avoid that, check <see cref="HasEntity"/>
    /// first.
    /// </summary>
    public Entity Entity => HasEntity ? entity : CreateInitialEntity();

    /// <summary>Returns false if there is no entity.</summary>
    public bool DestroyEntity()
    {
        if (!HasEntity)
            return false;
        EntityManager.Destroy(entity);
        ResetEntity();
        return true;
    }

    /// <summary>Forgets the entity without destroying it.</summary>
    public void ResetEntity() => entity = Entity.Null;

    /// <summary>Replaces the entity by one for the object's current components.</summary>
    public void ReinitEntity()
    {
        DestroyEntity();
        InitEntity(force: true);
    }

    protected override void Wake() => InitComponents(force: false);

    protected void InitEntity(bool force)
    {
        InitComponents(force);
        EntityManager.Add(Entity, new ReadOnlySpan<ComponentType>(componentSet)); // an array would become a component itself
        foreach (var component in initializers)
            component.Initialize(EntityManager, Object, Entity);
        PostEntityInit(Entity);
    }

    protected virtual IEnumerable<ComponentType> GetCustomTypeList() => [];

    protected virtual IEnumerable<IRuntimeInitEntity> GetInitializers() => Object.Components.OfType<IRuntimeInitEntity>();

    protected virtual Entity CreateInitialEntity()
    {
        worldOfEntity = DefaultWorldHolder.Of(Host);
        entity = EntityManager.Create();
        if (addTransform)
        {
            // With a scale of zero, objects that follow the entity would have no rotation.
            EntityManager.Add(entity, LocalTransform.Identity);
            EntityManager.Add(entity, new LocalToWorld { Value = Matrix4x4.Identity });
        }
        return entity;
    }

    protected virtual void PostEntityInit(Entity entity) { }

    void InitComponents(bool force)
    {
        if (componentSet is not null && !force)
            return;
        componentSet = [.. Object.Components.OfType<IRuntimeEntityComponentSetProvider>()
            .SelectMany(provider => provider.GetComponentSet() ?? [])
            .Concat(GetCustomTypeList()).Distinct()];
        initializers = [.. GetInitializers()];
    }
}

/// <summary>Creates the entity in the object's first frame.</summary>
public sealed class RuntimeEntityAuthoring : RuntimeEntityAuthoringBase
{
    protected override void FirstFrame() => InitEntity(force: false);
}
