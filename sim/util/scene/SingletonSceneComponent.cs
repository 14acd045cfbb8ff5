namespace Streethaul.Sim;

/// <summary>Whether a component counts as the host's only one of its kind.</summary>
public interface ISingletonSceneComponent
{
    bool IsSingletonObject { get; }
}

/// <summary>The base of services of which each host has one. The first that wakes is used, any others are ignored.</summary>
public abstract class SingletonSceneComponent<T> : SceneComponent, ISingletonSceneComponent where T : SingletonSceneComponent<T>, new()
{
    /// <summary>
    /// The service in use. If there is none, it is created, except while the scene of the last one is still loaded or the game quits.
    /// </summary>
    public static T? Instance => VantrelSingleton<T>.Current?.GetSingleton(autoCreate: true);

    /// <summary>The service in use, or null. It is never created here.</summary>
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

/// <summary>Holds a host's only service of this type.</summary>
sealed class VantrelSingleton<T> where T : SingletonSceneComponent<T>, new()
{
    const string AutocreateRootName = "AutoSingletons";

    T? instance;
    int instanceCount;

    /// <summary>No new service is created while this scene is loaded, because objects that are destroyed with it may ask for one.</summary>
    Scene? sceneOfLast;

    internal static VantrelSingleton<T>? Current => Host.Current is { } host ? Of(host) : null;

    internal static VantrelSingleton<T> Of(Host host) => host.ServiceOrNew<VantrelSingleton<T>>();

    internal void InternalAwake(T woken)
    {
        if (++instanceCount == 1)
            instance = woken;
        else
            Log.Warning($"More than one awake of SingletonSceneComponent {typeof(T).Name}");
    }

    internal void InternalDestroy(Scene scene)
    {
        if (instanceCount < 1)
        {
            // It has failed before it could be counted.
            Log.Warning($"More than one destroy of SingletonSceneComponent {typeof(T).Name}");
            return;
        }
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

    /// <summary>Uses the newest scene, which is the simulation's: while that wakes, the active scene is still the menu's.</summary>
    static T? Create(Host host)
    {
        if (host.Scenes.LastOrDefault() is not { } scene)
            return null;
        Log.Info($"Create singleton : {typeof(T).Name}");
        var root = scene.Roots.Find(static o => o.Name == AutocreateRootName) ?? scene.Create(AutocreateRootName);
        return scene.Create(typeof(T).Name, root).Add<T>();
    }
}
