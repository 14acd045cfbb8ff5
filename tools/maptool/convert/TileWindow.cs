using NetTopologySuite.Geometries;
using Streethaul.VectorTiles;

namespace Streethaul.Tools;

/// <summary>
/// The rectangle of tiles that is converted. Positions are in tile units, counted from the north-western corner of its first tile.
/// </summary>
readonly record struct TileWindow(int FirstColumn, int FirstRow, int LastColumn, int LastRow)
{
    public const int Extent = WebMercator.TileExtent;

    public int Columns => LastColumn - FirstColumn + 1;
    public int Rows => LastRow - FirstRow + 1;
    public Envelope Envelope => new(0, Columns * Extent, 0, Rows * Extent);

    public static Envelope TileEnvelope(int x, int y) => new(x * Extent, (x + 1) * Extent, y * Extent, (y + 1) * Extent);
}
