namespace Streethaul.Visual;

/// <summary>
/// Remembers which features came with which tile, so that they go together. What a kind of feature looks like is told by
/// <see cref="Show"/> and <see cref="Hide"/>; nothing is ever shown or hidden twice.
/// </summary>
public abstract class MemoryVisualizingProximityProcessor<T>(float processDistanceSquared, int objectsProcessedPerFrame)
    : ProximityActorProcessor<T> where T : Feature, IProximityActor, ILODActor
{
    /// <summary>A number for each tile that is here.</summary>
    readonly Dictionary<string, int> memoryLookup = [];
    int lastTile;

    protected override float ProcessDistanceSquared { get; set; } = processDistanceSquared;
    protected override int ObjectsProcessedPerFrame { get; set; } = objectsProcessedPerFrame;

    /// <summary>All must be of this processor's kind.</summary>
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

    /// <summary>Kinds that have levels of detail build the feature anew.</summary>
    protected override void ProcessObjectLodChanged(T feature, int lodLevel)
    {
        if (!HasLevels)
            return;
        ClearFeature(feature);
        VisualizeFeature(feature);
    }

    protected virtual bool HasLevels => LodDistancesSquared.Length > 0;

    /// <summary>The feature's tile goes.</summary>
    public virtual void FinalizeFeature(T feature) => ClearFeature(feature);

    /// <summary>False when there is nothing to show.</summary>
    protected abstract bool Show(T feature);

    /// <summary>False while the feature can't be taken down yet, and when another visualizer has built it.</summary>
    protected abstract bool Hide(T feature);

    protected override void ProcessObject(T feature, float sqrMagnitude)
    {
        if (feature.IsSkipped)
            ClearFeature(feature);
    }

    protected override void ProcessObjectEnter(T feature) => VisualizeFeature(feature);
    protected override void ProcessObjectExit(T feature) => ClearFeature(feature);
}
