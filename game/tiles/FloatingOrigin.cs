using System.Numerics;

namespace Streethaul.Tiles;

/// <summary>
/// The world position that lies at the scene's zero point, and the tile whose centre it is. It is immutable because worker tasks read it
/// while the main thread replaces it. The running game keeps it, so that it can be read before a scene's tile store wakes.
/// </summary>
sealed record FloatingOrigin(Vector3 Point, string TileId, bool IsSet)
{
    public static FloatingOrigin Current
    {
        get => RunningHost.ServiceOrNew(static _ => new FloatingOrigin(Vector3.Zero, "", IsSet: false));
        set => RunningHost.SetService(value);
    }

    static Host RunningHost => Host.Current is { IsClosed: false } host
        ? host
        : throw new InvalidOperationException("The map's origin was requested, but no game is running.");
}
