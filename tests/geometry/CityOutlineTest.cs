using System.Diagnostics;
using Xunit;

namespace Streethaul.Tests.Geometry;

public class CityOutlineTest
{
    [Fact]
    public void Every_outline_of_both_cities_is_triangulated_quickly()
    {
        // Only two threads are used, because other tests wait for worker tasks at the same time.
        var faults = CityOutlines.Tiles.AsParallel().WithDegreeOfParallelism(2).SelectMany(CityOutlines.Read).Select(outline =>
        {
            var (error, seconds) = Measure(outline);
            // A busy machine may delay any outline once, but not three times in a row.
            for (var again = 0; again < 2 && seconds > 10; again++)
                (_, seconds) = Measure(outline);
            return error > 0.01f || seconds > 10
                ? $"{outline.Tile} {outline.Layer}, {outline.Ring.Length} points: {error:P1} wrong, {seconds:F1} s"
                : null;
        }).OfType<string>().ToList();
        Assert.Empty(faults);
        Assert.NotEmpty(CityOutlines.Tiles.SelectMany(CityOutlines.Read));
    }

    static (float Error, double Seconds) Measure(CityOutline outline)
    {
        var start = Stopwatch.GetTimestamp();
        return (MeshSurface.Of(outline).Error, Stopwatch.GetElapsedTime(start).TotalSeconds);
    }
}
