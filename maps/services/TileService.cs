using System.Globalization;
using System.Text.RegularExpressions;

namespace Streethaul.Maps;

/// <summary>Answers requests for map tiles with the bytes of their files.</summary>
sealed partial class TileService(string folder)
{
    const string ContentType = "application/x-protobuf";

    [GeneratedRegex(@"^/services/osm-vector/tiles/14/(\d{1,5})/(\d{1,5})\.pbf$")]
    private static partial Regex TilePath();

    /// <returns>Null if the path doesn't belong to a tile.</returns>
    public ServiceAnswer? Answer(string path)
    {
        if (TilePath().Match(path) is not { Success: true } match)
            return null;
        var (column, row) = (Number(match.Groups[1]), Number(match.Groups[2]));
        foreach (var city in MapCity.All)
            if (city.Holds(column, row))
                return new(200, ContentType, File.ReadAllBytes(TileFile(folder, city, column, row)));
        // There is nothing on the map here. An error as the answer would make the game ask for the tile again and again.
        return new(200, ContentType, []);
    }

    static int Number(Group digits) => int.Parse(digits.ValueSpan, CultureInfo.InvariantCulture);

    public static string TileFile(string folder, MapCity city, int column, int row) =>
        Path.Combine(folder, city.Name, "14", $"{column}", $"{row}.pbf");
}
