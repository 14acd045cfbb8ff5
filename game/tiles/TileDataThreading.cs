namespace Streethaul.Tiles;

public static class TileDataThreading
{
    /// <summary>
    /// Runs the work on a worker task, and then <paramref name="onComplete"/> on the main thread. The work must catch its own exceptions:
    /// after an uncaught one, <paramref name="onComplete"/> never runs.
    /// </summary>
    /// <exception cref="InvalidOperationException">
    /// There is no dispatcher, so the caller would wait for <paramref name="onComplete"/> for good.
    /// </exception>
    public static void RunTaskAsync(Action work, string identifier, Action<string> onComplete, string taskTitle, string groupLabel)
    {
        var dispatcher = MainThreadDispatcher.Instance;
        Workers.Run(() =>
        {
            work();
            dispatcher.Enqueue(() => onComplete(identifier));
        });
    }
}
