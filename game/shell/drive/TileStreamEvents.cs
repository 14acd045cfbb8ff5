using System.Numerics;

namespace Streethaul.Shell;

/// <summary>
/// The events of PlayerTileStream. The host keeps them, so that listeners can be added before the drive's scene is loaded.
/// </summary>
sealed class TileStreamEvents
{
    public PlayerTileStream.OnOriginShift? OriginShift;
    public PlayerTileStream.NewTileEntered? NewTile;

    public static TileStreamEvents Current =>
        (Host.Current ?? throw new InvalidOperationException("No game is running.")).ServiceOrNew<TileStreamEvents>();
}
