using System.Globalization;
using System.Text.RegularExpressions;

namespace Streethaul.Maps;

/// <summary>Hands out the tile files as they are.</summary>
sealed partial class TileService(string folder)
{
    const string ContentType = "application/x-protobuf";

    [GeneratedRegex(@"^/services/osm-vector/tiles/14/(\d{1,5})/(\d{1,5})\.pbf$")]
    private static partial Regex TilePath();

    /// <returns>Nothing when the path is no tile's.</returns>
    public ServiceAnswer? Answer(string path)
    {
        if (TilePath().Match(path) is not { Success: true } match)
            return null;
        var (column, row) = (Number(match.Groups[1]), Number(match.Groups[2]));
        foreach (var city in City.All)
            if (city.Holds(column, row))
                return new(200, ContentType, File.ReadAllBytes(TileFile(folder, city, column, row)));
        // Open country. Were it an error, the game would ask for the tile again and again.
        return new(200, ContentType, []);
    }

    static int Number(Group digits) => int.Parse(digits.ValueSpan, CultureInfo.InvariantCulture);

    public static string TileFile(string folder, City city, int column, int row) =>
        Path.Combine(folder, city.Name, "14", $"{column}", $"{row}.pbf");
}
