using System.Globalization;

namespace Streethaul.Tools;

/// <summary>
/// The command "map convert SOURCE-FOLDER OUTPUT-FOLDER FIRST-COLUMN FIRST-ROW LAST-COLUMN LAST-ROW [--complete]". It converts downloaded
/// map data to a built-in city. With --complete, it adds houses and the sea, which some sources lack.
/// </summary>
static class ConvertCommand
{
    public static void Run(string[] arguments)
    {
        var completes = arguments.Contains("--complete");
        var places = arguments.Where(a => a != "--complete").ToArray();
        if (places.Length != 6)
            throw new UsageException("convert needs a source folder, an output folder and four tile numbers");
        var numbers = places.Skip(2).Select(Number).ToArray();
        var window = new TileWindow(numbers[0], numbers[1], numbers[2], numbers[3]);

        var tiles = new CityConverter(window, completes).Convert(places[0]);
        var bytes = tiles.Write(places[1]);
        Console.WriteLine($"{window.Columns * window.Rows} tiles, {bytes:N0} bytes");
        foreach (var (layer, features) in tiles.Counts())
            Console.WriteLine($"{layer}: {features}");
    }

    static int Number(string text) =>
        int.TryParse(text, CultureInfo.InvariantCulture, out var number)
            ? number
            : throw new UsageException($"\"{text}\" is not a tile number");
}
