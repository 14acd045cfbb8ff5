/*
 * Reads the source tiles that touch the window, moves their features into the window's coordinates
 * and hands them to a MapTileCutter. ReadFeature sends points to ReadAddress, polygons to ReadArea
 * and lines to ReadLine, and these get their map entries from AreaEntries and LineEntries. If the
 * city is to be completed, they also collect streets, areas and addresses in the shared
 * completion, which adds its houses and sea after the last source tile.
 */
using System.Globalization;
using System.Text.RegularExpressions;
using NetTopologySuite.Geometries;
using NetTopologySuite.Geometries.Utilities;
using Streethaul.VectorTiles;

namespace Streethaul.Tools;

/// <summary>Converts OpenStreetMap tiles of zoom 12 with full detail ("12-column-row.mvt") to the game's tiles of zoom 14.</summary>
/// <param name="completes">Whether to add houses and the sea, for a source with only streets and addresses.</param>
sealed partial class CityConverter(TileWindow window, bool completes)
{
    const int SourceZoom = 12;
    /// <summary>
    /// The subtraction comes before the shift: 1 &lt;&lt; (14 - 12) = 4 game tiles along each side
    /// of a source tile.
    /// </summary>
    const int TilesAcrossSource = 1 << WebMercator.Zoom - SourceZoom;
    const double EarthCircumference = 40075016.686;

    readonly GeometryFactory factory = new(new PrecisionModel());
    /// <summary>
    /// Stays null unless the city is to be completed and a source tile was read. The reading
    /// methods take null to mean that nothing needs collecting.
    /// </summary>
    CityCompletion? completion;

    public MapTileCutter Convert(string folder)
    {
        var tiles = new MapTileCutter(window, factory);
        // The order of GetFiles is not guaranteed. Sorting keeps the output the same on each run,
        // also because the first tile sets the scale of the completion.
        foreach (var file in Directory.GetFiles(folder, "*.mvt").Order())
            if (SourceTile(file) is { } source && Touches(source.Column, source.Row))
                ReadSource(VectorTile.Read(File.ReadAllBytes(file), file), source.Column, source.Row, tiles);
        // Must follow the loop, since houses and sea depend on the streets, areas and addresses of
        // all source tiles.
        completion?.AddTo(tiles, window.Envelope);
        return tiles;
    }

    [GeneratedRegex(@"^12-(\d+)-(\d+)\.mvt$")]
    private static partial Regex SourceName();

    static (int Column, int Row)? SourceTile(string file) =>
        SourceName().Match(Path.GetFileName(file)) is { Success: true } match ? (Number(match.Groups[1]), Number(match.Groups[2])) : null;

    static int Number(Group digits) => int.Parse(digits.Value, CultureInfo.InvariantCulture);

    /// <summary>
    /// Source column 100 covers game columns 400 to 403. It touches a window that starts at 403,
    /// but not one that starts at 404.
    /// </summary>
    bool Touches(int column, int row) =>
        (column + 1) * TilesAcrossSource > window.FirstColumn && column * TilesAcrossSource <= window.LastColumn &&
        (row + 1) * TilesAcrossSource > window.FirstRow && row * TilesAcrossSource <= window.LastRow;

    void ReadSource(VectorTile source, int column, int row, MapTileCutter tiles)
    {
        var metres = MetresPerUnit(row);
        // The whole completion uses the scale of the first tile read, while ReadArea uses that of
        // its own tile.
        if (completes)
            completion ??= new(factory, metres);
        foreach (var layer in source.Layers)
        {
            // Each layer has its own extent, so the scale is computed for each one. The offsets
            // count from the window's first tile and are negative if the source tile starts before
            // it.
            var placing = new SourcePlacing(
                (double)TileWindow.Extent * TilesAcrossSource / layer.Extent,
                (column * TilesAcrossSource - window.FirstColumn) * (double)TileWindow.Extent,
                (row * TilesAcrossSource - window.FirstRow) * (double)TileWindow.Extent);
            foreach (var feature in layer)
                ReadFeature(feature, placing, metres, tiles);
        }
    }

