namespace Streethaul.Tiles;

/// <summary>The listeners to tiles. The host keeps them, so that they can be added before a scene's requesters wake.</summary>
sealed class TileListeners
{
    public OnTileDataProcessed? Processed;
    public OnAllTileDataProcessed? AllProcessed, BatchProcessed;
    public OnTileDataPostProcessed? PostProcessed;

    public static TileListeners Current =>
        (Host.Current ?? throw new InvalidOperationException("No game is running.")).ServiceOrNew<TileListeners>();

    /// <summary>Logs a listener's error, so that the request goes on for everybody else who waits for the tile.</summary>
    public static void Tell(Action listeners)
    {
        try
        {
            listeners();
        }
        catch (Exception e)
        {
            Log.Error($"Somebody who listens for map tiles failed: {e}");
        }
    }
}
