namespace Streethaul.Sim;

/// <summary>Base of the scene components that hold a part of the city's settings.</summary>
public abstract class SyncConfigBase : SceneComponent;

/// <summary>
/// Settings that are stored in an entity of their own, the config entity. It is baked with the scene, or created and replaced at run time.
/// <see cref="RuntimeConfigBaker"/> bakes all kinds, so none needs a baker of its own.
/// </summary>
public abstract class RuntimeEntityConfigBase : SyncConfigBase
{
    public bool IsInitialized { get; private set; }

    /// <summary>The entity with the current settings.</summary>
    protected Entity ConfigEntity { get; private set; }

    protected EntityManager Entities => DefaultWorldHolder.Of(Host).Entities;

    /// <summary>Whether the settings may change after the city has started.</summary>
    protected virtual bool Updatable => true;

    /// <summary>If true, a scene without this config causes no message.</summary>
    protected virtual bool IgnoreExist => false;

    /// <summary>Replaces the config entity by a new one with the current values.</summary>
    public void Create()
    {
        Convert(CreateEntity(Entities), Entities);
        IsInitialized = true;
    }

    /// <summary>Does the same as <see cref="Create"/>, then notifies the derived class.</summary>
    public void UpdateConfig()
    {
        Create();
        OnConfigUpdatedInternal();
    }

    /// <summary>Adds the config entity to the baked scene.</summary>
    protected internal virtual void Bake(EntityManager entities) => ConvertInternal(CreateEntity(entities), entities);

    /// <summary>Adds the settings to an entity.</summary>
    protected abstract void ConvertInternal(Entity entity, EntityManager dstManager);

    protected virtual Entity CreateEntity(EntityManager entities) => entities.Create();

    protected virtual void OnConfigUpdatedInternal() { }

    protected void Convert(Entity entity, EntityManager entities)
    {
        if (entities.Exists(ConfigEntity))
            entities.Destroy(ConfigEntity);
        ConfigEntity = entity;
        ConvertInternal(entity, entities);
    }

    /// <summary>Uses an existing entity as the config entity.</summary>
    protected void SetEntity(Entity entity) => ConfigEntity = entity;
}

/// <summary>Settings that aren't baked: the config entity is created in the first frame.</summary>
public abstract class RuntimeEntityConfig : RuntimeEntityConfigBase
{
    protected override void FirstFrame() => Create();
}

/// <summary>Receives the settings record that a loader has chosen.</summary>
public interface IConfigInject
{
    void InjectConfig(object config);
}

sealed class RuntimeConfigBaker : Baker<RuntimeEntityConfigBase>
{
    protected override void Bake(RuntimeEntityConfigBase authored) => authored.Bake(Entities);
}
