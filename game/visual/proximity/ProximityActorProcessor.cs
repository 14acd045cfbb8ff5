using System.Numerics;

namespace Streethaul.Visual;

/// <summary>Takes the shift of the floating origin.</summary>
public interface IOffsetPosition
{
    void Offset(Vector3 offset);
}

/// <summary>
/// Shows the features of one kind that lie near a reference point, and hides those that it leaves behind. Every frame looks
/// at a few features in turn and makes a few visual changes, so that a frame never pays for a whole neighbourhood.
/// </summary>
public abstract class ProximityActorProcessor<T> : IOffsetPosition where T : Feature, IProximityActor, ILODActor
{
    struct Tracked
    {
        public T Actor;
        public ProximityBox Box;

        public int Tile;

        /// <summary>False while the feature is known to be far away, so that most looks need not touch it.</summary>
        public bool MayBeNear;

        /// <summary>Only then can there be anything to take down.</summary>
        public bool WasNear;
    }

    /// <summary>
    /// PERF: features that follow each other in a tile's list lie close together, so a run of them that is far away takes one look.
    /// One by one, a round through the lamps of nine tiles took as long as the truck needs for fifty metres.
    /// </summary>
    struct Run
    {
        public const int Length = 16;

        public ProximityBox Box;

        /// <summary>False while all of its features are known to be far away.</summary>
        public bool MayBeNear;
    }

    /// <summary>PERF: a tile brings tens of thousands, and measuring all in the frame of its arrival took a third of that frame.</summary>
    const int TakenInPerFrame = 1500;

    readonly List<(ArraySegment<Feature> Features, int Tile)> arriving = [];
    readonly BlockList<Run> runs = new();
    readonly BlockList<Tracked> tracked = new();
    int objectCount, quietLooks;
    bool queueInitialFilled;
    readonly VisualQueue<T> enterQueue = new(), exitQueue = new(), lodQueue = new();

    /// <summary>Set for good when the first fill is over: then changes are rationed.</summary>
    public bool initialActorSpawnComplete;
    public Transform centerTransform = null!;

    protected abstract float ProcessDistanceSquared { get; set; }
    protected abstract int ObjectsProcessedPerFrame { get; set; }

    /// <summary>Ascending; a feature beyond the last one has the level after it.</summary>
    protected virtual float[] LodDistancesSquared => [];
    protected virtual int DefaultMaxVisualChangesPerFrame => 1;
    protected int MaxVisualChangesPerFrame => initialActorSpawnComplete ? DefaultMaxVisualChangesPerFrame : ObjectsProcessedPerFrame;

    /// <summary>Everything found so far is shown.</summary>
    public bool NoObjectsInEnterQueue => queueInitialFilled && enterQueue.Count == 0 && lodQueue.Count == 0;

    /// <summary>A whole round through the features has found nothing more to show.</summary>
    public bool HasSeenAll => arriving.Count == 0 && quietLooks >= tracked.Count;

    protected abstract void ProcessObject(T feature, float sqrMagnitude);
    protected abstract void ProcessObjectEnter(T feature);
    protected abstract void ProcessObjectExit(T feature);
    protected virtual void ProcessObjectLodChanged(T feature, int lodLevel) { }

    public void SetCenterTransform(Transform transform) => centerTransform = transform;

    /// <summary>What was seen so far no longer counts: the reference point has jumped, or a tile has come.</summary>
    public void LookAgain() => quietLooks = 0;

    public IReadOnlyList<T> GetObjects()
    {
        TakeIn(int.MaxValue);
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
        TakeIn(int.MaxValue);
        for (var i = 0; i < tracked.Count; i++)
        {
            tracked[i].Actor.OffsetPosition(offset);
            tracked[i].Box = ProximityBox.Of(tracked[i].Actor);
        }
        MeasureRuns(from: 0);
    }

    public virtual void Update()
    {
        TakeIn(TakenInPerFrame);
        if (tracked.Count == 0)
            return;
        var reference = centerTransform.Position;
        // A fill that hasn't looked at everything would count as over, and the street under the truck would come late.
        var looks = initialActorSpawnComplete || HasSeenAll ? ObjectsProcessedPerFrame : Math.Max(tracked.Count, ObjectsProcessedPerFrame);
        var passed = 0;
        for (var looked = 0; looked < looks && passed < tracked.Count; looked++)
        {
            var step = LookAtNext(reference);
            objectCount = (objectCount + step) % tracked.Count;
            passed += step;
        }
        quietLooks = enterQueue.Count + lodQueue.Count > 0 ? 0 : Math.Min(quietLooks + passed, tracked.Count);
        ProcessVisualQueues();
    }

