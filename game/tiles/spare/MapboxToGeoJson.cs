/*
 * Passes the tile, its position and the clip buffer on unchanged, including a null buffer, and
 * returns the converter's text.
 */
using Streethaul.VectorTiles;

namespace Streethaul.Tiles;

/// <summary>Calls <see cref="MapboxToGeoJsonOptimized"/>.</summary>
public static class MapboxToGeoJson
{
    public static string ToGeoJson(VectorTile tile, ulong zoomLevel, ulong tileColumn, ulong tileRow, uint? clipBuffer = null) =>
        MapboxToGeoJsonOptimized.ToGeoJson(tile, zoomLevel, tileColumn, tileRow, clipBuffer);
}
