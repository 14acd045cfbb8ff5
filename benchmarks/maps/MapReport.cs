/*
 * Measures the map services from the first request to damaged input. Run begins with a single
 * route, then goes through the tiles and routes of each city, reads damaged tiles in parallel and
 * ends with a drive on BrokenTiles. Tiles are judged against JSON parsing of the same content, and
 * routes against PlainDijkstra, which serves as the reference for their cost.
 */
using System.Diagnostics;
using System.Text.Json;
using Streethaul.Maps;
using Streethaul.Tiles;
using Streethaul.VectorTiles;

namespace Streethaul.Bench;

/// <summary>Measures the built-in map services, and checks that damaged tiles can't harm the reader.</summary>
static class MapReport
{
    const int Pairs = 200, DamagedTiles = 100_000;
    static readonly string Cities = Path.Combine(AppContext.BaseDirectory, "cities");

    public static void Run()
    {
        // Has to stay first: after any other use of the services, their code would already be
        // compiled and the figure too low.
        FirstRoute();
        foreach (var city in MapCity.All)
        {
            Tiles(city);
            Routes(city);
        }
        Damage();
        using var drive = new BrokenTiles();
        drive.Run();
        drive.Show();
    }

    /// <summary>
    /// Elapsed time of a single call, without a warm-up. In Damage, this includes any wait for a
    /// free core.
    /// </summary>
    static double Milliseconds(Action action)
    {
        var start = Stopwatch.GetTimestamp();
        action();
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }

    static void FirstRoute() => Figures.Show(
        "first route after the start",
        Milliseconds(() =>
            new BuiltInServices().Answer(new("https://built-in/ors/v2/directions/driving-car?start=71.422,51.172&end=71.466,51.144"))),
        1000,
        "ms");

    static void Tiles(MapCity city)
    {
        var services = new BuiltInServices();
        var ratios = new List<double>();
        for (var column = city.FirstColumn; column <= city.LastColumn; column++)
            for (var row = city.FirstRow; row <= city.LastRow; row++)
            {
                var address = new Uri($"https://built-in/services/osm-vector/tiles/14/{column}/{row}.pbf");
                var text = MapboxToGeoJsonOptimized.ToGeoJson(
                    VectorTile.Read(services.Answer(address).Body),
                    14,
                    (ulong)column,
                    (ulong)row,
                    0);
                // Small tiles are left out, because their parsing time is too short to divide by
                // reliably.
                if (text.Length < 100_000)
                    continue;
                // The same services object has already answered this address for the text above,
                // so this times a repeated request.
                ratios.Add(Milliseconds(() => services.Answer(address)) / Milliseconds(() => JsonDocument.Parse(text).Dispose()));
            }
        Figures.Show($"{city.Name}: time to return a tile, relative to parsing its GeoJSON text", Figures.Median(ratios), 0.1, "x");
    }

    static void Routes(MapCity city)
    {
        var before = GC.GetTotalMemory(true);
        var roads = new CityRoads(Cities, city);
        // The fixed seed gives the same pairs of places in each run.
        var random = new Random(1);
        var times = new List<double>();
        var worst = 0.0;
        for (var i = 0; i < Pairs; i++)
        {
            var from = RandomPosition(city, random);
            var to = RandomPosition(city, random);
            Route? route = null;
            times.Add(Milliseconds(() => route = roads.Find(roads.Nearest(from), roads.Nearest(to))));
            // The plain search gets the start and goal that the route really has, so both costs
            // belong to the same task. Abs also catches a route that claims to be cheaper than the
            // reference.
            worst = Math.Max(worst, Math.Abs(route!.Cost - PlainDijkstra.Cost(roads.Network, route.Start, route.Goal)));
        }
        Figures.Show($"{city.Name}: a route between random places", Figures.Median(times), 5, "ms");
        Figures.Show($"{city.Name}: longest detour compared with a plain search", worst, 1e-6, "");
        Figures.Show($"{city.Name}: memory held", (GC.GetTotalMemory(true) - before) / 1e6, 60, "MB");
        // Without this, the collector could free the roads before the second reading of the
        // memory, since nothing uses them after the loop.
        GC.KeepAlive(roads);
    }

    /// <summary>
    /// The last tile reaches up to the next number, hence the + 1. For columns 100 to 101, the
    /// value lies from 100 to just under 102.
    /// </summary>
    static Position RandomPosition(MapCity city, Random random) => Position.FromTileUnits(
        (city.FirstColumn + random.NextDouble() * (city.LastColumn + 1 - city.FirstColumn)) * WebMercator.TileExtent,
        (city.FirstRow + random.NextDouble() * (city.LastRow + 1 - city.FirstRow)) * WebMercator.TileExtent);

    static void Damage()
    {
        var files = Directory.GetFiles(Cities, "*.pbf", SearchOption.AllDirectories).Select(File.ReadAllBytes)
            .Where(f => f.Length is > 1000 and < 20_000).ToArray();
        var slowest = new double[DamagedTiles];
        // Each tile has its own seed and its own place in the array. The threads therefore need no
        // lock, and tile i is damaged in the same way whatever order they run in.
        Parallel.For(0, DamagedTiles, i => slowest[i] = Milliseconds(() => DamagedTile.Read(files[i % files.Length], new Random(i))));
        Figures.Show($"slowest of {DamagedTiles:N0} damaged tiles", slowest.Max(), 1000, "ms");
    }
}
