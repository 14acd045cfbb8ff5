using System.Diagnostics;
using Streethaul.Tests.Geometry;

namespace Streethaul.Bench;

/// <summary>Builds the surface of every outline of both cities and tells which ones fall short or take long.</summary>
static class OutlineReport
{
    sealed record Result(Outline Outline, Surface Surface, double Seconds);

    public static void Run()
    {
        var results = CityOutlines.Tiles.SelectMany(CityOutlines.Read).Select(Measure).ToList();
        var (seconds, triangles) = (results.Sum(r => r.Seconds), results.Sum(r => r.Surface.Triangles));
        Console.WriteLine($"{results.Count} outlines of both cities: {triangles} triangles, {triangles / seconds / 1e6:F1} million a second on one worker");
        foreach (var layer in results.GroupBy(r => r.Outline.Layer))
            Console.WriteLine($"{layer.Key,-14} {layer.Count(),7} outlines, {layer.Count(r => r.Surface.Error > 0.01f)} without a whole surface, {layer.Sum(r => r.Seconds),6:F2} s");
        foreach (var r in results.Where(r => r.Surface.Error > 0.01f).Take(20)) Print(r);
        Console.WriteLine("slowest:");
        foreach (var r in results.OrderByDescending(r => r.Seconds).Take(5)) Print(r);
    }

    static void Print(Result r) => Console.WriteLine(
        $"  {r.Outline.Tile} {r.Outline.Layer}/{r.Outline.Class} {r.Outline.Ring.Length} points, {r.Seconds * 1000:F1} ms, {r.Surface.Error:P1} of the area wrong"
        + (r.Surface.Error > 0.01f && r.Outline.Ring.Length < 20 ? "  " + string.Join(" ", r.Outline.Ring.Select(p => $"({p.X:F2}, {p.Y:F2})")) : ""));

    static Result Measure(Outline outline)
    {
        var start = Stopwatch.GetTimestamp();
        var surface = Surface.Of(outline);
        return new Result(outline, surface, Stopwatch.GetElapsedTime(start).TotalSeconds);
    }
}