    /// <summary>Real length of a tile unit in metres, in the middle of a source tile.</summary>
    static double MetresPerUnit(int sourceRow)
    {
        // Inverse of the Mercator projection. Adding 0.5 takes the middle of the row.
        var latitude = Math.Atan(Math.Sinh(Math.PI * (1 - 2 * (sourceRow + 0.5) / (1 << SourceZoom))));
        // Mercator stretches the map away from the equator, so a unit at 60 degrees of latitude is
        // half as long as at the equator.
        return EarthCircumference * Math.Cos(latitude) / (1 << WebMercator.Zoom) / TileWindow.Extent;
    }

    void ReadFeature(TileFeature feature, SourcePlacing placing, double metres, MapTileCutter tiles)
    {
        var tags = new OsmTags(feature);
        var parts = placing.Parts(feature.Geometry);
        // An address uses only the first point of its geometry. Lines with a single point are
        // dropped, because no line can be made from them.
        if (feature.Type == GeometryType.Point)
            ReadAddress(tags, parts[0][0], tiles);
        else if (feature.Type == GeometryType.Polygon)
            ReadArea(tags, parts, metres, tiles);
        else
            ReadLine(tags, [.. parts.Where(p => p.Length > 1)], tiles);
    }

    void ReadAddress(OsmTags tags, Coordinate position, MapTileCutter tiles)
    {
        if (tags["addr:housenumber"] is not { } number)
            return;
        // When completing, the address is only collected. Its number appears later with the house
        // built for it.
        if (completion != null)
            completion.Addresses.Add(new(tags["addr:street"], number, position));
        else
            tiles.Add(HouseNumber(number), factory.CreatePoint(position));
    }

    static MapEntry HouseNumber(string number) => new("housenumber", new() { ["housenumber"] = number });

    void ReadLine(OsmTags tags, Coordinate[][] lines, MapTileCutter tiles)
    {
        foreach (var entry in LineEntries.Of(tags))
        {
            // Only the road or rail entry goes to the completion. The street name from the same
            // line would add the street twice.
            if (entry.Layer == "transportation")
                completion?.AddRoad(tags["name"], entry.Tags["class"].AsText, lines);
            tiles.Add(entry, factory.CreateMultiLineString([.. lines.Select(factory.CreateLineString)]));
        }
    }

    void ReadArea(OsmTags tags, Coordinate[][] rings, double metres, MapTileCutter tiles)
    {
        // A closed ring repeats its first point, so even a triangle needs four.
        var area = Combine(rings.Where(r => r.Length > 3));
        if (area.IsEmpty)
            return;
        // The shape is measured in square tile units, hence the factor is squared to get square
        // metres.
        foreach (var entry in AreaEntries.Of(tags, area.Area * metres * metres))
        {
            tiles.Add(entry, area);
            // Land cover from a residential area must not count as occupied, or no houses could be
            // built there.
            completion?.AddArea(entry.Layer, isBuiltOver: tags["landuse"] == "residential", area);
            // InteriorPoint lies inside even an L-shaped building, where the centroid can fall
            // outside.
            if (entry.Layer == "building" && tags["addr:housenumber"] is { } number)
                tiles.Add(HouseNumber(number), area.InteriorPoint);
        }
        // A closed line can be both a road and an area.
        if (tags["highway"] == null)
            return;
        foreach (var entry in LineEntries.Of(tags))
            tiles.Add(entry, factory.CreateLineString(rings[0]));
    }

    /// <summary>Combines rings to one area. A ring inside the area becomes a hole.</summary>
    MapShape Combine(IEnumerable<Coordinate[]> rings)
    {
        MapShape all = factory.CreatePolygon();
        foreach (var ring in rings)
        {
            // Rings that cross themselves can make the geometry library fail, so each is repaired
            // before it is combined. A 100 by 100 square and a 20 by 20 ring inside it leave 9600,
            // while separate rings simply add up.
            var area = GeometryFixer.Fix(factory.CreatePolygon(ring));
            all = all.IsEmpty ? area : all.SymmetricDifference(area);
        }
        return all;
    }
}
