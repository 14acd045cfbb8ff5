using System.Numerics;

namespace Streethaul.Shell;

/// <summary>What the player's tile stream announces. Kept by the host, so that listeners may come before the drive's scene.</summary>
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
