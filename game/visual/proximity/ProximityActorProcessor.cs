using System.Numerics;

namespace Streethaul.Visual;

/// <summary>Something with positions in the scene. It must be told when the scene's origin is shifted.</summary>
public interface IOffsetPosition
{
    void Offset(Vector3 offset);
}

/// <summary>
/// Shows the features of one kind that are near a reference point, and hides those that are far away. Each frame checks only a few features
/// in turn and makes only a few changes, so that no frame has to build a whole neighbourhood.
/// </summary>
public abstract class ProximityActorProcessor<T> : IOffsetPosition where T : Feature, IProximityActor, ILODActor
{
    struct Tracked
    {
        public T Actor;
        public ProximityBox Box;

        public int Tile;

        /// <summary>
        /// Whether the feature was near at its last check. As long as it is false, most checks needn't access the feature itself.
        /// </summary>
        public bool MayBeNear;

        /// <summary>Whether the feature has ever been near. Otherwise there is nothing to remove.</summary>
        public bool WasNear;
    }

    /// <summary>
    /// PERF: features that follow each other in a tile's list lie close together, so one check is enough for a run of them that is far
    /// away. When the lamps of nine tiles were checked one by one, the truck drove fifty metres before each of them had its turn.
    /// </summary>
    struct Run
    {
        public const int Length = 16;

        public ProximityBox Box;

        /// <summary>Whether one of its features was near at its last check.</summary>
        public bool MayBeNear;
    }

    /// <summary>PERF: a tile has tens of thousands of features. Adding all of them in one frame took a third of that frame.</summary>
    const int AddedPerFrame = 1500;

    readonly List<(ArraySegment<Feature> Features, int Tile)> arriving = [];
    readonly BlockList<Run> runs = new();
    readonly BlockList<Tracked> tracked = new();
    int nextFeature, checksWithoutChange;
    bool queueInitialFilled;
    readonly VisualQueue<T> enterQueue = new(), exitQueue = new(), lodQueue = new();

    /// <summary>True once the initial build is over. From then on, fewer changes are made in each frame.</summary>
    public bool initialActorSpawnComplete;
    public Transform centerTransform = null!;

    protected abstract float ProcessDistanceSquared { get; set; }
    protected abstract int ObjectsProcessedPerFrame { get; set; }

    /// <summary>Distances in ascending order. A feature beyond the last one gets the next higher level.</summary>
    protected virtual float[] LodDistancesSquared => [];
    protected virtual int DefaultMaxVisualChangesPerFrame => 1;
    protected int MaxVisualChangesPerFrame => initialActorSpawnComplete ? DefaultMaxVisualChangesPerFrame : ObjectsProcessedPerFrame;

    /// <summary>True if all near features that were found so far are shown.</summary>
    public bool NoObjectsInEnterQueue => queueInitialFilled && enterQueue.Count == 0 && lodQueue.Count == 0;

    /// <summary>True if a whole round through the features has found nothing more to show.</summary>
    public bool IsComplete => arriving.Count == 0 && checksWithoutChange >= tracked.Count;

    protected abstract void ProcessObject(T feature, float sqrMagnitude);
    protected abstract void ProcessObjectEnter(T feature);
    protected abstract void ProcessObjectExit(T feature);
    protected virtual void ProcessObjectLodChanged(T feature, int lodLevel) { }

    public void SetCenterTransform(Transform transform) => centerTransform = transform;

    /// <summary>Starts a new round, because the reference point has jumped or a tile has been added.</summary>
    public void StartNewRound() => checksWithoutChange = 0;

    public IReadOnlyList<T> GetObjects()
    {
        AddArriving(int.MaxValue);
        var all = new T[tracked.Count];
        for (var i = 0; i < all.Length; i++)
            all[i] = tracked[i].Actor;
        return all;
    }

    public void UpdateDistaneAndObjectLimit(float processDistanceSquared, int objectsProcessedPerFrame)
    {
        ProcessDistanceSquared = processDistanceSquared;
        ObjectsProcessedPerFrame = objectsProcessedPerFrame;
    }

    public void Offset(Vector3 offset)
    {
        AddArriving(int.MaxValue);
        for (var i = 0; i < tracked.Count; i++)
        {
            tracked[i].Actor.OffsetPosition(offset);
            tracked[i].Box = ProximityBox.Of(tracked[i].Actor);
        }
        MeasureRuns(from: 0);
    }

    public virtual void Update()
    {
        AddArriving(AddedPerFrame);
        if (tracked.Count == 0)
            return;
        var reference = centerTransform.Position;
        // The initial build must check all features in a frame. Otherwise it could end early, and the street under the truck would come
        // late.
        var checksAll = !initialActorSpawnComplete && !IsComplete;
        var maxChecks = checksAll ? Math.Max(tracked.Count, ObjectsProcessedPerFrame) : ObjectsProcessedPerFrame;
        var done = 0;
        for (var check = 0; check < maxChecks && done < tracked.Count; check++)
        {
            var step = CheckNext(reference);
            nextFeature = (nextFeature + step) % tracked.Count;
            done += step;
        }
        checksWithoutChange = enterQueue.Count + lodQueue.Count > 0 ? 0 : Math.Min(checksWithoutChange + done, tracked.Count);
        ProcessVisualQueues();
    }

