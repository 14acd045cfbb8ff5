namespace Streethaul.Driving;

/// <summary>Of the two ways of showing a city, both in the scene, keeps the one that the scene is meant for.</summary>
public sealed class VisualizationTypeSelector : SceneComponent
{
    public enum VisualizationStyle
    {
        FullMap,
        DistanceBasedStreaming,
    }

    public VisualizationStyle style;
    public VisualizationManager? fullMapVisualizationManager, proximityVisualizationManager;

    /// <summary>Before either of them begins.</summary>
    public override int Order => -100;

    protected override void Wake()
    {
        if ((style == VisualizationStyle.FullMap ? proximityVisualizationManager : fullMapVisualizationManager) is not { } unused)
            return;
        unused.Enabled = false;
        unused.Destroy();
    }
}
