using System.Collections;

namespace Streethaul.Shell;

/// <summary>
/// Starts with the tiles round the truck, and lets <see cref="PlayerTileStream"/> load more. Each tile is shown as soon as it is ready.
/// </summary>
public sealed class StreamingSimulation : Simulation
{
    VisualizationManager? visualization;

    protected override IEnumerator Prepare() => RunAll(StepOne);

    protected override void RegisterSimulationListeners()
    {
        if (GroundSpawning.instance is { } ground)
            PlayerTileStream.OnNewTileEntered += ground.SpawnGround;
        if (TrafficManager.instance is { } traffic)
            PlayerTileStream.OnNewTileEntered += traffic.CreateTraffic;
        visualization = VisualizationManager.instance;
        if (visualization is null)
            return;
        TileDataRequester.TileDataProcessed += Show;
        TileDataRequester.TileDataPostProcessed += ShowMore;
    }

    protected override void Removed()
    {
        if (visualization is null || !TileDataRequester.Exists)
            return;
        TileDataRequester.TileDataProcessed -= Show;
        TileDataRequester.TileDataPostProcessed -= ShowMore;
    }

    /// <summary>Shows a tile. Tiles that were loaded to validate new jobs contain nothing to show.</summary>
    void Show(string[] tileIDs, eTileRoutine routine, Action? onComplete)
    {
        if (routine != eTileRoutine.PointOfInterestEstimation)
            visualization!.Visualize(tileIDs, routine, onComplete);
    }

    void ShowMore(string[] tileIDs, eTileRoutine routine)
    {
        if (routine != eTileRoutine.PointOfInterestEstimation)
            visualization!.PostVisualize(tileIDs, routine);
    }
}
