namespace Streethaul.Splines;

public enum WorkerState
{
    EMPTY,
    WORKING,
    NOT_EMPTY,

    /// <summary>The worker accepts no more objects until its job is completed.</summary>
    FULL,
}

/// <summary>
/// Collects objects, computes their new meshes or positions in a job on other threads, and applies the results on the main thread. Changes
/// to an object after the start of the job aren't considered.
/// </summary>
abstract class BaseWorker(Spline spline)
{
    JobRun? job;

    protected Spline Spline => spline;
    public WorkerState State { get; protected set; }
    public abstract int GetWorkCount { get; }

    /// <summary>
    /// Starts the job. Returns false if it already runs, if there are no objects, or if the spline has fewer than two segments.
    /// </summary>
    /// <param name="isWaitedFor">True if the caller completes the job immediately.</param>
    public bool Start(bool isWaitedFor)
    {
        if (State == WorkerState.WORKING)
            return false;
        if (State == WorkerState.EMPTY || spline.cache.Segments.Length < 2)
        {
            Release();
            return false;
        }
        job = Schedule(isWaitedFor);
        State = WorkerState.WORKING;
        return true;
    }

    /// <summary>Starts the job if necessary, waits for it, and applies the results.</summary>
    public void Complete()
    {
        if (State != WorkerState.WORKING && !Start(isWaitedFor: true))
            return;
        job?.Complete();
        Write();
        Release();
    }

    public void CompleteWithoutAssignData()
    {
        job?.Complete();
        Release();
    }

    void Release()
    {
        job = null;
        ReleaseObjects();
        State = WorkerState.EMPTY;
    }

    /// <summary>
    /// Copies the data that the job needs, and starts it. Returns null if no job is needed, because only transforms must be set.
    /// </summary>
    protected abstract JobRun? Schedule(bool isWaitedFor);

    protected abstract void Write();

    /// <summary>Releases and removes all objects.</summary>
    protected abstract void ReleaseObjects();

    /// <summary>Releases an object, so that it can be given to a worker again. If it was hidden until it was bent, shows it.</summary>
    public static void ReleaseObject(SplineObject so)
    {
        so.assignedWorkerId = 0;
        if (!so.meshRendered)
            so.RenderMeshInternal(true);
    }
}
