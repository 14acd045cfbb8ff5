using System.Numerics;

namespace Streethaul.Shell;

/// <summary>
/// The events of PlayerTileStream. The host keeps them, so that listeners can be added before the drive's scene is loaded.
/// </summary>
sealed class TileStreamEvents
{
    public PlayerTileStream.OnOriginShift? OriginShift;
    public PlayerTileStream.NewTileEntered? NewTile;

    public static TileStreamEvents Current
    {
        get
        {
            var host = Host.Current ?? throw new InvalidOperationException("No game is running.");
            if (host.Service<TileStreamEvents>() is not { } events)
                host.SetService(events = new TileStreamEvents());
            return events;
        }
    }
}
