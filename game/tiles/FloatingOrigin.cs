using System.Numerics;

namespace Streethaul.Tiles;

/// <summary>
/// The world position that lies at the scene's zero point, and the tile whose centre it is. It is immutable because worker tasks read it
/// while the main thread replaces it.
/// </summary>
sealed record FloatingOrigin(Vector3 Point, string TileId, bool IsSet);
