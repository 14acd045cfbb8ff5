using System.Numerics;
using System.Runtime.InteropServices;
using static Streethaul.Splines.GeneralUtility;

namespace Streethaul.Splines;

/// <summary>
/// A smooth curve through segments, with objects that are bent along it or follow it. Changes take effect when the spline is next updated,
/// or at once by <see cref="RebuildCache"/> and <see cref="DeformSplineObjectsNow"/>. The extension methods in <c>queries/</c> find points
/// and objects on a spline, and those in <c>shape/</c> change its form.
/// </summary>
public sealed class Spline : SceneComponent
{
    internal readonly List<Segment> segments = [];
    internal readonly SplineCache cache = new();
    internal readonly SplineObjectSet objects = new();
    internal readonly SplineLoop jobs;
    internal readonly SplinePopulations populations;
    internal readonly SplineInstances instances;

    /// <summary>Draws the curve itself while the game runs. It isn't drawn by default.</summary>
    public readonly SplineLine line;
    int cacheVersion, oldCacheVersion, frameSpreading = 1;

    public Spline()
    {
        jobs = new SplineLoop(this);
        line = new SplineLine(this);
        populations = new SplinePopulations(this);
        instances = new SplineInstances(this);
    }

    /// <summary>Splines are updated after ordinary components, so segments that were moved in this frame are already up to date.</summary>
    public override int Order => 200;

    public SplineType splineType = SplineType.NOT_USED;
    public ComponentMode ComponentMode = ComponentMode.NONE;
    public readonly List<NoiseLayer> noises = [];
    public NoiseGroup noiseGroup = NoiseGroup.A;

    /// <summary>The size of objects along the spline, from its start at 0 to its end at 1.</summary>
    public Curve scaleProfileCurve = new(new CurveKey(0, 1), new CurveKey(1, 1));

    public MonitorSpline Monitor { get; private set; } = null!;

    // ---- segments ----

    /// <summary>True if the spline is closed. Then its last segment is a copy of the first.</summary>
    public bool Loop { get; internal set; }
    public int SegmentCount => segments.Count;
    public Segment GetSegmentAtIndex(int index) => segments[index];
    public bool ContainsSegment(Segment segment) => segments.Contains(segment);

    /// <summary>Adds a segment at the end. If it comes from another spline, its position in the world doesn't change.</summary>
    public void AddSegment(Segment segment) => InsertSegment(segments.Count, segment);

    public void InsertSegment(int index, Segment segment)
    {
        segment.SwitchSplineParent(this, index);
        segments.Insert(index, segment);
        MarkCacheDirty();
    }

    public void RemoveSegment(Segment segment)
    {
        if (segments.Remove(segment))
            MarkCacheDirty();
    }

    public void RemoveSegmentAt(int index)
    {
        segments.RemoveAt(index);
        MarkCacheDirty();
    }

    // ---- data that is computed from the segments ----

    public event Action? beforeRebuildCache, afterRebuildCache;

    /// <summary>The length of the curve in metres.</summary>
    public float Length => cache.Length;

    /// <summary>
    /// True if the spline has fewer than two segments, or if the handle of an end lies exactly on its anchor. Then no object can be bent
    /// along it.
    /// </summary>
    public bool isInvalidShape { get; private set; }

    /// <summary>The box around all anchors and handles in world space, enlarged by 2 m.</summary>
    public Bounds controlPointsBounds { get; private set; }

    public ReadOnlySpan<NativeSegment> NativeSegmentsLocal => cache.Segments;
    public ReadOnlySpan<NoiseLayer> NativeNoises => cache.Noises;
    public ReadOnlySpan<HermiteSegment> ScaleProfileSegments => cache.ScaleProfile;
    public ReadOnlySpan<float> DistanceMap => CollectionsMarshal.AsSpan(cache.DistanceMap);
    public ReadOnlySpan<Vector3> PositionMapLocal => CollectionsMarshal.AsSpan(cache.PositionMap);
    public ReadOnlySpan<Vector3> NormalsLocal => CollectionsMarshal.AsSpan(cache.Frames);
    public ReadOnlySpan<int> NormalsMapLocal => CollectionsMarshal.AsSpan(cache.FrameMap);

    internal int RebuildCount { get; private set; }
    public bool IsCacheDirty => oldCacheVersion != cacheVersion;

    /// <summary>Makes the spline's next update rebuild the cache and bend all objects again.</summary>
    public void MarkCacheDirty() => cacheVersion++;

    public void RebuildCache()
    {
        oldCacheVersion = cacheVersion;
        RebuildCount++;
        jobs.CompleteOngoing();
        beforeRebuildCache?.Invoke();
        PrepareSegments();
        isInvalidShape = segments.Count < 2 || IsEqual(segments[0].anchor, segments[0].tangentB, Tolerance)
            || IsEqual(segments[^1].anchor, segments[^1].tangentA, Tolerance);
        cache.UpdateSegments(segments);
        Monitor?.NoiseChange();
        cache.UpdateNoises(noises, noiseGroup);
        cache.UpdateScaleProfile(scaleProfileCurve);
        if (segments.Count > 1)
        {
            cache.Measure(segments);
            cache.BuildFrames(splineType == SplineType.DYNAMIC);
            line.RebuildSplineLine(forceUpdate: true);
        }
        if (segments.Count > 0)
            CalculateControlpointBounds();
        afterRebuildCache?.Invoke();
    }

