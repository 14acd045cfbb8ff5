namespace Streethaul.Splines;

/// <summary>Distributes the objects of a spline among workers: followers to a single one, and bent objects to several.</summary>
sealed class SplineObjectWorker(Spline spline)
{
    static ulong lastId;

    readonly List<DeformationWorker> deformations = [];
    readonly HashSet<SplineObject> waiting = [];
    readonly List<SplineObject> bent = [];

    /// <summary>This id is stored in an object while the worker processes it. It is never 0.</summary>
    public ulong Id { get; } = Interlocked.Increment(ref lastId);
    public bool IsWorking { get; private set; }

    FollowerWorker Followers => field ??= new FollowerWorker(this, spline);
    public bool Contains(SplineObject so) => so.assignedWorkerId == Id;
    public bool HasWork => Followers.GetWorkCount > 0 || deformations.Exists(static w => w.GetWorkCount > 0);

    public int GetVerticesCount()
    {
        var count = Followers.GetWorkCount;
        foreach (var worker in deformations)
            count += worker.VertexCount;
        return count;
    }

    /// <summary>If a job is running, the object is processed in the next one.</summary>
    public void Add(SplineObject so)
    {
        if (IsWorking)
            waiting.Add(so);
        else
            Queue(so);
    }

    void Queue(SplineObject so)
    {
        if (so.Type != SplineObjectType.DEFORMATION)
        {
            Followers.Add(so);
            return;
        }
        WorkerWithRoom().Add(so);
        bent.Add(so);
    }

    DeformationWorker WorkerWithRoom()
    {
        foreach (var worker in deformations)
            if (worker.State is WorkerState.EMPTY or WorkerState.NOT_EMPTY)
                return worker;
        deformations.Add(new DeformationWorker(this, spline));
        return deformations[^1];
    }

    public void Start(bool isWaitedFor)
    {
        if (spline.isInvalidShape)
        {
            waiting.Clear();
            CompleteWithoutAssignData();
            return;
        }
        foreach (var so in waiting)
            Queue(so);
        waiting.Clear();
        IsWorking = false;
        foreach (var worker in deformations)
            IsWorking |= worker.Start(isWaitedFor);
        IsWorking |= Followers.Start(isWaitedFor);
    }

    /// <param name="updateExternalComponents">If true, also adjusts box and capsule colliders to the bent meshes.</param>
    public void Complete(bool updateExternalComponents = true)
    {
        foreach (var worker in deformations)
            worker.Complete();
        Followers.Complete();
        IsWorking = false;
        foreach (var so in bent)
            if (updateExternalComponents && so.Exists())
                so.UpdateExternalComponents(useOriginMesh: false);
        bent.Clear();
    }

    public void CompleteWithoutAssignData()
    {
        foreach (var worker in deformations)
            worker.CompleteWithoutAssignData();
        Followers.CompleteWithoutAssignData();
        IsWorking = false;
        bent.Clear();
    }
}
