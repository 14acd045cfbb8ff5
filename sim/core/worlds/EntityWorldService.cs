namespace Streethaul.Sim;

public interface IEntityWorldService
{
    /// <summary>The world is about to go.</summary>
    event Action? OnEntitySceneUnload;

    void DisposeWorld();
}

/// <summary>Ends the world of entities with the scene that this component is in. The next one is made when somebody needs it.</summary>
public sealed class EntityWorldService : SingletonSceneComponent<EntityWorldService>, IEntityWorldService
{
    bool unloaded;

    /// <summary>Without it, somebody calls <see cref="DisposeWorld"/>.</summary>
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
        // Not taken back when the component is removed: its scene says that it is unloaded after its objects are gone.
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
