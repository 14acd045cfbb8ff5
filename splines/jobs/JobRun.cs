namespace Streethaul.Splines;

/// <summary>
/// Runs a method for many items on the thread pool. The thread that waits for the result also works on the items, so the job ends even if
/// the pool has no free thread.
/// </summary>
public sealed class JobRun : IThreadPoolWorkItem
{
    /// <summary>For fewer items than this, waking another thread would take longer than the work itself.</summary>
    const int fewest = 4000;

    /// <summary>A thread processes this many items at a time.</summary>
    const int share = 256;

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

    /// <param name="run">Called with the index of the first item and the index after the last one.</param>
    /// <param name="isWaitedFor">
    /// True if the caller calls <see cref="Complete"/> immediately. Otherwise there is time until the next frame.
    /// </param>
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
        // If a thread of the pool starts late, no items are left and it ends at once.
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
