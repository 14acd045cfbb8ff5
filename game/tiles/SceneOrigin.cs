using System.Numerics;
using Streethaul.VectorTiles;

namespace Streethaul.Tiles;

/// <summary>
/// Converts latitude and longitude to scene positions. Always use this: near the cities, world positions in single precision are exact
/// only to half a metre. So the reference point is subtracted in double precision, and only the result is rounded.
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

    /// <summary>Latitude and longitude of a scene position.</summary>
    public Vector2d ToCoordinate(Vector3 scenePosition)
    {
        var zero = MappingConstants.referencePoint;
        var (latitude, longitude) = WebMercator.ToDegrees((scenePosition.X + east) / MappingConstants.scale + zero.x,
            (scenePosition.Z + north) / MappingConstants.scale + zero.y);
        return new Vector2d(latitude, longitude);
    }

    /// <summary>
    /// The centre of a tile in world metres. It is rounded to single precision: exact enough for a reference point, but not for features.
    /// </summary>
    public static Vector3 TileCenter(int column, int row, int zoom = MappingConstants.ZOOM_LEVEL)
    {
        var (latitude, longitude) = WebMercator.TileCenter(column, row, zoom);
        var world = ToWorld(latitude, longitude);
        return new Vector3((float)world.x, 0, (float)world.y);
    }
}

/// <summary>
/// Extends <see cref="Helpers"/> with a method about tiles. It is declared here because the folder of the helpers doesn't know the map.
/// </summary>
public static class TileHelpers
{
    extension(Helpers)
    {
        /// <summary>The tile's centre in world metres; x points east, z north.</summary>
        public static Vector3 GetTileCenter(int column, int row, int zoom) => SceneOrigin.TileCenter(column, row, zoom);
    }
}
