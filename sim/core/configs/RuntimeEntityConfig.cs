namespace Streethaul.Sim;

/// <summary>Base of the scene components that hold a part of the city's settings.</summary>
public abstract class SyncConfigBase : SceneComponent;

/// <summary>
/// Settings that become a config entity, of which the world has one for each kind: baked with the scene, or made and
/// replaced while it runs. <see cref="RuntimeConfigBaker"/> bakes them all, so none needs a baker of its own.
/// </summary>
public abstract class RuntimeEntityConfigBase : SyncConfigBase
{
    public bool IsInitialized { get; private set; }

    /// <summary>Carries the settings that hold now.</summary>
    protected Entity ConfigEntity { get; private set; }

    protected EntityManager Entities => DefaultWorldHolder.Of(Host).Entities;

    /// <summary>Whether the settings may change while the city runs.</summary>
    protected virtual bool Updatable => true;

    /// <summary>Nobody minds when the scene has no such config.</summary>
    protected virtual bool IgnoreExist => false;

    /// <summary>Makes a new config entity of the present values, in the place of the old one.</summary>
    public void Create()
    {
        Convert(CreateEntity(Entities), Entities);
        IsInitialized = true;
    }

    /// <summary>As <see cref="Create"/>, and tells those who keep something of the config.</summary>
    public void UpdateConfig()
    {
        Create();
        OnConfigUpdatedInternal();
    }

    /// <summary>Gives the baked scene its config.</summary>
    protected internal virtual void Bake(EntityManager entities) => ConvertInternal(CreateEntity(entities), entities);

    /// <summary>Puts the settings on an entity.</summary>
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

    /// <summary>Takes an entity that is there as the one that carries the settings.</summary>
    protected void SetEntity(Entity entity) => ConfigEntity = entity;
}

/// <summary>Makes its config entity by itself.</summary>
public abstract class RuntimeEntityConfig : RuntimeEntityConfigBase
{
    protected override void FirstFrame() => Create();
}

/// <summary>Takes the record that a loader has chosen.</summary>
public interface IConfigInject
{
    void InjectConfig(object config);
}

sealed class RuntimeConfigBaker : Baker<RuntimeEntityConfigBase>
{
    protected override void Bake(RuntimeEntityConfigBase authored) => authored.Bake(Entities);
}