    /// <summary>Returns the number of features that were checked.</summary>
    int CheckNext(Vector3 reference)
    {
        ref var run = ref runs[nextFeature / Run.Length];
        if (nextFeature % Run.Length == 0)
        {
            if (!run.MayBeNear && run.Box.IsKnown && run.Box.DistanceSquared(reference) >= ProcessDistanceSquared)
                return Math.Min(Run.Length, tracked.Count - nextFeature);
            run.MayBeNear = false;
        }
        Check(ref tracked[nextFeature], reference);
        run.MayBeNear |= tracked[nextFeature].MayBeNear;
        return 1;
    }

    void Check(ref Tracked entry, Vector3 reference)
    {
        var squared = entry.Box.IsKnown ? entry.Box.DistanceSquared(reference) : entry.Actor.ProximityCheck(reference);
        if (squared < ProcessDistanceSquared)
        {
            entry.MayBeNear = entry.WasNear = true;
            CheckNear(entry.Actor, squared);
        }
        else if (entry.MayBeNear)
        {
            entry.MayBeNear = false;
            entry.Actor.CurrentLodLevel = Feature.NoLodLevel;
            // Visualizers for two styles of streets share these flags, so the one that built a street may be the second to notice that it
            // is far away.
            if (!entry.Actor.IsInProximity && !entry.Actor.IsVisualized)
                return;
            entry.Actor.IsInProximity = false;
            exitQueue.Add(entry.Actor);
        }
    }

    void CheckNear(T feature, float squared)
    {
        var level = GetLodLevel(squared);
        if (feature.IsInProximity && level != feature.CurrentLodLevel && !enterQueue.Contains(feature))
            lodQueue.Add(feature, level);
        if (!feature.IsInProximity)
        {
            feature.IsInProximity = true;
            enterQueue.Add(feature);
        }
        ProcessObject(feature, squared);
    }

    protected int GetLodLevel(float sqrMagnitude)
    {
        var thresholds = LodDistancesSquared;
        for (var level = 0; level < thresholds.Length; level++)
            if (sqrMagnitude <= thresholds[level])
                return level;
        return thresholds.Length;
    }

    /// <summary>First hides features, then shows new ones, then changes levels of detail. All three together are limited.</summary>
    void ProcessVisualQueues()
    {
        queueInitialFilled = true;
        var changes = 0;
        while (changes < MaxVisualChangesPerFrame && exitQueue.TryDequeue(out var left, out _))
        {
            if (left.IsInProximity)
                continue;
            ProcessObjectExit(left);
            changes++;
        }
        while (changes < MaxVisualChangesPerFrame && enterQueue.TryDequeue(out var entered, out _))
        {
            if (!entered.IsInProximity)
                continue;
            ProcessObjectEnter(entered);
            changes++;
        }
        while (changes < MaxVisualChangesPerFrame && lodQueue.TryDequeue(out var actor, out var level))
        {
            if (!actor.IsInProximity || actor.CurrentLodLevel == level)
                continue;
            actor.CurrentLodLevel = level;
            ProcessObjectLodChanged(actor, level);
            changes++;
        }
    }

    // ---- the list ----

    /// <summary>Adds a tile's features to the list: all at once during the initial build, later some in each frame.</summary>
    protected void Track(IReadOnlyList<Feature> features, int tile)
    {
        arriving.Add((features.ToArray(), tile));
        AddArriving(initialActorSpawnComplete ? 0 : int.MaxValue);
    }

    void AddArriving(int most)
    {
        while (most > 0 && arriving is [var (features, tile), ..])
        {
            var count = Math.Min(most, features.Count);
            Append(features[..count], tile);
            most -= count;
            if (count == features.Count)
                arriving.RemoveAt(0);
            else
                arriving[0] = (features[count..], tile);
        }
    }

    void Append(ArraySegment<Feature> features, int tile)
    {
        foreach (T feature in features)
            tracked.Add(new Tracked { Actor = feature, Box = ProximityBox.Of(feature), Tile = tile });
        MeasureRuns(from: tracked.Count - features.Count);
        StartNewRound();
    }

    void MeasureRuns(int from)
    {
        while (runs.Count * Run.Length < tracked.Count)
            runs.Add(default);
        for (var i = from; i < tracked.Count; i++)
        {
            ref var run = ref runs[i / Run.Length];
            if (i % Run.Length == 0)
                run = new Run { Box = tracked[i].Box };
            run.Box = run.Box.With(tracked[i].Box);
            run.MayBeNear |= tracked[i].MayBeNear;
        }
    }

    /// <summary>Removes a tile's features, together with all changes that were waiting for them.</summary>
    // PERF: a tile has tens of thousands of features, and is removed while the truck drives. Those that were never near aren't accessed.
    protected void Untrack(int tile, Action<T> hide)
    {
        arriving.RemoveAll(waiting => waiting.Tile == tile);
        var kept = 0;
        for (var i = 0; i < tracked.Count; i++)
        {
            if (tracked[i].Tile != tile)
                tracked[kept++] = tracked[i];
            else if (tracked[i].WasNear)
                RemoveFeature(tracked[i].Actor, hide);
        }
        tracked.RemoveAfter(kept);
        nextFeature = 0;
        MeasureRuns(from: 0);
    }

    void RemoveFeature(T feature, Action<T> hide)
    {
        hide(feature);
        enterQueue.Remove(feature);
        exitQueue.Remove(feature);
        lodQueue.Remove(feature);
        feature.IsInProximity = false;
        feature.CurrentLodLevel = Feature.NoLodLevel;
    }
}
