namespace Streethaul.Tiles;

/// <summary>Constants of the map and its tiles.</summary>
public static class MappingConstants
{
    public const int ZOOM_LEVEL = 14;
    public const double OriginShift = 20037508.342789244;
    public const double EARTH_RADIUS = 6378137;
    public const double APPROXIMATE_TILE_SIZE = 2446;

    /// <summary>Half the side of a tile in metres.</summary>
    public const float HalfTileSize = 1223;

    /// <summary>The zero point of world positions, in web-mercator metres.</summary>
    public static readonly Vector2d referencePoint = new(10, 10);
    public const float scale = 1;

    /// <summary>
    /// Each tile has a frame along its border. While the truck is in it, the neighbouring tiles are loaded. This is the side of the square
    /// inside the frame minus the side of the tile, in metres. So the frame is 650 m wide.
    /// </summary>
    public const int tileBoundarySpawningOffset = -1300;
    public const float warehouse_desiredRoadDistance = 50;
}
