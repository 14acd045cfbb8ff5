using System.Numerics;

namespace Streethaul.Tiles;

/// <summary>
/// The world position that lies at the scene's zero point, and the tile that gave it. Worker tasks read it while the main
/// thread moves it, so it is replaced as a whole.
/// </summary>
sealed record FloatingOrigin(Vector3 Point, string TileId, bool IsSet);
