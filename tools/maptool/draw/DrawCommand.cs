/*
 * Finds the tile files of a map, reads them and hands them to MapPicture, which draws and saves
 * them. TileFolder takes column and row from the path of each file, and Find picks one tile from
 * that list. Bad arguments, missing folders and missing tiles end in a UsageException.
 */
using System.Globalization;
using Streethaul.VectorTiles;

namespace Streethaul.Tools;

/// <summary>
/// The command "map draw MAP-FOLDER PICTURE.png [COLUMN ROW]". It draws all tiles of a map, or only the one with this column and row.
/// </summary>
static class DrawCommand
{
    public static void Run(string[] arguments)
    {
        if (arguments.Length is not (2 or 4))
            throw new UsageException("draw needs a map folder, a picture and maybe a tile's column and row");
        var tiles = arguments.Length == 4 ? [TileFolder.Find(arguments[0], arguments[2], arguments[3])] : TileFolder.List(arguments[0]);
        new MapPicture(TileFolder.Read(tiles)).Save(arguments[1]);
    }
}

readonly record struct TileFile(int Column, int Row, string Path);

readonly record struct MapTile(int Column, int Row, VectorTile Content);

/// <summary>Finds and reads the tiles of a map, which are files of the form FOLDER/14/COLUMN/ROW.pbf.</summary>
static class TileFolder
{
    public static List<TileFile> List(string folder)
    {
        var zoom = Path.Combine(folder, $"{WebMercator.Zoom}");
        if (!Directory.Exists(zoom))
            throw new UsageException($"{folder} contains no map");
        // The path is the only source of the position: 14/8800/5400.pbf becomes column 8800 and
        // row 5400. A name that isn't a whole number makes the whole listing fail.
        return [.. Directory.GetFiles(zoom, "*.pbf", SearchOption.AllDirectories).Select(Describe)];
    }

    static TileFile Describe(string file) =>
        new(Number(Path.GetFileName(Path.GetDirectoryName(file)!)), Number(Path.GetFileNameWithoutExtension(file)), file);

    public static TileFile Find(string folder, string column, string row) => Find(folder, Number(column), Number(row));

    public static TileFile Find(string folder, int column, int row)
    {
        // TileFile is a struct, so a failed search gives its default value, which is recognised by
        // the null Path.
        var found = List(folder).Find(t => (t.Column, t.Row) == (column, row));
        return found.Path is null ? throw new UsageException($"there is no such tile in {folder}") : found;
    }

    public static int Number(string text) =>
        int.TryParse(text, CultureInfo.InvariantCulture, out var number)
            ? number
            : throw new UsageException($"\"{text}\" is not a whole number");

    /// <summary>
    /// Files are read in parallel, but only once the result is enumerated, and again at each
    /// further enumeration. AsOrdered keeps the order of the input.
    /// </summary>
    public static IEnumerable<MapTile> Read(IEnumerable<TileFile> tiles) =>
        tiles.AsParallel().AsOrdered().Select(t => new MapTile(t.Column, t.Row, VectorTile.Read(File.ReadAllBytes(t.Path), t.Path)));
}
