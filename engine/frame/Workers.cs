namespace Streethaul.Engine;

/// <summary>
/// Takes work that would hold up a frame. Other threads do it beside the frames, and who started it looks in each frame whether it is done.
/// A <see cref="Host.IsRepeatable">repeatable</see> host does it at once instead.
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
