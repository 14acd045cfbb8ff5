using System.Diagnostics;

namespace Streethaul.Visual;

/// <summary>What the manager of a prepared route asks of each kind of feature.</summary>
interface IFullMapVisualization
{
    void Add(Tile tile, FeatureSlot slot);
    void Remove(string identifier);
    bool ForwardAll(out float progress, Stopwatch watchCounter);
    bool BackwardsAll(out float progress, Stopwatch watchCounter);
}

/// <summary>Shows all features of a kind, wherever they are, and none of them twice.</summary>
public abstract class FullMapFeatures<T>(int frameLimit) : MemoryActorProcessor<T>(frameLimit), IFullMapVisualization where T : Feature
{
    public void Add(Tile tile, FeatureSlot slot)
    {
        if (tile.GetFeatures<T>(slot) is { Count: > 0 } features)
            Add(tile.TileID, features);
    }

    /// <summary>False when there is nothing to show.</summary>
    protected abstract bool Show(T feature);
    protected abstract void Hide(T feature);

    protected override void ProcessActorForward(T feature)
    {
        if (!feature.IsVisualized)
            feature.IsVisualized = Show(feature);
    }

    protected override void ProcessActorBackwards(T feature)
    {
        if (!feature.IsVisualized)
            return;
        Hide(feature);
        feature.IsVisualized = false;
    }
}

/// <summary>For features that look as they do in the streamed city: its visualizer builds them.</summary>
public abstract class FullMapVisualization<T>(int frameLimit, MemoryVisualizingProximityProcessor<T> look)
    : FullMapFeatures<T>(frameLimit) where T : Feature, IProximityActor, ILODActor
{
    /// <summary>For the visualizers that show near features in more detail.</summary>
    protected virtual int LodLevel => 0;

    protected override bool Show(T feature)
    {
        feature.CurrentLodLevel = LodLevel;
        look.VisualizeFeature(feature);
        return feature.IsVisualized;
    }

    protected override void Hide(T feature) => look.ClearFeature(feature);
}
