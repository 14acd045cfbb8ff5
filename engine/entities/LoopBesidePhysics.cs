using System.Runtime.ExceptionServices;

namespace Streethaul.Entities;

/// <summary>
/// A loop over entities that a worker thread runs while the main thread goes on with other systems and the physics. It is usually done
/// before anything needs its results, so the main thread hardly ever waits for it.
/// </summary>
sealed class LoopBesidePhysics : IThreadPoolWorkItem
{
    ChunkLoop? loop;
    int mainThread;
    bool isOpen;

    /// <summary>The number of chunks that no thread has begun.</summary>
    int left;

    /// <summary>The number of chunks that aren't done.</summary>
    int unfinished;
    Exception? failure;

    public void Start(ChunkLoop started)
    {
        Finish();
        loop = started;
        loop.Entities.Loops++;
        mainThread = Environment.CurrentManagedThreadId;
        isOpen = true;
        unfinished = started.Count;
        Volatile.Write(ref left, started.Count);
        ThreadPool.UnsafeQueueUserWorkItem(this, preferLocal: false);
    }

    /// <summary>
    /// Runs the job on the chunks that the worker hasn't begun, and waits for the chunk on which it is working. Does nothing when the loop
    /// itself calls this method.
    /// </summary>
    public void Finish()
    {
        if (!isOpen || mainThread != Environment.CurrentManagedThreadId)
            return;
        isOpen = false;
        Execute();
        for (var wait = new SpinWait(); Volatile.Read(ref unfinished) > 0;)
            wait.SpinOnce(sleep1Threshold: -1);
        loop!.Entities.Loops--;
        loop.Return();
        if (Interlocked.Exchange(ref failure, null) is { } error)
            ExceptionDispatchInfo.Throw(error);
    }

    public void Execute()
    {
        // A worker that starts too late finds no chunks left, or helps with the loop of the next frame.
        for (var step = JobScheduler.Take(ref left); step >= 0; step = JobScheduler.Take(ref left))
        {
            try
            {
                loop!.Execute(step);
            }
            catch (Exception error)
            {
                failure = error;
            }
            Interlocked.Decrement(ref unfinished);
        }
    }
}
