namespace Streethaul.Splines;

/// <summary>
/// One method over many items, shared out between the thread pool and the thread that waits for it. That thread takes part,
/// so the work gets done however busy the pool is.
/// </summary>
sealed class JobRun : IThreadPoolWorkItem
{
    /// <summary>Fewer items cost less than waking another thread.</summary>
    const int fewest = 2000, share = 256;

    readonly Action<int, int> run;
    readonly int count, batch;
    int next, done;
    Exception? error;

    JobRun(Action<int, int> run, int count)
    {
        (this.run, this.count) = (run, count);
        batch = count < fewest ? count : share;
    }

    /// <param name="run">Gets the first item and the one after the last.</param>
    public static JobRun Start(Action<int, int> run, int count)
    {
        var job = new JobRun(run, count);
        var helpers = count < fewest ? 0 : Math.Min(Environment.ProcessorCount - 1, count / share);
        for (var i = 0; i < helpers; i++) ThreadPool.UnsafeQueueUserWorkItem(job, preferLocal: false);
        return job;
    }

    public void Execute()
    {
        // A helper that comes late finds nothing left and goes.
        while (Volatile.Read(ref next) < count)
        {
            var from = Interlocked.Add(ref next, batch) - batch;
            if (from >= count) return;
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
        while (Volatile.Read(ref done) < count) wait.SpinOnce(sleep1Threshold: -1);
        if (error is not null) throw new InvalidOperationException("A job failed.", error);
    }
}
