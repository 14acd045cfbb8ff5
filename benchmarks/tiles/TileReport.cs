/*
 * Times the stages that turn a packed vector tile into processed features, and compares the
 * results with limits. Stages repeats the whole sequence and gathers the times of a stage in one
 * Stage object, and Run sums these up by kind. Each time is divided by that of parsing the tile's
 * JSON text in the same run, so the parsing has to stay the first stage. Kept then measures
 * memory, and Drive reports frame times, waits and memory growth for each city.
 */
using System.Numerics;
using System.Text.Json;
using Streethaul.Engine;
using Streethaul.Features;
using Streethaul.Maps;
using Streethaul.Tiles;
using Streethaul.VectorTiles;

namespace Streethaul.Bench;

/// <summary>
/// Measures each stage of building the densest tile on one thread. The unit is the time that the JSON reader needs for the tile's text, so
/// that the limits hold on any machine.
/// </summary>
static class TileReport
{
    public static void Run()
    {
        var city = CityTile.Densest;
        var stages = Stages(city, 0);
        var unit = Figures.Median(stages[0].Milliseconds);
        using var text = Write(city);
        Figures.Note($"{city.Column}/{city.Row}: {text.Written.Length} bytes of GeoJSON, read in {unit:F1} ms = 1 unit");
        Figures.Show(stages[1].Title, stages[1].Units, 1, "u");
        foreach (var stage in stages[2..])
            Figures.Tell(stage.Title, stage.Units, "u", $"{stage.Bytes / 1e6:F1} MB");
        // A LineMapping is marked as a street and as a mapping, so its time is part of this sum
        // and of the next one.
        Figures.Show("streets", stages.Where(s => s.IsStreet).Sum(s => s.Units), 3, "u");
        Figures.Show("all mappings with the meshes of buildings", stages.Where(s => s.IsMapping).Sum(s => s.Units), 10, "u");
        // Each call divides by its own reading times. Sums of 13 u far away and 10 u at the origin
        // would give 1.3.
        Figures.Show("everything 30 km from the origin, relative to the same at the origin",
            Stages(city, 30_000).Sum(s => s.Units) / stages.Sum(s => s.Units), 1.3, "x");
        Figures.Show("memory of the tile", Kept() / 1e6, 30, "MB");
        foreach (var map in MapCity.All)
            Drive(map, unit);
    }

    static void Drive(MapCity city, double unit)
    {
        using var drive = new CityDrive(city);
        Figures.Show($"{city.Name}: longest frame of the main thread during a drive", drive.LongestFrame / unit, 0.2, "u");
        Figures.Show($"{city.Name}: longest wait for three complete tiles", drive.LongestWait, 10, "s");
        Figures.Show($"{city.Name}: memory at the end, relative to the beginning", drive.MemoryGrowth, 1.1, "x");
        Figures.Note(
            $"{city.Name}: at most {drive.MostMemory / 1e6:F0} MB with nine tiles, garbage collector's pauses up to {drive.LongestPause:F0} ms");
    }

    static TextBytes Write(CityTile city) =>
        MapboxToGeoJsonOptimized.Write(VectorTile.Read(city.Packed), MappingConstants.ZOOM_LEVEL, (ulong)city.Column, (ulong)city.Row, 0);

    sealed record Stage(string Title, bool IsMapping, bool IsStreet)
    {
        public readonly List<double> Milliseconds = [], OfReading = [];
        public long Bytes;

        /// <summary>Time as a multiple of the time that reading the tile's text took in the same run.</summary>
        public double Units => Figures.Median(OfReading);
    }

