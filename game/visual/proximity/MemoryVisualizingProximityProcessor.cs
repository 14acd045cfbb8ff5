namespace Streethaul.Visual;

/// <summary>
/// Remembers which features came with which tile, so that they can be removed together. Derived classes define in <see cref="Show"/> and
/// <see cref="Hide"/> what a feature looks like. Show is called only for hidden features, and Hide only for shown ones.
/// </summary>
public abstract class MemoryVisualizingProximityProcessor<T>(float processDistanceSquared, int objectsProcessedPerFrame)
    : ProximityActorProcessor<T> where T : Feature, IProximityActor, ILODActor
{
    /// <summary>A number for each tile whose features are here.</summary>
    readonly Dictionary<string, int> memoryLookup = [];
    int lastTile;

    protected override float ProcessDistanceSquared { get; set; } = processDistanceSquared;
    protected override int ObjectsProcessedPerFrame { get; set; } = objectsProcessedPerFrame;

    /// <summary>All features must be of the processor's type.</summary>
    public void Add(string identifier, IReadOnlyList<Feature> addedObjects)
    {
        if (!memoryLookup.TryGetValue(identifier, out var tile))
            memoryLookup[identifier] = tile = ++lastTile;
        Track(addedObjects, tile);
    }

    public void Remove(string identifier)
    {
        if (memoryLookup.Remove(identifier, out var tile))
            Untrack(tile, FinalizeFeature);
    }

    public void VisualizeFeature(T feature)
    {
        if (!feature.IsVisualized && !feature.IsSkipped)
            feature.IsVisualized = Show(feature);
    }

    public void ClearFeature(T feature)
    {
        if (feature.IsVisualized)
            feature.IsVisualized = !Hide(feature);
    }

    /// <summary>A feature that has levels of detail is built again for the new level.</summary>
    protected override void ProcessObjectLodChanged(T feature, int lodLevel)
    {
        if (!HasLevels)
            return;
        ClearFeature(feature);
        VisualizeFeature(feature);
    }

    protected virtual bool HasLevels => LodDistancesSquared.Length > 0;

    /// <summary>Called when the feature's tile is removed.</summary>
    public virtual void FinalizeFeature(T feature) => ClearFeature(feature);

    /// <summary>Returns false if there is nothing to show.</summary>
    protected abstract bool Show(T feature);

    /// <summary>Returns false if the feature was built by another visualizer, or can't be removed.</summary>
    protected abstract bool Hide(T feature);

    protected override void ProcessObject(T feature, float sqrMagnitude)
    {
        if (feature.IsSkipped)
            ClearFeature(feature);
    }

    protected override void ProcessObjectEnter(T feature) => VisualizeFeature(feature);
    protected override void ProcessObjectExit(T feature) => ClearFeature(feature);
}
