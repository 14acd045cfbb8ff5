using Streethaul.VectorTiles;

namespace Streethaul.Tools;

/// <summary>What one source feature becomes: a layer of the game's map and the properties there.</summary>
readonly record struct MapEntry(string Layer, Dictionary<string, TileValue> Tags);
