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
/// Disposes of the entity world when this component's scene is unloaded, unless another scene needs it. A new world is created at its first
/// use.
/// </summary>
public sealed class EntityWorldService : SingletonSceneComponent<EntityWorldService>, IEntityWorldService
{
    bool unloaded, hasCity;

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
        // The subscription outlives this component, because the scene reports its unloading after its objects are destroyed.
        Host.SceneUnloaded += CheckUnload;
    }

    protected override void FirstFrame() =>
        hasCity = Object.Scene.Roots.Any(static o => o.GetInChildren<ISceneBootstrap>(includeInactive: true).Any());

    void CheckUnload(Scene scene)
    {
        if (scene != Object.Scene)
            return;
        Host.SceneUnloaded -= CheckUnload;
        if (autoDestroyEntityScene && !unloaded && !IsNeededElsewhere())
            DisposeWorld();
    }

    /// <summary>A menu may be unloaded beside the city that it has started. A city ends with its scene, even if a menu stays.</summary>
    bool IsNeededElsewhere() => hasCity
        ? Host.FindAll<ISceneBootstrap>(includeInactive: true).Any()
        : Host.FindAll<EntityWorldService>(includeInactive: true).Any();
}
