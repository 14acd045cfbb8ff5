namespace Streethaul.Util;

/// <summary>
/// Base of the managers that exist once in a running game. Code on any thread reaches the manager through
/// <see cref="Instance"/>; the first use makes it when no scene holds one.
/// </summary>
public abstract class Singleton<T> : SceneComponent where T : Singleton<T>, new()
{
    /// <summary>The manager's object outlasts its scene, so it lives as long as the game, and its registration is never cleared.</summary>
    public bool dontDestroy;
    public bool useSceneLoadEvents;

    /// <summary>Never makes one, so that a game that quits can ask safely.</summary>
    public static bool Exists => Registered is not null;

    public static T Instance => Registered ?? Make();

    static T? Registered => Host.Current?.Service<T>() is { IsDestroyed: false } found ? found : null;

    static T Make()
    {
        if (Host.Current is not { IsClosed: false } host)
            throw new InvalidOperationException($"{typeof(T).Name} is asked for, but no game is running.");
        var made = SceneFor(host).Create(typeof(T).FullName!).Add<T>();
        host.SetService(made);
        return made;
    }

    /// <summary>While a scene takes the place of all others, none is active.</summary>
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
