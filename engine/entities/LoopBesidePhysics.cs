using System.Runtime.ExceptionServices;

namespace Streethaul.Entities;

/// <summary>
/// A loop over entities that a worker thread runs while the main thread moves scene objects in the next fixed step. A system asks for it
/// earlier in the frame. It starts only when all systems before the fixed steps have run, so it reads the same values on every machine.
/// </summary>
sealed class LoopBesidePhysics(LoopLoad load) : IThreadPoolWorkItem
{
    ChunkLoop? loop;
    int mainThread;

    /// <summary>Whether the worker waits until the loop starts.</summary>
    volatile bool isWaiting;
    bool hasStarted;

    /// <summary>How many steps no thread has begun, and how many aren't done.</summary>
    int left, unfinished;
    Exception? failure;

    public void Plan(ChunkLoop planned)
    {
        Finish();
        loop = planned;
        mainThread = Environment.CurrentManagedThreadId;
        if (Environment.ProcessorCount == 1 || load.IsShared)
            return;
        isWaiting = true;
        ThreadPool.UnsafeQueueUserWorkItem(this, preferLocal: false);
    }

    /// <summary>Lets the worker begin. Returns false if there is none, so that <see cref="Finish"/> has to run the whole loop.</summary>
    public bool Start()
    {
        if (!isWaiting)
            return false;
        hasStarted = true;
        unfinished = loop!.Count;
        Volatile.Write(ref left, loop.Count);
        isWaiting = false;
        return true;
    }

    /// <summary>Runs the steps that the worker hasn't begun, and waits for the one in which it is.</summary>
    public void Finish()
    {
        // A job that wrongly changes entities also gets here. It must not wait for itself.
        if (loop is not { } ending || mainThread != Environment.CurrentManagedThreadId)
            return;
        isWaiting = false;
        if (hasStarted)
        {
            RunSteps();
            for (var wait = new SpinWait(); Volatile.Read(ref unfinished) > 0;)
                wait.SpinOnce(sleep1Threshold: -1);
        }
        loop = null;
        try
        {
            if (!hasStarted)
                load.Run(ending, ending.Count);
        }
        finally
        {
            hasStarted = false;
            ending.Return();
        }
        if (Interlocked.Exchange(ref failure, null) is { } error)
            ExceptionDispatchInfo.Throw(error);
    }

    /// <summary>
    /// Waking a thread takes a fifth of a millisecond. So the worker is woken when the loop is planned, and waits here until it starts.
    /// </summary>
    public void Execute()
    {
        for (var wait = new SpinWait(); isWaiting;)
            wait.SpinOnce(sleep1Threshold: -1);
        RunSteps();
    }

    void RunSteps()
    {
        // The thread whose decrement gives n >= 0 has taken step n. A worker that comes too late finds nothing, or helps in the next frame.
        while (Volatile.Read(ref left) > 0 && Interlocked.Decrement(ref left) is var step and >= 0)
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
