namespace Streethaul.Splines;

public enum WorkerState
{
    EMPTY,
    WORKING,
    NOT_EMPTY,

    /// <summary>Takes no more objects until it has done its work.</summary>
    FULL,
}

/// <summary>
/// Collects objects, lets other threads work out where they go, and writes that down on the main thread. What it has
/// started doesn't notice later changes to the objects.
/// </summary>
abstract class BaseWorker(Spline spline)
{
    JobRun? job;

    protected Spline Spline => spline;
    public WorkerState State { get; protected set; }
    public abstract int GetWorkCount { get; }

    /// <summary>False when there is nothing to do or the spline has no shape.</summary>
    /// <param name="isWaitedFor">It will be completed at once.</param>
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

    /// <summary>Waits for the work, begun or not, and shows its results.</summary>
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
        Forget();
        State = WorkerState.EMPTY;
    }

    /// <summary>Copies what the job needs and starts it; none when only transforms are to be set.</summary>
    protected abstract JobRun? Schedule(bool isWaitedFor);

    protected abstract void Write();

    /// <summary>Lets go of all objects.</summary>
    protected abstract void Forget();

    /// <summary>Frees an object for the next collection and shows it if it waited for this.</summary>
    protected static void LetGo(SplineObject so)
    {
        so.assignedWorkerId = 0;
        if (!so.meshRendered)
            so.RenderMeshInternal(true);
    }
}
