using System.Collections;

namespace Streethaul.Tiles;

/// <summary>
/// Worker tasks enqueue actions here, and the main thread runs them in order, once a frame. An action that is enqueued by another action
/// runs in the same frame. An action must never wait for a worker, because the frame would wait too. The dispatcher is kept when its scene
/// is closed, because workers may still be running then.
/// </summary>
public sealed class MainThreadDispatcher : SceneComponent
{
    readonly Queue<Action> queue = new();

    public static bool Exists => Host.Current?.Service<MainThreadDispatcher>().Exists() == true;

    public static MainThreadDispatcher Instance => Exists
        ? Host.Current!.Service<MainThreadDispatcher>()!
        : throw new InvalidOperationException(
            "The object of MainThreadDispatcher was not found. Add the dispatcher's template to the scene.");

    /// <summary>Creates the dispatcher if there is none yet. Every component that starts worker tasks calls this first.</summary>
    internal static void Ensure(SceneObject client)
    {
        if (!client.IsDestroyed && !Exists)
            client.Scene.Create(nameof(MainThreadDispatcher)).Add<MainThreadDispatcher>();
    }

    protected override void Wake()
    {
        if (Exists)
        {
            Object.Destroy();
            return;
        }
        Host.SetService(this);
        Object.Outlast();
    }

    protected override void Removed()
    {
        if (Host.Service<MainThreadDispatcher>() == this)
            Host.SetService<MainThreadDispatcher>(null);
    }

    public void Enqueue(IEnumerator routine) => Enqueue(() => StartRoutine(routine));

    public void Enqueue(Action action)
    {
        lock (queue)
            queue.Enqueue(action);
    }

    protected override void EachFrame()
    {
        while (Next() is { } action)
            Run(action);
    }

    Action? Next()
    {
        lock (queue)
            return queue.TryDequeue(out var action) ? action : null;
    }

    /// <summary>Logs an exception instead of throwing it, so that the actions behind this one still run.</summary>
    static void Run(Action action)
    {
        try
        {
            action();
        }
        catch (Exception e)
        {
            Log.Error($"An action that a worker task enqueued failed: {e}");
        }
    }
}
