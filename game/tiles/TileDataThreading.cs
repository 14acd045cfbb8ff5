namespace Streethaul.Tiles;

public static class TileDataThreading
{
    /// <summary>
    /// Runs the work on a worker task, and then <paramref name="onComplete"/> on the main thread. The work must catch its own exceptions:
    /// after an uncaught one, <paramref name="onComplete"/> never runs.
    /// </summary>
    public static void RunTaskAsync(Action work, string identifier, Action<string> onComplete, string taskTitle, string groupLabel) =>
        Workers.Run(() =>
        {
            work();
            MainThreadDispatcher.Instance.Enqueue(() => onComplete(identifier));
        });
}
