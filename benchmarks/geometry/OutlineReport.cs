/*
 * Makes two separate checks. Buildings times three stages on the densest tile and relates them to
 * parsing the same text as JSON. Outlines triangulates each outline once, prints the speed by
 * layer, and lists the outlines whose surface is wrong and the slowest one. Both take their times
 * from Time, in milliseconds, which Measure turns into seconds for the second check.
 */
using System.Text.Json;
using Streethaul.Features;
using Streethaul.Tiles;
using Streethaul.VectorTiles;

namespace Streethaul.Bench;

/// <summary>Measures the buildings of the densest tile, and checks the triangulation of all outlines of both cities.</summary>
static class OutlineReport
{
    /// <summary>
    /// A fraction of the area. The text of the figure in Outlines says 1 %, so the two must change
    /// together.
    /// </summary>
    const float MostError = 0.01f;

    sealed record Result(CityOutline Outline, MeshSurface Surface, double Seconds);

    public static void Run()
    {
        Buildings(CityTile.Densest);
        Outlines();
    }

    /// <summary>
    /// Measures the stages from the text of a tile to its buildings. They run in turn, so that a busy machine slows all of them alike. The
    /// times include the garbage collection that the stages cause.
    /// </summary>
    static void Buildings(CityTile city)
    {
        const int runs = 21;
        using var host = new Engine.Host();
        using var tile = city.Open();
        // The tile is turned into text once, before the timing, so that unpacking it belongs to
        // none of the stages.
        var text = MapboxToGeoJsonOptimized.ToGeoJson(
            VectorTile.Read(city.Packed),
            MappingConstants.ZOOM_LEVEL,
            (ulong)city.Column,
            (ulong)city.Row,
            0);
        var mapping = new BuildingsWithHolesMapping(BuildingPolygon.Slot);
        // Mapped once in advance, so that the middle stage starts from finished outlines and
        // leaves out reading them.
        var houses = tile.Map(mapping).Cast<BuildingPolygon>().ToList();
        (double Reading, double Describing, double Mapping) MeasureStages() => (Time(() => JsonDocument.Parse(text).Dispose()),
            Time(() => TileReport.MakeMeshes(houses.Select(CopyOf))), Time(() => TileReport.MakeMeshes(tile.Map(mapping))));
        Stopwatches.WarmUp(() => MeasureStages());
        var warm = Enumerable.Range(0, runs).Select(_ => MeasureStages()).ToList();
        Figures.Note(
            $"{city.Column}/{city.Row}: {houses.Count} buildings, its text read in {Figures.Median(warm.Select(t => t.Reading)):F1} ms");
        // The ratio is taken within each run and the median afterwards. A run at half speed, with
        // 120 ms to 20 ms instead of 60 to 10, still gives 6.
        Figures.Show(
            "all buildings from the text to three meshes each, relative to the JSON reader",
            Figures.Median(warm.Select(t => t.Mapping / t.Reading)),
            6,
            "x");
        Figures.Tell("  without reading their outlines from the text", Figures.Median(warm.Select(t => t.Describing / t.Reading)), "x");
    }

    /// <summary>
    /// Gives each run new polygons with their own list of points, instead of those that an earlier
    /// run has used. Select calls this as the houses are enumerated, so the copying counts as part
    /// of the stage.
    /// </summary>
    static BuildingPolygon CopyOf(BuildingPolygon house) =>
        new(new MapArea([.. house.featureWorldPoints], house.GetHoleWorldPoints(), house.tileCenter), house.renderHeight,
            house.minRenderHeight, house.colorString);

    static double Time(Action action)
    {
        var start = ThreadClock.Milliseconds;
        action();
        return ThreadClock.Milliseconds - start;
    }

    static void Outlines()
    {
        // ToList makes the measurements happen here, once. The queries below would otherwise
        // triangulate everything again.
        var results = CityOutlines.Tiles.SelectMany(CityOutlines.Read).Select(Measure).ToList();
        var seconds = results.Sum(r => r.Seconds);
        var triangles = results.Sum(r => r.Surface.Triangles);
        Figures.Note(
            $"{results.Count} outlines of both cities: {triangles} triangles, {triangles / seconds / 1e6:F1} million a second on one worker");
        foreach (var layer in results.GroupBy(r => r.Outline.Layer))
            Figures.Note($"{layer.Key,-14} {layer.Count(),7} outlines, {layer.Sum(r => r.Seconds),6:F2} s");
        var wrong = results.FindAll(r => r.Surface.Error > MostError);
        Figures.Show("outlines whose surface differs from their area by more than 1 %", wrong.Count, 0, "");
        foreach (var result in wrong.Take(20))
            Print(result);
        // Needs at least one outline, as MaxBy returns null for an empty list.
        var slowest = results.MaxBy(r => r.Seconds)!;
        Figures.Show("slowest outline", slowest.Seconds, 1, "s");
        Print(slowest);
    }

    /// <summary>
    /// The coordinates are added only for a wrong outline of fewer than 20 points, which still fits
    /// on a line. The slowest outline is printed by the same rule.
    /// </summary>
    static void Print(Result r) => Figures.Note(
        $"{r.Outline.Tile} {r.Outline.Layer}/{r.Outline.Class} {r.Outline.Ring.Length} points, {r.Surface.Error:P1} of the area wrong"
        + (r.Surface.Error > MostError && r.Outline.Ring.Length < 20
            ? "  " + string.Join(" ", r.Outline.Ring.Select(p => $"({p.X:F2}, {p.Y:F2})"))
            : ""));

    static Result Measure(CityOutline outline)
    {
        var surface = default(MeshSurface);
        // Time returns only the duration, so the action leaves its result in the captured
        // variable.
        var milliseconds = Time(() => surface = MeshSurface.Of(outline));
        return new Result(outline, surface, milliseconds / 1000);
    }
}