    /// <summary>
    /// Runs all stages several times, and returns them with their times. Each run uses a new tile, because stages change their input.
    /// Reading the text is the first stage.
    /// </summary>
    /// <param name="metres">How far the tile lies from the scene's origin.</param>
    static List<Stage> Stages(CityTile city, float metres)
    {
        const int runs = 11;
        using var written = Write(city);
        var stages = new List<Stage>();
        var text = written.ToString();
        Stopwatches.WarmUp(Run);
        // The stages found while warming up are kept, but their times are dropped so that they
        // don't count in the medians.
        foreach (var stage in stages)
        {
            stage.Milliseconds.Clear();
            stage.OfReading.Clear();
        }
        for (var i = 0; i < runs; i++)
            Run();
        return stages;

        void Run()
        {
            using var host = new Host();
            TileData.SetReferencePoint(SceneOrigin.TileCenter(city.Column, city.Row) + new Vector3(metres, 0, metres), "");
            using var tile = city.Open();
            using var routine = TileRoutineOperations.GetRoutineData(eTileRoutine.StandardVisualization).Clone();
            // Position in the list of stages that all runs share. It starts at 0 in each run, so
            // every run must measure the same stages in the same order, or times would be added to
            // the wrong stage.
            var next = 0;
            Measure(new("read the text", false, false), () => JsonDocument.Parse(text).Dispose());
            Measure(new("decode and write the text, ready to be read", false, false), () => Write(city).Dispose());
            foreach (var mapping in routine.tileMappings)
                Measure(new(mapping.MappingHeader, true, mapping is LineMapping), () => tile.Collect(mapping));
            // MakeMeshes joins its three checks with & instead of &&, so all three meshes are
            // asked for, even if the first one failed. Otherwise, the work for the others would be
            // missing from the time.
            Measure(new("meshes of all buildings, which the game makes for those it shows", true, false),
                () => MakeMeshes(tile.Tile.GetFeatures<BuildingPolygon>(BuildingPolygon.Slot)!));
            foreach (var (number, steps) in routine.singlePassProcessingStepsLookup)
                foreach (var step in steps)
                    Measure(new($"{number} {step.StepTitle}", false, IsStreet(number, step)), () => tile.Process(step));

            void Measure(Stage stage, Action work)
            {
                // Only the first pass adds stages. Later ones find an entry at this position, use
                // it and drop the object that was passed in.
                if (next == stages.Count)
                    stages.Add(stage);
                stage = stages[next++];
                var bytes = GC.GetAllocatedBytesForCurrentThread();
                var start = ThreadClock.Milliseconds;
                work();
                stage.Milliseconds.Add(ThreadClock.Milliseconds - start);
                // The first stage is divided by its own newest time, which gives 1. If reading
                // took 20 ms and a later stage 30 ms in the same run, that stage gets 1.5.
                stage.OfReading.Add(stage.Milliseconds[^1] / stages[0].Milliseconds[^1]);
                stage.Bytes = GC.GetAllocatedBytesForCurrentThread() - bytes;
            }
        }
    }

    /// <returns>The number of buildings that got all three meshes.</returns>
    public static int MakeMeshes(IEnumerable<Feature> buildings) => buildings.Cast<BuildingPolygon>()
        .Count(static b => b.polygonMeshInfo_LOD0.success & b.polygonMeshInfo_LOD1.success & b.polygonMeshInfo_flat.success);

    /// <summary>
    /// &amp;&amp; binds tighter than ||, so the first three types count in any group, but the
    /// snapshot of neighbours only in group 0.
    /// </summary>
    static bool IsStreet(int group, IProcessing step) =>
        step is TileSplitLines or TileJunctions or TileRoadCreation || group == 0 && step is TileNeighborSnapshotProcessing;

    /// <summary>
    /// Both readings force a full collection, so garbage isn't counted. The tile is disposed before
    /// the second reading and the host after it, so what the host still holds is part of the
    /// difference.
    /// </summary>
    static long Kept()
    {
        using var host = new Host();
        var before = GC.GetTotalMemory(forceFullCollection: true);
        var city = CityTile.Densest;
        using (var tile = new TileAtOnce(city.Column, city.Row, city.Packed, Content.CityRecords.Tiles))
            tile.Build();
        return GC.GetTotalMemory(forceFullCollection: true) - before;
    }
}
