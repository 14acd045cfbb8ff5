using System.Collections;

namespace Streethaul.Sim;

public interface IEntityWorldService
{
    /// <summary>Raised just before the world is disposed of.</summary>
    event Action? OnEntitySceneUnload;

    /// <param name="autoRecreateWorld">Whether a new world is created at once. Otherwise this happens at its first use.</param>
    void DisposeWorld(bool autoRecreateWorld = false);

    void CreateWorld();

    /// <summary>Disposes of the world, and ends one frame later.</summary>
    IEnumerator DisposeWorldRoutine(bool autoRecreateWorld = false)
    {
        DisposeWorld(autoRecreateWorld);
        yield return null;
    }
}

/// <summary>
/// Disposes of the entity world when this component's scene is unloaded. A new world is created at its first use. If several scenes have
/// such a service, the world belongs to the newest: a menu may be unloaded beside the city that it has started.
/// </summary>
public sealed class EntityWorldService : SingletonSceneComponent<EntityWorldService>, IEntityWorldService
{
    /// <summary>The services of all loaded scenes, the newest last.</summary>
    sealed class LoadedServices : List<EntityWorldService>;

    bool unloaded;

    /// <summary>If false, other code must call <see cref="DisposeWorld"/>.</summary>
    public bool autoDestroyEntityScene = true;

    public override int Order => -10000;

    public event Action? OnEntitySceneUnload;

    public void DisposeWorld(bool autoRecreateWorld = false)
    {
        OnEntitySceneUnload?.Invoke();
        Host.EntityWorld?.Dispose();
        Host.EntityWorld = null;
        unloaded = true;
        if (autoRecreateWorld)
            CreateWorld();
    }

    public void CreateWorld() => DefaultWorldHolder.Of(Host);

    protected override void Wake()
    {
        base.Wake();
        Host.ServiceOrNew<LoadedServices>().Add(this);
        // The subscription outlives this component, because the scene reports its unloading after its objects are destroyed.
        Host.SceneUnloaded += CheckUnload;
    }

    void CheckUnload(Scene scene)
    {
        if (scene != Object.Scene)
            return;
        Host.SceneUnloaded -= CheckUnload;
        var services = Host.ServiceOrNew<LoadedServices>();
        var ownsWorld = services[^1] == this;
        services.Remove(this);
        if (ownsWorld && autoDestroyEntityScene && !unloaded)
            DisposeWorld();
    }
}
