/*
 * For each city, puts lines of drives between random places into a LaneSurvey of the city's tiles,
 * then runs the survey and prints what it found. The order matters: Run fills survey.Drives
 * through AddDrives before it calls survey.Run(), and reads the counts and lists of faults
 * afterwards. AddDrives asks the built-in directions service for routes and returns their total
 * length in metres, which only serves the summary line.
 */
using System.Numerics;
using System.Text.Json;
using Streethaul.Driving;
using Streethaul.Features;
using Streethaul.Maps;
using Streethaul.Tiles;
using Streethaul.VectorTiles;

namespace Streethaul.Bench;

/// <summary>Checks that a truck fits through every street of every tile, and round the corners of many routes across the city.</summary>
static class LaneReport
{
    const int Routes = 300, Examples = 12;

    public static void Run()
    {
        foreach (var city in MapCity.All)
        {
            CityTile[] tiles = [.. CityTile.All.Where(t => t.City == city.Name)];
            using var survey = new LaneSurvey(tiles);
            var metres = AddDrives(tiles, survey.Drives);
            survey.Run();
            Figures.Note(
                $"{city.Name}: {tiles.Length} tiles, {survey.Houses} houses, {survey.Things} things, {survey.Crossings} street ends at borders, "
                + $"{metres / 1000:F0} km of drives");
            Show($"{city.Name}: houses and props in lanes", survey.ObstaclesInLanes);
            Show($"{city.Name}: streets that end at a tile's border", survey.BrokenOff);
            // The factor 100.0 makes this a floating-point division, so 1 house left out of 300
            // gives 0.33 instead of 0.
            Figures.Show($"{city.Name}: houses that were left out because of lanes", 100.0 * survey.HousesLeftOut / survey.Houses, 5, "%");
        }
    }

    static void Show(string what, List<string> faults)
    {
        // The figure counts all faults, even though only the first few are listed below it.
        Figures.Show(what, faults.Count, 0, "");
        foreach (var fault in faults.Take(Examples))
            Figures.Note(fault);
    }

    /// <summary>Adds routes between places in the half of the tiles with the most map data, as the autopilot drives them.</summary>
    static float AddDrives(CityTile[] tiles, MeasuredLines drives)
    {
        var services = new BuiltInServices();
        // The fixed seed repeats the same choices in every run, so that results can be compared.
        var random = new Random(1);
        var metres = 0f;
        // The half is rounded down, so 5 tiles leave 2 to choose from, and a city needs at least
        // two tiles.
        CityTile[] full = [.. tiles.OrderByDescending(t => t.Packed.Length).Take(tiles.Length / 2)];
        for (var i = 0; i < Routes; i++)
        {
            using var answer = JsonDocument.Parse(
                services.Answer(new($"https://built-in/ors/v2/directions/driving-car?start={Place()}&end={Place()}")).Body);
            // An answer without a route is skipped and not replaced, so fewer than 300 drives may
            // be added.
            if (!answer.RootElement.TryGetProperty("features", out var found))
                continue;
            Vector3[] route = [.. found[0].GetProperty("geometry").GetProperty("coordinates").EnumerateArray()
                .Select(position => TileData.Origin.ToScene(MapFeature.Coordinate(position)))];
            var line = new DrivingLine(route, RoadConstants.roadWidth / 4);
            drives.AddLine([.. Enumerable.Range(0, line.Count).Select(k => line[k])]);
            metres += line.Length;
        }
        return metres;

        string Place()
        {
            var tile = full[random.Next(full.Length)];
            var (latitude, longitude) =
                WebMercator.TileToDegrees(tile.Column, tile.Row, random.Next(WebMercator.TileExtent), random.Next(WebMercator.TileExtent));
            // Longitude comes first, because the directions request takes its positions in that
            // order.
            return $"{longitude},{latitude}";
        }
    }
}
