using System.Text.Json;
using Streethaul.Engine;
using Streethaul.Features;
using Streethaul.Tests.Tiles;
using Streethaul.Tiles;
using Streethaul.VectorTiles;

namespace Streethaul.Bench;

/// <summary>
/// What each stage of the densest tile costs on one worker. The unit is the time that the JSON reader needs for the tile's
/// text, so that the figures hold for any machine.
/// </summary>
static class TileReport
{
    const double MostForText = 1, MostForStreets = 3, MostForMappings = 10;

    public static void Run()
    {
        using var host = new Host();
        var city = CityTile.Densest;
        string Text() => MapboxToGeoJsonOptimized.ToGeoJson(VectorTile.Read(city.Packed), MappingConstants.ZOOM_LEVEL, (ulong)city.Column, (ulong)city.Row, 0);
        var text = Text();
        var unit = Stopwatches.Median(() => JsonDocument.Parse(text).Dispose());
        Console.WriteLine($"{city.Column}/{city.Row}: {text.Length} characters of GeoJSON, read in {unit:F1} ms = 1 unit");
        Console.WriteLine($"{"decode and write the text",-64}{Stopwatches.Median(() => Text()) / unit,7:F2}  (at most {MostForText})");

        var (mappings, streets, all) = (0d, 0d, 0d);
        foreach (var (title, isMapping, isStreet, milliseconds, bytes) in Stages(city))
        {
            Console.WriteLine($"{title,-64}{milliseconds / unit,7:F2}{bytes / 1e6,8:F1} MB");
            if (isMapping) mappings += milliseconds / unit;
            if (isStreet) streets += milliseconds / unit;
            all += milliseconds / unit;
        }
        Console.WriteLine($"{"streets",-64}{streets,7:F2}  (at most {MostForStreets})");
        Console.WriteLine($"{"mappings",-64}{mappings,7:F2}  (at most {MostForMappings})");
        Console.WriteLine($"{"everything",-64}{all,7:F2}");
        Console.WriteLine($"kept by one tile: {Kept() / 1e6:F0} MB");
    }

    /// <summary>The median of several runs over a fresh tile each, for stages change what they read.</summary>
    static IEnumerable<(string Title, bool IsMapping, bool IsStreet, double Milliseconds, long Bytes)> Stages(CityTile city)
    {
        const int runs = 9;
        var titles = new List<(string, bool, bool)>();
        var (times, bytes) = (new List<double[]>(), new List<long>());
        for (var run = -2; run < runs; run++)
        {
            var stage = 0;
            using var tile = city.Open();
            using var routine = TileRoutineOperations.GetRoutineData(eTileRoutine.StandardVisualization).Clone();
            foreach (var mapping in routine.tileMappings) Measure(mapping.MappingHeader, true, mapping is LineMapping, () => tile.Collect(mapping));
            foreach (var (number, steps) in routine.singlePassProcessingStepsLookup)
                foreach (var step in steps)
                    Measure($"{number} {step.StepTitle}", false, step is TileSplitLines or TileJunctions or TileRoadCreation || number == 0 && step is TileNeighborSnapshotProcessing, () => tile.Process(step));

            void Measure(string title, bool isMapping, bool isStreet, Action work)
            {
                if (stage == titles.Count)
                {
                    titles.Add((title, isMapping, isStreet));
                    times.Add(new double[runs]);
                    bytes.Add(0);
                }
                var before = GC.GetAllocatedBytesForCurrentThread();
                var milliseconds = Stopwatches.Once(work);
                bytes[stage] = GC.GetAllocatedBytesForCurrentThread() - before;
                if (run >= 0) times[stage][run] = milliseconds;
                stage++;
            }
        }
        for (var i = 0; i < titles.Count; i++)
        {
            Array.Sort(times[i]);
            yield return (titles[i].Item1, titles[i].Item2, titles[i].Item3, times[i][runs / 2], bytes[i]);
        }
    }

    static long Kept()
    {
        using var host = new Host();
        var before = GC.GetTotalMemory(forceFullCollection: true);
        CityTile.Densest.Build();
        return GC.GetTotalMemory(forceFullCollection: true) - before;
    }
}