    /// <summary>Returns how many features are done with.</summary>
    int LookAtNext(Vector3 reference)
    {
        ref var run = ref runs[objectCount / Run.Length];
        if (objectCount % Run.Length == 0)
        {
            if (!run.MayBeNear && run.Box.IsKnown && run.Box.DistanceSquared(reference) >= ProcessDistanceSquared)
                return Math.Min(Run.Length, tracked.Count - objectCount);
            run.MayBeNear = false;
        }
        Look(ref tracked[objectCount], reference);
        run.MayBeNear |= tracked[objectCount].MayBeNear;
        return 1;
    }

    void Look(ref Tracked entry, Vector3 reference)
    {
        var squared = entry.Box.IsKnown ? entry.Box.DistanceSquared(reference) : entry.Actor.ProximityCheck(reference);
        if (squared < ProcessDistanceSquared)
        {
            entry.MayBeNear = entry.WasNear = true;
            LookAtNear(entry.Actor, squared);
        }
        else if (entry.MayBeNear)
        {
            entry.MayBeNear = false;
            entry.Actor.CurrentLodLevel = Feature.NoLodLevel;
            // Two styles of streets share these flags: the one that built a street may be the second to see it leave.
            if (!entry.Actor.IsInProximity && !entry.Actor.IsVisualized)
                return;
            entry.Actor.IsInProximity = false;
            exitQueue.Add(entry.Actor);
        }
    }

    void LookAtNear(T feature, float squared)
    {
        var level = GetLodLevel(squared);
        if (feature.IsInProximity && level != feature.CurrentLodLevel && !enterQueue.Holds(feature))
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

    /// <summary>What left goes first, then what came, then what changes its level: all three share one ration.</summary>
    void ProcessVisualQueues()
    {
        queueInitialFilled = true;
        var changes = 0;
        while (changes < MaxVisualChangesPerFrame && exitQueue.Take(out var left, out _))
        {
            if (left.IsInProximity)
                continue;
            ProcessObjectExit(left);
            changes++;
        }
        while (changes < MaxVisualChangesPerFrame && enterQueue.Take(out var came, out _))
        {
            if (!came.IsInProximity)
                continue;
            ProcessObjectEnter(came);
            changes++;
        }
        while (changes < MaxVisualChangesPerFrame && lodQueue.Take(out var actor, out var level))
        {
            if (!actor.IsInProximity || actor.CurrentLodLevel == level)
                continue;
            actor.CurrentLodLevel = level;
            ProcessObjectLodChanged(actor, level);
            changes++;
        }
    }

    // ---- the list ----

    /// <summary>What waits in the queues goes on waiting.</summary>
    protected void Track(IReadOnlyList<Feature> features, int tile)
    {
        arriving.Add((features.ToArray(), tile));
        TakeIn(initialActorSpawnComplete ? 0 : int.MaxValue);
    }

    void TakeIn(int most)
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
        LookAgain();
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

    /// <summary>Forgets a tile's features with everything that was still to be done for them.</summary>
    // PERF: a tile has tens of thousands, and it leaves while the truck drives. Those that never were near aren't touched.
    protected void Untrack(int tile, Action<T> takeDown)
    {
        arriving.RemoveAll(waiting => waiting.Tile == tile);
        var kept = 0;
        for (var i = 0; i < tracked.Count; i++)
        {
            if (tracked[i].Tile != tile)
                tracked[kept++] = tracked[i];
            else if (tracked[i].WasNear)
                Forget(tracked[i].Actor, takeDown);
        }
        tracked.CutTo(kept);
        objectCount = 0;
        MeasureRuns(from: 0);
    }

    void Forget(T feature, Action<T> takeDown)
    {
        takeDown(feature);
        enterQueue.Drop(feature);
        exitQueue.Drop(feature);
        lodQueue.Drop(feature);
        feature.IsInProximity = false;
        feature.CurrentLodLevel = Feature.NoLodLevel;
    }
}
