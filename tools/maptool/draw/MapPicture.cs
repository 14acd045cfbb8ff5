/*
 * Paints map tiles side by side on one canvas that is just large enough for their columns and
 * rows. The constructor measures the tiles, sets the scale and paints first the areas and then the
 * lines. PaintRoute can then add a route on top, and must be called before Save to appear in the
 * file. Both overloads of Place convert to pixels, counted from the north-western tile, and so
 * need firstColumn, firstRow and scale to be set.
 */
using Streethaul.VectorTiles;

namespace Streethaul.Tools;

/// <summary>Draws a rectangle of map tiles, and optionally a route.</summary>
sealed class MapPicture
{
    const int LongestSide = 2048;
    const float ThinnestLine = 0.6f;
    static readonly string[] AreaOrder = ["landuse", "landcover", "water", "building", "transportation"];

    readonly int firstColumn, firstRow;
    readonly float scale;
    readonly DrawingCanvas canvas;
    readonly List<MapTile> tiles;

    public MapPicture(IEnumerable<MapTile> tiles)
    {
        // The tiles are copied to a list because they are gone through several times, and a lazy
        // sequence would read the files anew each time. At least one tile is needed, since Min
        // throws on an empty list.
        this.tiles = [.. tiles];
        (firstColumn, firstRow) = (this.tiles.Min(t => t.Column), this.tiles.Min(t => t.Row));
        var columns = this.tiles.Max(t => t.Column) - firstColumn + 1;
        var rows = this.tiles.Max(t => t.Row) - firstRow + 1;
        // A tile must have a whole number of pixels, otherwise gaps would be visible between the tiles.
        var pixels = LongestSide / Math.Max(columns, rows);
        // With 3 columns and 2 rows, a tile gets 2048 / 3 = 682 pixels, and the picture is 2046 by
        // 1364.
        scale = (float)pixels / WebMercator.TileExtent;
        canvas = new(columns * pixels, rows * pixels);
        canvas.Clear(MapColours.Land);
        PaintAreas();
        PaintLines();
    }

    public void Save(string file) => canvas.Save(file);

    void PaintAreas()
    {
        // The layers form the outer loop, so that a layer is finished in all tiles before the next
        // one covers it.
        foreach (var layer in AreaOrder)
            foreach (var (column, row, tile) in tiles)
                foreach (var feature in tile[layer] ?? Nothing)
                    if (feature.Type == GeometryType.Polygon && MapColours.Area(feature) is { } colour)
                    {
                        var shape = new Shape();
                        var geometry = feature.Geometry;
                        for (var i = 0; i < geometry.PartCount; i++)
                            shape.AddRing(Place(geometry[i], column, row));
                        canvas.Fill(shape, colour);
                    }
    }

    /// <summary>
    /// Stands in for a layer that a tile doesn't have, so that the loop over its features simply
    /// ends at once.
    /// </summary>
    static readonly TileLayer Nothing = new() { Name = "", Extent = WebMercator.TileExtent, Keys = [], Values = [] };

    /// <summary>
    /// Draws all borders first, so that none crosses a junction, and thick lines last, so that no side street cuts through a main road.
    /// </summary>
    void PaintLines()
    {
        // The lines of all tiles are collected before any is painted, because the order of borders
        // and widths must hold across the borders of tiles too.
        var lines = new List<(LineLook Look, (float, float)[] Line)>();
        foreach (var (column, row, tile) in tiles)
            foreach (var layer in tile.Layers)
                foreach (var feature in layer)
                    if (feature.Type == GeometryType.LineString && MapColours.Line(feature) is { } look)
                    {
                        var geometry = feature.Geometry;
                        // Each part becomes a line of its own, so no stroke joins the end of one
                        // part to the start of the next.
                        for (var i = 0; i < geometry.PartCount; i++)
                            lines.Add((look, Place(geometry[i], column, row)));
                    }
        var border = Math.Max(4 * scale, 0.35f);
        // The border shows on both sides, so it is added twice to the width of the street.
        foreach (var (look, line) in lines.Where(l => l.Look.HasBorder))
            Paint(line, Width(look.Width) + 2 * border, MapColours.StreetBorder);
        // OrderBy is stable, so lines of equal width keep the order in which they were read.
        foreach (var (look, line) in lines.OrderBy(l => l.Look.Width))
            Paint(line, Width(look.Width), look.Colour);
    }

    /// <summary>
    /// In a picture of many tiles, narrow lines would shrink to almost nothing, so they keep a
    /// minimum width in pixels.
    /// </summary>
    float Width(float units) => Math.Max(units * scale, ThinnestLine);

    void Paint((float, float)[] line, float width, Paint colour)
    {
        var shape = new Shape();
        shape.AddLine(line, width);
        canvas.Fill(shape, colour);
    }

    /// <param name="line">Points in tile units of the world map.</param>
    public void PaintRoute(IEnumerable<(double X, double Y)> line) =>
        Paint([.. line.Select(p => Place(p.X, p.Y))], Math.Max(Width(24), 3), MapColours.Route);

    (float, float)[] Place(ReadOnlySpan<TilePoint> points, int column, int row)
    {
        var placed = new (float, float)[points.Length];
        // The position in the world is computed in double, because it can be too large for a float
        // to hold exactly. It is narrowed only after the first tile's corner is subtracted.
        for (var i = 0; i < points.Length; i++)
            placed[i] = Place((double)column * WebMercator.TileExtent + points[i].X, (double)row * WebMercator.TileExtent + points[i].Y);
        return placed;
    }

    (float, float) Place(double x, double y) =>
        ((float)(x - (double)firstColumn * WebMercator.TileExtent) * scale, (float)(y - (double)firstRow * WebMercator.TileExtent) * scale);
}
