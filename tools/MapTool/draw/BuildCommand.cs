/*
 * Builds a single tile of a map folder and saves a picture of it. Run finds the tile's file, and
 * TileAtOnce builds it with everyPlace, where each chance is 1.
 */
using Streethaul.Engine;
using Streethaul.Features;
using Streethaul.Tiles;

namespace Streethaul.Tools;

/// <summary>map build MAP-FOLDER PICTURE.png COLUMN ROW</summary>
static class BuildCommand
{
    /// <summary>Something stands at every place, so that all of them show.</summary>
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
        // Only the number of arguments is checked here. Column and row go to TileFolder.Find as
        // text.
        if (arguments.Length != 4) throw new UsageException("build needs a map folder, a picture and a tile's column and row");
        var (column, row, file) = TileFolder.Find(arguments[0], arguments[2], arguments[3]);
        using var host = new Host();
        // Disposed before the host, as it is declared after it.
        using var tile = new TileAtOnce(column, row, File.ReadAllBytes(file), everyPlace);
        new BuiltTilePicture(tile.Build()).Save(arguments[1]);
    }
}
