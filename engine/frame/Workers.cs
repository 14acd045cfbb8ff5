namespace Streethaul.Engine;

/// <summary>
/// Runs work on other threads that would take too long within a frame. The caller checks in each frame whether the returned task is done.
/// In a <see cref="Host.IsRepeatable">repeatable</see> host the work is done at once.
/// </summary>
public static class Workers
{
    public static Task Run(Action work) => IsRepeatable ? RunHere(new Task(work)) : Task.Run(work);

    public static Task<T> Run<T>(Func<T> work) => IsRepeatable ? RunHere(new Task<T>(work)) : Task.Run(work);

    static bool IsRepeatable => Host.Current is { IsRepeatable: true };

    static TTask RunHere<TTask>(TTask work) where TTask : Task
    {
        work.RunSynchronously(TaskScheduler.Default);
        return work;
    }
}
