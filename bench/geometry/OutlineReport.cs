/*
 * Checks triangulation by area: the triangles of a shape should cover as much as the shape itself.
 * Run measures the outlines of all tiles in parallel. Measure triangulates each surface and,
 * except for buildings, an inset of its bevelled outline, and Missing turns the difference in area
 * into a share. Run then prints totals, counts for each layer, up to 20 outlines that miss more
 * than 1% and the five slowest.
 */
using System.Diagnostics;
using System.Numerics;
using Streethaul.Geometry;
using Streethaul.Tests.Geometry;

namespace Streethaul.Bench;

/// <summary>Builds a surface and an inset for every outline of both cities and tells which ones fall short or take long.</summary>
static class OutlineReport
{
    const float InsetDistance = 3;

    sealed record Result(Outline Outline, int Points, float Missing, float InsetMissing, double Seconds);

    public static void Run()
    {
        var all = CityOutlines.Tiles.AsParallel().SelectMany(tile => CityOutlines.Read(tile).Select(Measure)).ToList();
        // Adds up the times of all parallel workers, so this is more than the time that passes on
        // the clock.
        var seconds = all.Sum(r => r.Seconds);
        Console.WriteLine($"{all.Count} outlines, {all.Sum(r => r.Points)} points, {seconds:F1} s on one worker, longest {all.Max(r => r.Seconds) * 1000:F0} ms");
        foreach (var layer in all.GroupBy(r => r.Outline.Layer))
            Console.WriteLine($"{layer.Key,-12} {layer.Count(),7}  surface missing {layer.Count(r => r.Missing > 0.01f),5}  inset missing {layer.Count(r => r.InsetMissing > 0.01f),5}");
        foreach (var r in all.Where(r => r.Missing > 0.01f || r.InsetMissing > 0.01f).Take(20)) Print(r);
        Console.WriteLine("slowest:");
        foreach (var r in all.OrderByDescending(r => r.Seconds).Take(5)) Print(r);
    }

    static void Print(Result r) => Console.WriteLine(
        $"{r.Outline.Tile} {r.Outline.Layer}/{r.Outline.Class} {r.Points} points, {r.Seconds * 1000:F1} ms, missing {r.Missing:P1} and {r.InsetMissing:P1}"
        + (r.Points < 20 ? "  " + string.Join(" ", r.Outline.Ring.Select(p => $"({p.X:F2}, {p.Y:F2})")) : ""));

    static Result Measure(Outline outline)
    {
        var start = Stopwatch.GetTimestamp();
        var polygon = new FlatPolygon(outline.Ring, []);
        var area = polygon.calculateArea();
        // Gives all rings the same direction before the steps that follow.
        if (polygon.signedArea > 0) polygon.reverse();
        polygon.calculateAccumulatedLengths();
        // A tenth of the length per point, kept from 0.5 to 5: a length of 200 with 10 points
        // gives 2, while 30 with 10 points gives 0.3, which is raised to 0.5.
        var length = Math.Clamp(polygon.componentLengths[0] * 0.1f / outline.Ring.Length, 0.5f, 5);
        var missing = Missing(area, polygon.points, polygon.triangulate());
        var insetMissing = 0f;
        if (outline.Layer != "building")
        {
            var cut = new Bevel(polygon, polygon.componentsToPoints([length])).finalize();
            var skeleton = new StraightSkeleton(cut, InsetDistance);
            insetMissing = Missing(cut.calculateArea(), skeleton.points, skeleton.triangulateFull());
        }
        return new Result(outline, outline.Ring.Length, missing, insetMissing, Stopwatch.GetElapsedTime(start).TotalSeconds);
    }

    static float Missing(float area, Vector2[] points, int[] triangles)
    {
        var covered = 0f;
        // Three indices form a triangle, and half the cross product of two of its sides is its
        // area. The absolute value makes the direction of the corners irrelevant.
        for (var i = 0; i < triangles.Length; i += 3)
            covered += Math.Abs(GeneralGeometry.cross(points[triangles[i + 1]] - points[triangles[i]], points[triangles[i + 2]] - points[triangles[i]])) / 2;
        // Too much counts like too little: for an area of 100, triangles covering 98 or 102 both
        // give 0.02. An empty shape gives 0 instead of a division by zero.
        return area > 0 ? MathF.Abs(covered - area) / area : 0;
    }
}
