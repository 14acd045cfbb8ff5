namespace Streethaul.Driving;

/// <summary>
/// For scenes with two managers, either of which can show the city. Keeps the one that <see cref="style"/> selects, and removes the other.
/// </summary>
public sealed class VisualizationTypeSelector : SceneComponent
{
    public enum VisualizationStyle
    {
        FullMap,
        DistanceBasedStreaming,
    }

    public VisualizationStyle style;
    public VisualizationManager? fullMapVisualizationManager, proximityVisualizationManager;

    /// <summary>Runs before either manager starts.</summary>
    public override int Order => -100;

    protected override void Wake()
    {
        if ((style == VisualizationStyle.FullMap ? proximityVisualizationManager : fullMapVisualizationManager) is not { } unused)
            return;
        unused.Enabled = false;
        unused.Destroy();
    }
}
