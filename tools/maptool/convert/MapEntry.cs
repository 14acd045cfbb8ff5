using Streethaul.VectorTiles;

namespace Streethaul.Tools;

/// <summary>A feature in the game's map: the name of its layer, and its properties.</summary>
readonly record struct MapEntry(string Layer, Dictionary<string, TileValue> Tags);
