namespace Streethaul.VectorTiles;

/// <summary>
/// Converts between degrees, web-mercator metres and tiles. It calculates in doubles, because near the cities of the game a 32-bit number
/// of metres is exact to half a metre only.
/// </summary>
public static class WebMercator
{
    public const int Zoom = 14;
    public const int TileExtent = 4096;
    const double HalfWorld = 20037508.342789244;

    /// <summary>The side of a tile in web-mercator metres. At zoom 14 it is 2,446.</summary>
    public static double TileSize(int zoom = Zoom) => 2 * HalfWorld / (1 << zoom);

    /// <summary>Returns the web-mercator metres east and north of latitude 0, longitude 0.</summary>
    public static (double East, double North) ToMetres(double latitude, double longitude)
    {
        var east = longitude * HalfWorld / 180;
        var north = Math.Log(Math.Tan((90 + latitude) * Math.PI / 360)) / Math.PI * HalfWorld;
        return (east, north);
    }

    public static (double Latitude, double Longitude) ToDegrees(double east, double north)
    {
        var latitude = Math.Atan(Math.Exp(north / HalfWorld * Math.PI)) * 360 / Math.PI - 90;
        return (latitude, east / HalfWorld * 180);
    }

    /// <summary>Returns the tile that contains the position. Rows are counted from north to south.</summary>
    public static (int Column, int Row) TileAt(double latitude, double longitude, int zoom = Zoom)
    {
        var (east, north) = ToMetres(latitude, longitude);
        var size = TileSize(zoom);
        return ((int)Math.Floor((east + HalfWorld) / size), (int)Math.Floor((HalfWorld - north) / size));
    }

    /// <summary>
    /// Returns all tiles that touch a square around the position. <paramref name="halfSide"/> is half of the square's side in web-mercator
    /// metres.
    /// </summary>
    public static IEnumerable<(int Column, int Row)> TilesAround(double latitude, double longitude, double halfSide, int zoom = Zoom)
    {
        var (east, north) = ToMetres(latitude, longitude);
        var size = TileSize(zoom);
        var first = (int)Math.Floor((east - halfSide + HalfWorld) / size);
        var top = (int)Math.Floor((HalfWorld - north - halfSide) / size);
        for (var column = first; column <= (east + halfSide + HalfWorld) / size; column++)
            for (var row = top; row <= (HalfWorld - north + halfSide) / size; row++)
                yield return (column, row);
    }

    /// <summary>
    /// Converts a position in a tile to web-mercator metres. The position is counted from the north-western corner, and the tile's side has
    /// <paramref name="extent"/> units.
    /// </summary>
    public static (double East, double North) TileToMetres(
        int column,
        int row,
        double x,
        double y,
        double extent = TileExtent,
        int zoom = Zoom)
    {
        var size = TileSize(zoom);
        return ((column + x / extent) * size - HalfWorld, HalfWorld - (row + y / extent) * size);
    }

    public static (double Latitude, double Longitude) TileToDegrees(
        int column,
        int row,
        double x,
        double y,
        double extent = TileExtent,
        int zoom = Zoom)
    {
        var (east, north) = TileToMetres(column, row, x, y, extent, zoom);
        return ToDegrees(east, north);
    }

    public static (double Latitude, double Longitude) TileCenter(int column, int row, int zoom = Zoom) =>
        TileToDegrees(column, row, 0.5, 0.5, 1, zoom);
}
