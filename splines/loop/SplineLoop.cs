using System.Numerics;

namespace Streethaul.Splines;

/// <summary>
/// Finds changed objects, and starts a job that bends them on other threads. The job is completed in the same frame or in a later one. Only
/// one job runs at a time.
/// </summary>
sealed class SplineLoop(Spline spline)
{
    readonly SplineObjectWorker main = new(spline), direct = new(spline);
    int delay, interval, runs, seenRebuilds;
    bool linksAreDue;

    public readonly ParentChanges ParentChanges = new(spline);
    /// <summary>Jobs of other classes that read the spline's cache.</summary>
    public readonly List<JobRun> OtherReaders = [];

    public JobState State { get; private set; }
    public int VertexCount => main.GetVerticesCount();

    /// <summary>The group of objects that is processed in this frame; see <see cref="Spline.FrameSpreading"/>.</summary>
    public int Slice => runs % spline.FrameSpreading;

    /// <summary>True if a job may continue while the main thread goes on with the next frame.</summary>
    bool SpansFrames => spline.jobInterval > 0 || spline is { jobStartType: JobType.LATE_UPDATE, jobEndType: JobType.UPDATE };

    // ---- starting and completing jobs ----

    public void Begin()
    {
        var (usualInterval, usualSpreading) = (spline.jobInterval, spline.FrameSpreading);
        spline.jobInterval = 0;
        spline.FrameSpreading = 1;
        delay = spline.initialJobDelay;
        Collect(withLinks: true);
        CompleteWhenDue(countDown: false);
        spline.jobInterval = usualInterval;
        spline.FrameSpreading = usualSpreading;
    }

    public void Run(JobType now)
    {
        if (spline.jobStartType == now)
            Collect(withLinks: true);
        if (spline.jobEndType == now)
            CompleteWhenDue(countDown: true);
    }

    void CompleteWhenDue(bool countDown)
    {
        if (State != JobState.RUNTIME)
            return;
        if (interval > 0)
        {
            if (countDown)
                interval--;
            return;
        }
        main.Complete();
        State = JobState.IDLE;
        spline.InvokeAfterJobs();
    }

    // ---- finding changed objects ----

    void Collect(bool withLinks)
    {
        CompleteWhenDue(countDown: false);
        if (State != JobState.IDLE)
            return;
        if (delay > 0)
        {
            delay--;
            return;
        }

        var hasNewCurve = HasNewCurve();
        if (spline.IsCacheDirty)
            spline.RebuildCache();
        seenRebuilds = spline.RebuildCount;
        spline.populations.Update(hasNewCurve, SpansFrames);
        var bendAll = spline.jobUpdateMode == JobUpdateMode.ALWAYS_UPDATE;
        CollectObjects(bendAll);
        if (withLinks && (hasNewCurve || linksAreDue || bendAll))
            MoveLinkedSegments();
        if (main.HasWork)
            StartBatch();
        runs++;
    }

    /// <summary>Returns true if the curve has changed since objects were last collected, even if the cache was rebuilt already.</summary>
    bool HasNewCurve()
    {
        // Both must be called, because each of them stores the new state. So this uses | and not ||.
        if (spline.Monitor.TransformChange() | spline.Monitor.NoiseChange())
            spline.MarkCacheDirty();
        return spline.IsCacheDirty || spline.RebuildCount != seenRebuilds;
    }

    void StartBatch()
    {
        spline.InvokeBeforeJobs();
        State = JobState.RUNTIME;
        interval = spline.jobInterval;
        main.Start(isWaitedFor: !SpansFrames);
    }

    void CollectObjects(bool bendAll)
    {
        var slice = Slice;
        var all = spline.objects.All;
        for (var i = 0; i < all.Count; i++)
        {
            var so = all[i];
            if (!so.Exists() || so.assignedWorkerId != 0 || so.spreadFrame % spline.FrameSpreading != slice)
                continue;
            so.EnsureMeshesInitialized();
            if (NoticeChange(so, bendAll, out var isDone) && !isDone)
                main.Add(so);
        }
    }

