/*
 * Finds the built-in tile files and reads city, column and row from their paths, which must end in
 * city/folder/column/row.pbf. Open and Build pass these on to TileAtOnce.
 */
using Streethaul.Tiles;

namespace Streethaul.Common;

/// <summary>A tile file of the built-in cities.</summary>
public sealed record CityTile(string File)
{
    public static CityTile[] All { get; } =
        [.. Directory.GetFiles(Path.Combine(AppContext.BaseDirectory, "cities"), "*.pbf", SearchOption.AllDirectories)
            .Order(StringComparer.Ordinal).Select(f => new CityTile(f))];

    public static CityTile Densest => At(5635, 9887);
    /// <summary>
    /// Throws unless exactly one file has this column and row, so two cities can't share a tile.
    /// </summary>
    public static CityTile At(int column, int row) => All.Single(t => (t.Column, t.Row) == (column, row));

    public string City => Path.GetFileName(Path.GetFullPath(Path.Combine(File, "../../..")));
    public int Column => int.Parse(Path.GetFileName(Path.GetDirectoryName(File))!);
    public int Row => int.Parse(Path.GetFileNameWithoutExtension(File));
    /// <summary>
    /// Reads the file anew at each access.
    /// </summary>
    public byte[] Packed => System.IO.File.ReadAllBytes(File);

    public TileAtOnce Open() => new(Column, Row, Packed);

    /// <summary>Builds the tile completely, from the file to the last group of steps.</summary>
    public Tile Build()
    {
        using var tile = Open();
        return tile.Build();
    }
}
