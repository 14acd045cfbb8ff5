using System.Collections;

namespace Streethaul.Tiles;

/// <summary>
/// Runs on the main thread, once a frame, what worker tasks hand back, in the order in which it was queued. What an action
/// queues runs in the same frame. Never wait for a worker inside an action. Its object outlasts its scene: workers do too.
/// </summary>
public sealed class MainThreadDispatcher : SceneComponent
{
    readonly Queue<Action> queue = new();

    public static bool Exists => Host.Current?.Service<MainThreadDispatcher>().Exists() == true;

    public static MainThreadDispatcher Instance => Exists
        ? Host.Current!.Service<MainThreadDispatcher>()!
        : throw new InvalidOperationException(
            "The object of MainThreadDispatcher was not found. Add the dispatcher's template to the scene.");

    /// <summary>Worker tasks need one; whoever starts them first brings it.</summary>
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

    /// <summary>One failing hand-back must not lose those behind it.</summary>
    static void Run(Action action)
    {
        try
        {
            action();
        }
        catch (Exception e)
        {
            Log.Error($"A worker's hand-back failed: {e}");
        }
    }
}
