namespace Streethaul.Tiles;

/// <summary>The listeners to tiles. The host keeps them, so that they can be added before a scene's requesters wake.</summary>
sealed class TileListeners
{
    public OnTileDataProcessed? Processed;
    public OnAllTileDataProcessed? AllProcessed, BatchProcessed;
    public OnTileDataPostProcessed? PostProcessed;

    public static TileListeners Current =>
        (Host.Current ?? throw new InvalidOperationException("No game is running.")).ServiceOrNew<TileListeners>();

    /// <summary>Tells everybody who waits for map tiles.</summary>
    public static void Tell<T>(T? listeners, Action<T> call) where T : Delegate => Listeners.Tell(listeners, "map tiles", call);
}