    void PrepareSegments()
    {
        // Segments that were joined to another spline are still in the list.
        segments.RemoveAll(segment => segment.splineParent != this && segment.splineParent.Exists());
        for (var i = 0; i < segments.Count; i++)
        {
            segments[i].indexInSpline = i;
            segments[i].splineParent = this;
            segments[i].localSpace = Transform;
        }
        if (segments.Count < 2)
            return;
        foreach (var segment in segments)
            segment.UpdateLineOrientation();
    }

    internal void CalculateControlpointBounds()
    {
        var box = new Bounds(segments[0].GetPosition(ControlHandle.ANCHOR, Space.World), Vector3.Zero);
        foreach (var segment in segments)
        {
            box.Include(segment.GetPosition(ControlHandle.ANCHOR, Space.World));
            box.Include(segment.GetPosition(ControlHandle.TANGENT_A, Space.World));
            box.Include(segment.GetPosition(ControlHandle.TANGENT_B, Space.World));
        }
        box.Extents += new Vector3(2);
        controlPointsBounds = box;
    }

    // ---- objects on the spline ----

    public int AllSplineObjectCount => objects.All.Count;
    public int RootSplineObjectCount => objects.Roots.Count;
    public SplineObject? GetSplineObjectAtIndex(int index) => index < objects.All.Count ? objects.All[index] : null;
    public SplineObject GetRootSplineObjectAtIndex(int index) => objects.Roots[index];
    public bool ContainsSplineObject(SplineObject? so) => so is not null && objects.Contains(so);

    /// <param name="index">The position in the order in which objects are processed; -1 adds it at the end.</param>
    public void AddSplineObject(SplineObject so, int index = -1) => objects.Add(so, Transform, index);
    public void RemoveSplineObject(SplineObject so) => objects.Remove(so);
    public void RemoveAtSplineObject(int index) => objects.Remove(objects.All[index]);

    // ---- instances: copies of meshes that are no scene objects ----

    public ShadowCastingMode InstancingCastShadows = ShadowCastingMode.On;
    public bool InstancingReceiveShadows = true;

    /// <summary>Effects that aren't applied to instances, to save time.</summary>
    public SplineOptimizationFlags instancingOptimizationFlags;
    /// <summary>The instances, grouped by mesh and materials. Hidden ones have the key 0.</summary>
    public IReadOnlyDictionary<ulong, InstanceBatch> instanceBatches => instances.Batches;

    public int InstanceCount => instances.Count;
    public int NoneRenderedInstanceCount => instances.HiddenCount;

    // ---- bending objects ----

    public JobType jobStartType = JobType.UPDATE, jobEndType = JobType.UPDATE;
    public JobUpdateMode jobUpdateMode = JobUpdateMode.CHECK_FOR_CHANGES;

    /// <summary>How many frames a job may take before the main thread waits for it.</summary>
    public int jobInterval;

    /// <summary>The number of frames after the start of the scene in which no object is bent.</summary>
    public int initialJobDelay;

    /// <summary>The objects are divided into groups, and one group is processed in each frame. This is the number of groups.</summary>
    public int FrameSpreading { get => frameSpreading; set => frameSpreading = Math.Max(value, 1); }

    public JobState jobState => jobs.State;

    /// <summary>Raised before and after the changed objects of a frame are bent.</summary>
    public event Action? beforeJobs, afterJobs;
    public event Action? beforeSplineDestroy;

    public void InvokeBeforeJobs() => beforeJobs?.Invoke();
    public void InvokeAfterJobs() => afterJobs?.Invoke();
    public void InvokeBeforeSplineDestroy() => beforeSplineDestroy?.Invoke();

    /// <summary>Bends all objects immediately, whether they have changed or not.</summary>
    public void DeformSplineObjectsNow() => jobs.BendAllNow();

    /// <summary>Bends or places one object immediately.</summary>
    public void DeformNow(SplineObject so, bool updateExternalComponents) => jobs.DeformNow(so, updateExternalComponents);

    /// <summary>Makes a running job discard its result for this object.</summary>
    public void RemoveFromActiveWorkers(SplineObject so) => so.assignedWorkerId = 0;

    public int GetVerticesCountInWorkers() => jobs.VertexCount;

    // ---- start and end ----

    public bool IsEnabled() => this.Exists() && IsActiveAndEnabled;

    protected override void TurnedOn()
    {
        if (Monitor is not null)
            return;
        Monitor = new MonitorSpline(this);
        RebuildCache();
        HandleRegistry.AddSpline(this);
        if (ComponentMode == ComponentMode.NONE)
            ComponentMode = ComponentMode.ACTIVE;
    }

    protected override void FirstFrame()
    {
        this.EstablishLinks();
        jobs.Begin();
        for (var i = objects.All.Count - 1; i >= 0; i--)
            if (objects.All[i].componentMode != ComponentMode.ACTIVE)
                objects.All[i].Enabled = false;
        if (ComponentMode == ComponentMode.ACTIVE)
            return;
        objects.Clear();
        Enabled = false;
        jobs.CompleteOngoing();
        cache.Dispose();
        HandleRegistry.RemoveSpline(this);
    }

    protected override void EachFrame() => jobs.Run(JobType.UPDATE);

    protected override void LateFrame()
    {
        jobs.Run(JobType.LATE_UPDATE);
        jobs.FinishParentChanges();
        instances.Process(jobs.Slice);
        line.RebuildSplineLine(forceUpdate: false);
    }

    protected override void Removed()
    {
        InvokeBeforeSplineDestroy();
        jobs.DiscardJobs();
        cache.Dispose();
        this.UnlinkSegments();
        HandleRegistry.RemoveSpline(this);
    }
}
