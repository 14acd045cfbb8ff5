using System.Collections.Concurrent;
using System.Threading;

namespace Streethaul.Tiles;

/// <summary>Work for a worker task, with callbacks that run on the main thread after it.</summary>
public sealed record TileTask(Action? task, Action? onComplete, Action<Exception>? onFailed, string name);

/// <summary>Runs queued work on worker tasks, at most five at the same time.</summary>
public sealed class TileDataProcessQueue
{
    const int MostAtOnce = 5;

    readonly ConcurrentQueue<TileTask> taskQueue = new();
    readonly SemaphoreSlim throttle = new(MostAtOnce, MostAtOnce);

    public void EnqueueTask(Action? task, Action? onComplete, Action<Exception>? onFailed, string name)
    {
        taskQueue.Enqueue(new TileTask(task, onComplete, onFailed, name));
        _ = Pump();
    }

    async Task Pump()
    {
        while (taskQueue.TryDequeue(out var next))
        {
            await throttle.WaitAsync().ConfigureAwait(false);
            _ = Workers.Run(() => Run(next));
        }
    }

    void Run(TileTask item)
    {
        try
        {
            item.task?.Invoke();
            MainThreadDispatcher.Instance.Enqueue(() => item.onComplete?.Invoke());
        }
        catch (Exception e)
        {
            if (MainThreadDispatcher.Exists)
                MainThreadDispatcher.Instance.Enqueue(() => item.onFailed?.Invoke(e));
        }
        finally
        {
            throttle.Release();
        }
    }
}
