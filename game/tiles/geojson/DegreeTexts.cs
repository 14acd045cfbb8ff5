using System.Globalization;

namespace Streethaul.Tiles;

/// <summary>
/// Writes tile coordinates as texts in degrees. PERF: the points of a tile lie on a grid of some 4,000 steps, so the text of each longitude
/// and latitude is computed once and then copied for every further point.
/// </summary>
sealed class DegreeTexts(Func<long, double, double> toDegrees)
{
    const int Width = 24;

    byte[] texts = [], lengths = [];
    double tilesAcross = -1;
    long tileStart, extent;

    /// <summary>
    /// Prepares for a layer. <paramref name="newExtent"/> is how many units a tile has along its side, and <paramref name="tile"/> is the
    /// tile's column or row.
    /// </summary>
    public void PrepareLayer(uint newExtent, ulong tile, int zoom)
    {
        var across = Math.Pow(2, zoom);
        var start = (long)(newExtent * tile);
        if (extent == newExtent && tileStart == start && tilesAcross == across)
            return;
        extent = newExtent;
        tileStart = start;
        tilesAcross = across;
        var cells = (int)Math.Min(newExtent + 1L, 1 << 16);
        if (lengths.Length < cells)
        {
            lengths = new byte[cells];
            texts = new byte[cells * Width];
        }
        else
            Array.Clear(lengths);
    }

    public void Append(TextBytes text, int position)
    {
        if ((uint)position >= lengths.Length)
        {
            Span<byte> own = stackalloc byte[Width];
            text.Append(own[..Write(position, own)]);
            return;
        }
        var cell = texts.AsSpan(position * Width, Width);
        if (lengths[position] == 0)
            lengths[position] = (byte)Write(position, cell);
        text.Append(cell[..lengths[position]]);
    }

    int Write(int position, Span<byte> into)
    {
        var degrees = toDegrees(position + tileStart, extent * tilesAcross);
        degrees.TryFormat(into, out var length, "G15", CultureInfo.InvariantCulture);
        return length;
    }
}
