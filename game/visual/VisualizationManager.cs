using System.Collections;

namespace Streethaul.Visual;

/// <summary>Turns the features of ready tiles into scene objects. A scene holds one, which everybody reaches through <see cref="instance"/>.</summary>
public abstract class VisualizationManager : SceneComponent
{
    /// <summary>The manager that woke last; none while no scene has one.</summary>
    public static VisualizationManager? instance =>
        Host.Current?.Service<VisualizationManager>() is { IsDestroyed: false } found ? found : null;

    protected override void Wake() => Host.SetService(this);

    public abstract void Visualize(string[] tileIDs, eTileRoutine routine, Action? onComplete);
    public abstract void PostVisualize(string[] tileIDs, eTileRoutine routine);
    protected abstract void ClearTileVisualization(string[] tileIDs);

    /// <summary>Calls back once everything near the truck stands.</summary>
    public abstract IEnumerator WaitUntilInitialActorSpawningIsComplete(Action completeCallback);
}
