namespace Streethaul.Sim;

/// <summary>Tells whether a component takes part in being the only one of its kind.</summary>
public interface ISingletonSceneComponent
{
    bool IsSingletonObject { get; }
}

/// <summary>Base of the simulation's services of which a host has one. The first that wakes serves; further ones only count.</summary>
public abstract class SingletonSceneComponent<T> : SceneComponent, ISingletonSceneComponent where T : SingletonSceneComponent<T>, new()
{
    /// <summary>The one that serves. It is made when there is none, but not while the scene of the last one is taken down.</summary>
    public static T? Instance => VantrelSingleton<T>.Current?.GetSingleton(autoCreate: true);

    /// <summary>Never makes one.</summary>
    public static T? InstanceIfExist => VantrelSingleton<T>.Current?.GetSingleton(autoCreate: false);

    public virtual bool IsSingletonObject => true;

    protected override void Wake()
    {
        if (IsSingletonObject)
            VantrelSingleton<T>.Of(Host).InternalAwake((T)this);
    }

    protected override void Removed()
    {
        if (IsSingletonObject)
            VantrelSingleton<T>.Of(Host).InternalDestroy(Object.Scene);
    }
}

/// <summary>Keeps the one service of its kind for a host.</summary>
sealed class VantrelSingleton<T> where T : SingletonSceneComponent<T>, new()
{
    const string AutocreateRootName = "AutoSingletons";

    T? instance;
    int instanceCount;

    /// <summary>While it is still loaded, nobody makes a new service: whoever is taken down with it asks for services too.</summary>
    Scene? sceneOfLast;

    internal static VantrelSingleton<T>? Current => Host.Current is { } host ? Of(host) : null;

    internal static VantrelSingleton<T> Of(Host host) => host.ServiceOrNew<VantrelSingleton<T>>();

    internal void InternalAwake(T woken)
    {
        if (++instanceCount == 1)
            instance = woken;
    }

    internal void InternalDestroy(Scene scene)
    {
        if (--instanceCount > 0)
            return;
        instance = null;
        sceneOfLast = scene;
    }

    internal T? GetSingleton(bool autoCreate)
    {
        if (instance.Exists())
            return instance;
        return instance = autoCreate && Host.Current is { HasQuit: false } host && !host.Scenes.Contains(sceneOfLast!)
            ? Create(host)
            : null;
    }

    /// <summary>The newest scene is the simulation's own: while it wakes, the active one is still that of the menus.</summary>
    static T? Create(Host host)
    {
        if (host.Scenes.LastOrDefault() is not { } scene)
            return null;
        var root = scene.Roots.Find(static o => o.Name == AutocreateRootName) ?? scene.Create(AutocreateRootName);
        return scene.Create(typeof(T).Name, root).Add<T>();
    }
}
