using Streethaul.VectorTiles;

namespace Streethaul.Maps;

/// <summary>A road line as it stands in a tile, in the direction of travel when it is one-way.</summary>
readonly record struct RoadLine(MapPoint[] Points, float Dislike, bool IsOneWay);

/// <summary>Finds the road lines in a city's tiles.</summary>
static class RoadReader
{
    /// <exception cref="InvalidDataException">A tile is damaged; the message names it.</exception>
    public static IEnumerable<RoadLine> Read(string folder, City city)
    {
        var tiles =
            from column in Enumerable.Range(city.FirstColumn, city.LastColumn - city.FirstColumn + 1)
            from row in Enumerable.Range(city.FirstRow, city.LastRow - city.FirstRow + 1)
            select (Column: column, Row: row);
        return tiles.AsParallel().AsOrdered().Select(t => ReadTile(TileService.TileFile(folder, city, t.Column, t.Row), t.Column, t.Row))
            .SelectMany(lines => lines);
    }

    static List<RoadLine> ReadTile(string file, int column, int row)
    {
        var lines = new List<RoadLine>();
        if (VectorTile.Read(File.ReadAllBytes(file), file)["transportation"] is not { } layer)
            return lines;
        foreach (var feature in layer)
        {
            if (feature.Type != GeometryType.LineString || Dislike(feature["class"].AsText) is not { } dislike)
                continue;
            var way = feature["oneway"].AsSigned;
            var geometry = feature.Geometry;
            for (var part = 0; part < geometry.PartCount; part++)
            {
                var points = Place(geometry[part], column, row);
                if (way < 0)
                    Array.Reverse(points);
                lines.Add(new(points, dislike, way != 0));
            }
        }
        return lines;
    }

    /// <summary>Nothing for what the game doesn't draw. With a truck nobody cuts through back yards to save a few metres.</summary>
    static float? Dislike(string roadClass) => roadClass switch
    {
        "primary" or "secondary" => 1,
        "tertiary" => 1.1f,
        "minor" or "residential" => 1.3f,
        "service" => 2,
        _ => null,
    };

    static MapPoint[] Place(ReadOnlySpan<TilePoint> line, int column, int row)
    {
        var points = new MapPoint[line.Length];
        for (var i = 0; i < line.Length; i++)
            points[i] = new(column * WebMercator.TileExtent + line[i].X, row * WebMercator.TileExtent + line[i].Y);
        return points;
    }
}
