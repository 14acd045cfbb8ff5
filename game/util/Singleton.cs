namespace Streethaul.Util;

/// <summary>
/// Base of managers that exist once in a running game. Any thread can reach the manager through <see cref="Instance"/>, which creates it
/// on first use if no scene contains one.
/// </summary>
public abstract class Singleton<T> : SceneComponent where T : Singleton<T>, new()
{
    /// <summary>If true, the manager isn't removed with its scene. It then exists until the game ends, and stays registered.</summary>
    public bool dontDestroy;
    public bool useSceneLoadEvents;

    /// <summary>Whether there is a manager. This doesn't create one, so it can be asked while the game is quitting.</summary>
    public static bool Exists => Registered is not null;

    public static T Instance => Registered ?? Make();

    static T? Registered => Host.Current?.Service<T>() is { IsDestroyed: false } found ? found : null;

    static T Make()
    {
        if (Host.Current is not { IsClosed: false } host)
            throw new InvalidOperationException($"{typeof(T).Name} was requested, but no game is running.");
        var made = SceneFor(host).Create(typeof(T).FullName!).Add<T>();
        host.SetService(made);
        return made;
    }

    /// <summary>While a scene is replacing all others, there is no active scene.</summary>
    static Scene SceneFor(Host host) =>
        host.ActiveScene ?? host.Scenes.LastOrDefault() ?? host.Load("Managers", static _ => { }, additive: true);

    protected override void Wake()
    {
        if (Registered is null)
        {
            Host.SetService((T)this);
            if (dontDestroy)
                Object.Outlast();
        }
        else if (Registered != this)
        {
            Object.Destroy();
            return;
        }
        if (useSceneLoadEvents)
            Host.SceneLoaded += SceneLoaded;
    }

    protected override void Removed()
    {
        if (!dontDestroy)
            Host.SetService<T>(null);
        Host.SceneLoaded -= SceneLoaded;
    }

    protected virtual void SceneLoaded(Scene scene) { }
}
