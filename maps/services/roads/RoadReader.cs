using Streethaul.VectorTiles;

namespace Streethaul.Maps;

/// <summary>The line of a road in a tile. If it is one-way, its points are in the direction of travel.</summary>
readonly record struct MapRoadLine(MapPoint[] Points, float CostFactor, bool IsOneWay);

/// <summary>Reads the lines of roads from the tiles of a city.</summary>
static class RoadReader
{
    /// <exception cref="AggregateException">A tile is missing or damaged. The inner exception names it.</exception>
    public static IEnumerable<MapRoadLine> Read(string folder, MapCity city)
    {
        var tiles =
            from column in Enumerable.Range(city.FirstColumn, city.LastColumn - city.FirstColumn + 1)
            from row in Enumerable.Range(city.FirstRow, city.LastRow - city.FirstRow + 1)
            select (Column: column, Row: row);
        return tiles.AsParallel().AsOrdered().Select(t => ReadTile(TileService.TileFile(folder, city, t.Column, t.Row), t.Column, t.Row))
            .SelectMany(lines => lines);
    }

    static List<MapRoadLine> ReadTile(string file, int column, int row)
    {
        var lines = new List<MapRoadLine>();
        if (VectorTile.Read(File.ReadAllBytes(file), file)["transportation"] is not { } layer)
            return lines;
        foreach (var feature in layer)
        {
            if (feature.Type != GeometryType.LineString || CostFactor(feature["class"].AsText) is not { } costFactor)
                continue;
            var oneWay = feature["oneway"].AsSigned;
            var geometry = feature.Geometry;
            for (var part = 0; part < geometry.PartCount; part++)
            {
                var points = ToMapPoints(geometry[part], column, row);
                if (oneWay < 0)
                    Array.Reverse(points);
                lines.Add(new(points, costFactor, oneWay != 0));
            }
        }
        return lines;
    }

    /// <summary>
    /// Returns null for lines that aren't roads in the game. Small streets get a higher factor, because a truck shouldn't use them to save
    /// a few metres.
    /// </summary>
    static float? CostFactor(string roadClass) => roadClass switch
    {
        "primary" or "secondary" => 1,
        "tertiary" => 1.1f,
        "minor" or "residential" => 1.3f,
        "service" => 2,
        _ => null,
    };

    static MapPoint[] ToMapPoints(ReadOnlySpan<TilePoint> line, int column, int row)
    {
        var points = new MapPoint[line.Length];
        for (var i = 0; i < line.Length; i++)
            points[i] = new(column * WebMercator.TileExtent + line[i].X, row * WebMercator.TileExtent + line[i].Y);
        return points;
    }
}
