namespace Streethaul.Splines;

/// <summary>
/// One method over many items, shared out between the thread pool and the thread that waits for it. That thread takes part,
/// so the work gets done however busy the pool is.
/// </summary>
public sealed class JobRun : IThreadPoolWorkItem
{
    /// <summary>When it is waited for at once, less work than this is done sooner without waking another thread.</summary>
    const int fewest = 4000, share = 256;

    readonly Action<int, int> run;
    readonly int count, batch;
    int next, done;
    Exception? error;

    JobRun(Action<int, int> run, int count, int batch)
    {
        this.run = run;
        this.count = count;
        this.batch = batch;
    }

    /// <param name="run">Gets the first item and the one after the last.</param>
    /// <param name="isWaitedFor">The caller completes it at once; otherwise it has until the next frame.</param>
    public static JobRun Start(Action<int, int> run, int count, bool isWaitedFor)
    {
        var isSmall = count < fewest;
        var job = new JobRun(run, count, isSmall && isWaitedFor ? count : share);
        var helpers = isSmall ? isWaitedFor ? 0 : 1 : Math.Min(Environment.ProcessorCount - 1, count / share);
        for (var i = 0; i < helpers; i++)
            ThreadPool.UnsafeQueueUserWorkItem(job, preferLocal: false);
        return job;
    }

    public void Execute()
    {
        // A helper that comes late finds nothing left and goes.
        while (Volatile.Read(ref next) < count)
        {
            var from = Interlocked.Add(ref next, batch) - batch;
            if (from >= count)
                return;
            var to = Math.Min(from + batch, count);
            try
            {
                run(from, to);
            }
            catch (Exception e)
            {
                error ??= e;
            }
            Interlocked.Add(ref done, to - from);
        }
    }

    public void Complete()
    {
        Execute();
        var wait = new SpinWait();
        while (Volatile.Read(ref done) < count)
            wait.SpinOnce(sleep1Threshold: -1);
        if (error is not null)
            throw new InvalidOperationException("A job failed.", error);
    }
}