    /// <summary>
    /// Returns true if the object or the spline's curve has changed since the last call, or if all objects must be bent.
    /// </summary>
    /// <param name="isDone">True if the object was bent immediately, so that the job needn't do it.</param>
    bool NoticeChange(SplineObject so, bool bendAll, out bool isDone)
    {
        var hasNewVersion = so.IsVersionDirty();
        var hasNewCurve = so.bentAfterRebuild != spline.RebuildCount;
        so.bentAfterRebuild = spline.RebuildCount;
        var monitor = so.Monitor!;
        // The monitor must always be called, because it stores the new state. Otherwise it would report the same change again in the next
        // frame.
        var hasChanged = monitor.PosRotSplineSpaceChange() | hasNewVersion | hasNewCurve | bendAll;
        if (so.Type == SplineObjectType.DEFORMATION)
            hasChanged |= monitor.TransformScaleChange();
        if (so.SoParent is not null)
            hasChanged |= monitor.CombinedParentPosRotScaleChange();
        isDone = hasNewVersion && ApplySettings(so, monitor);
        return hasChanged;
    }

    bool ApplySettings(SplineObject so, MonitorSplineObject monitor)
    {
        var hasOtherType = monitor.SplineObjectTypeChange(out _);
        if (hasOtherType && so.Type == SplineObjectType.DEFORMATION)
        {
            so.SyncMeshContainers();
            so.SyncInstanceMeshesFromCache();
        }
        else if (hasOtherType)
            so.SetInstanceMeshesToOriginMesh();
        if (monitor.MirrorChange() | monitor.NormalChange() | hasOtherType)
            so.PrepareForBending();
        if (!hasOtherType || !SpansFrames)
            return false;
        DeformNow(so, updateExternalComponents: true);
        return true;
    }

    /// <summary>Moves the linked segments of other splines to the segments of this one.</summary>
    void MoveLinkedSegments()
    {
        linksAreDue = false;
        foreach (var segment in spline.segments)
        {
            for (var i = 0; i < segment.LinkCount(); i++)
            {
                var link = segment.links![i];
                if (!link.splineParent.Exists() || link.splineParent == spline)
                    continue;
                var away = link.GetPosition(ControlHandle.ANCHOR, Space.World) - segment.GetPosition(ControlHandle.ANCHOR, Space.World);
                if (GeneralUtility.IsZero(away, GeneralUtility.Tolerance))
                    continue;
                link.splineParent.jobs.FollowLink(link, away);
            }
        }
    }

    void FollowLink(Segment link, Vector3 away)
    {
        // This update doesn't move the spline's other links. If it had changed already, they follow at its own update.
        linksAreDue |= HasNewCurve();
        link.TranslateAnchor(away, Space.World);
        spline.MarkCacheDirty();
        Collect(withLinks: false);
        CompleteWhenDue(countDown: true);
    }

    // ---- bending immediately ----

    public void BendAllNow()
    {
        CompleteOngoing();
        spline.MarkCacheDirty();
        spline.populations.MustFinish = true;
        Collect(withLinks: true);
        spline.populations.MustFinish = false;
        CompleteOngoing();
    }

    public void DeformNow(List<SplineObject> objects)
    {
        foreach (var so in objects)
            direct.Add(so);
        direct.Complete();
    }

    public void DeformNow(SplineObject so, bool updateExternalComponents)
    {
        direct.Add(so);
        direct.Complete(updateExternalComponents);
    }

    /// <summary>Waits for all jobs, because none may read the cache while it is rebuilt.</summary>
    public void CompleteOngoing()
    {
        WaitForOtherReaders();
        if (main.IsWorking)
            main.Complete();
        if (direct.IsWorking)
            direct.Complete();
        State = JobState.IDLE;
        delay = 0;
        interval = 0;
    }

    void WaitForOtherReaders()
    {
        foreach (var reader in OtherReaders)
            reader.Complete();
    }

    public void DiscardJobs()
    {
        WaitForOtherReaders();
        main.CompleteWithoutAssignData();
        direct.CompleteWithoutAssignData();
    }

    public void FinishParentChanges()
    {
        ParentChanges.BendAdded(direct);
        ParentChanges.RestoreRemoved();
    }
}
