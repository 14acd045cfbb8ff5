using System.Collections;

namespace Streethaul.Shell;

/// <summary>
/// Starts on one tile and lets the player's tile stream ask for more. Whatever tile gets ready is built into the scene at once.
/// </summary>
public sealed class StreamingSimulation : Simulation
{
    VisualizationManager? picture;

    protected override IEnumerator Prepare() => RunAll(StepOne);

    protected override void RegisterSimulationListeners()
    {
        if (GroundSpawning.instance is { } ground)
            PlayerTileStream.OnNewTileEntered += ground.SpawnGround;
        if (TrafficManager.instance is { } traffic)
            PlayerTileStream.OnNewTileEntered += traffic.CreateTraffic;
        picture = VisualizationManager.instance;
        if (picture is null)
            return;
        TileDataRequester.TileDataProcessed += Show;
        TileDataRequester.TileDataPostProcessed += ShowMore;
    }

    protected override void Removed()
    {
        if (picture is null || !TileDataRequester.Exists)
            return;
        TileDataRequester.TileDataProcessed -= Show;
        TileDataRequester.TileDataPostProcessed -= ShowMore;
    }

    /// <summary>New jobs may still be looking for their streets; their tiles hold nothing to see.</summary>
    void Show(string[] tileIDs, eTileRoutine routine, Action? onComplete)
    {
        if (routine != eTileRoutine.PointOfInterestEstimation)
            picture!.Visualize(tileIDs, routine, onComplete);
    }

    void ShowMore(string[] tileIDs, eTileRoutine routine)
    {
        if (routine != eTileRoutine.PointOfInterestEstimation)
            picture!.PostVisualize(tileIDs, routine);
    }
}
