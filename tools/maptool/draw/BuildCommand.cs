using System.Globalization;
using Streethaul.Engine;
using Streethaul.Features;
using Streethaul.Maps;
using Streethaul.Tiles;

namespace Streethaul.Tools;

/// <summary>
/// The command "map build MAP-FOLDER PICTURE.png COLUMN ROW". It draws what the game builds from a tile. Instead of column and row, it also
/// takes a position "LONGITUDE,LATITUDE" and a width in metres.
/// </summary>
static class BuildCommand
{
    /// <summary>An object is placed at every possible position, so that the picture shows all of them.</summary>
    static readonly TileConfiguration everyPlace = new()
    {
        roadSpawnClasses = [SpawnClass.Sidelamp], roadSideSpawnChances = [1], roadSideSpawnRotations = [0],
        extendedRoadSpawnClasses = [SpawnClass.BusStop], extendedRoadSideSpawnChances = [1], extendedRoadSideSpawnRotations = [0],
        grassSpawnClasses = [SpawnClass.BirchTree], grassSpawnChances = [1],
        forestSpawnClasses = [SpawnClass.PineTree], forestSpawnChances = [1],
        farmlandSpawnClasses = [SpawnClass.BirchTree], farmlandSpawnChances = [1],
    };

    public static void Run(string[] arguments)
    {
        if (arguments.Length != 4)
            throw new UsageException("build needs a map folder, a picture and a tile's column and row, or a place and a width in metres");
        var place = Place(arguments[2]);
        var (column, row, file) = place is { Tile: var at }
            ? TileFolder.Find(arguments[0], at.Column, at.Row) : TileFolder.Find(arguments[0], arguments[2], arguments[3]);
        using var host = new Host();
        using var tile = new TileAtOnce(column, row, File.ReadAllBytes(file), everyPlace);
        var (center, width) = place is { } p ? (TileData.Origin.ToScene(p.Latitude, p.Longitude),
            TileFolder.Number(arguments[3])) : (tile.Tile.SceneTileCenter, 2 * MappingConstants.HalfTileSize);
        new BuiltTilePicture(tile.Build(), center, width).Save(arguments[1]);
    }

    static Position? Place(string text) => text.Split(',') is [var longitude, var latitude]
        && double.TryParse(longitude, CultureInfo.InvariantCulture, out var x)
            && double.TryParse(latitude, CultureInfo.InvariantCulture, out var y) ? new(y, x) : null;
}
