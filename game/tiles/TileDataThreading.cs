namespace Streethaul.Tiles;

public static class TileDataThreading
{
    /// <summary>
    /// Runs the work on a worker task at once and then the completion on the main thread. The work handles its own errors:
    /// one that escapes loses the completion.
    /// </summary>
    public static void RunTaskAsync(Action work, string identifier, Action<string> onComplete, string taskTitle, string groupLabel) =>
        Workers.Run(() =>
        {
            work();
            MainThreadDispatcher.Instance.Enqueue(() => onComplete(identifier));
        });
}
