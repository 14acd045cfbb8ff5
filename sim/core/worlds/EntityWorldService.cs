namespace Streethaul.Sim;

public interface IEntityWorldService
{
    /// <summary>Raised just before the world is disposed of.</summary>
    event Action? OnEntitySceneUnload;

    void DisposeWorld();
}

/// <summary>Disposes of the entity world when this component's scene is unloaded. A new world is created at its first use.</summary>
public sealed class EntityWorldService : SingletonSceneComponent<EntityWorldService>, IEntityWorldService
{
    bool unloaded;

    /// <summary>If false, other code must call <see cref="DisposeWorld"/>.</summary>
    public bool autoDestroyEntityScene = true;

    public override int Order => -10000;

    public event Action? OnEntitySceneUnload;

    public void DisposeWorld()
    {
        OnEntitySceneUnload?.Invoke();
        Host.EntityWorld?.Dispose();
        Host.EntityWorld = null;
        unloaded = true;
    }

    protected override void Wake()
    {
        base.Wake();
        // The subscription outlives this component, because the scene reports its unloading after its objects are destroyed.
        if (autoDestroyEntityScene)
            Host.SceneUnloaded += CheckUnload;
    }

    void CheckUnload(Scene scene)
    {
        if (scene != Object.Scene)
            return;
        Host.SceneUnloaded -= CheckUnload;
        if (!unloaded)
            DisposeWorld();
    }
}
