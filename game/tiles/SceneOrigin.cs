using System.Numerics;
using Streethaul.VectorTiles;

namespace Streethaul.Tiles;

/// <summary>
/// Turns geographic points into scene positions. Everybody goes through here: near the cities a world position in single
/// precision has steps of half a metre, so the reference point is taken off in doubles and only the result is narrowed.
/// </summary>
public readonly struct SceneOrigin(Vector3 referencePoint)
{
    readonly double east = referencePoint.X, north = referencePoint.Z;
    readonly float height = referencePoint.Y;

    /// <summary>Metres east and north of the world's own zero point.</summary>
    public static Vector2d ToWorld(double latitude, double longitude)
    {
        var (x, y) = WebMercator.ToMetres(latitude, longitude);
        var zero = MappingConstants.referencePoint;
        return new Vector2d((x - zero.x) * MappingConstants.scale, (y - zero.y) * MappingConstants.scale);
    }

    public Vector3 ToScene(double latitude, double longitude)
    {
        var world = ToWorld(latitude, longitude);
        return new Vector3((float)(world.x - east), 0 - height, (float)(world.y - north));
    }

    /// <summary>Takes latitude and longitude.</summary>
    public Vector3 ToScene(Vector2d coordinate) => ToScene(coordinate.x, coordinate.y);

    /// <summary>The way back: latitude and longitude of a scene position.</summary>
    public Vector2d ToCoordinate(Vector3 scenePosition)
    {
        var zero = MappingConstants.referencePoint;
        var (latitude, longitude) = WebMercator.ToDegrees((scenePosition.X + east) / MappingConstants.scale + zero.x,
            (scenePosition.Z + north) / MappingConstants.scale + zero.y);
        return new Vector2d(latitude, longitude);
    }

    /// <summary>
    /// The centre of a tile in world metres, rounded to single precision: good as a reference point, too coarse for features.
    /// </summary>
    public static Vector3 TileCenter(int column, int row, int zoom = MappingConstants.ZOOM_LEVEL)
    {
        var (latitude, longitude) = WebMercator.TileCenter(column, row, zoom);
        var world = ToWorld(latitude, longitude);
        return new Vector3((float)world.x, 0, (float)world.y);
    }
}

/// <summary>What <see cref="Helpers"/> offers of tiles. It stands here because the helpers lie below the map.</summary>
public static class TileHelpers
{
    extension(Helpers)
    {
        /// <summary>World metres of the tile's centre: x east, z north.</summary>
        public static Vector3 GetTileCenter(int column, int row, int zoom) => SceneOrigin.TileCenter(column, row, zoom);
    }
}
