using System.Diagnostics;

namespace Streethaul.Visual;

/// <summary>What the manager of a prepared route needs from the visualizer of each kind of feature.</summary>
interface IFullMapVisualization
{
    void Add(Tile tile, FeatureSlot slot);
    void Remove(string identifier);
    bool ForwardAll(out float progress, Stopwatch watchCounter);
    void BeginAtLast();
    bool BackwardsAll(out float progress, Stopwatch watchCounter);
}

/// <summary>Shows all features of a kind, wherever they are. A feature that is added several times is shown once.</summary>
public abstract class FullMapFeatures<T>(int frameLimit) : MemoryActorProcessor<T>(frameLimit), IFullMapVisualization where T : Feature
{
    public void Add(Tile tile, FeatureSlot slot)
    {
        if (tile.GetFeatures<T>(slot) is { Count: > 0 } features)
            Add(tile.TileID, features);
    }

    /// <summary>Returns false if there is nothing to show.</summary>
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

/// <summary>Base for features that look as in the streamed city: the visualizer of that city builds them.</summary>
public abstract class FullMapVisualization<T>(int frameLimit, MemoryVisualizingProximityProcessor<T> visualizer)
    : FullMapFeatures<T>(frameLimit) where T : Feature, IProximityActor, ILODActor
{
    /// <summary>Level of detail for visualizers that show near features in more detail; 0 has the most.</summary>
    protected virtual int LodLevel => 0;

    protected override bool Show(T feature)
    {
        feature.CurrentLodLevel = LodLevel;
        visualizer.VisualizeFeature(feature);
        return feature.IsVisualized;
    }

    protected override void Hide(T feature) => visualizer.ClearFeature(feature);
}
