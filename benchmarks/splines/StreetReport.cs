/*
 * Builds a curved street from four points and times three things: sampling the curve, bending the
 * street pieces laid along it, and a frame in which nothing changes. The steps build on each
 * other, as the pieces are placed by the length of the sampled curve.
 */
using System.Numerics;
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Splines;

namespace Streethaul.Bench;

/// <summary>
/// Measures how long it takes to build a street: sampling its curve, and bending its surface, which is done once when the truck comes near.
/// </summary>
static class StreetReport
{
    static readonly Vector3[] course = [new(0, 0, 0), new(10, 0, 60), new(60, 0, 90), new(150, 0, 80)];

    public static void Run()
    {
        using var host = new Host();
        var scene = host.Load("Bench", _ => { });
        var spline = scene.Create("Street").Add<Spline>();
        for (var i = 0; i < course.Length; i++)
        {
            // Each handle is a sixth of the way from the previous point to the next, so the curve
            // runs smoothly through the point. For the second one that is (60, 0, 90) / 6 = (10,
            // 0, 15). At both ends the point itself stands in for the missing neighbour.
            var handle = (course[Math.Min(i + 1, course.Length - 1)] - course[Math.Max(i - 1, 0)]) / 6;
            spline.AddSegment(new Segment(spline, course[i], course[i] + handle, course[i] - handle, Space.World));
        }
        Figures.Show($"sample a curve of {course.Length} points", Stopwatches.Median(spline.RebuildCache, 50), 1, "ms");

        var vertices = 0;
        // Pieces are placed by their middle, hence the start at half a length.
        for (var z = StreetPieces.Length / 2; z < spline.Length; z += StreetPieces.Length)
        {
            spline.CreateDeformation(scene.Create(CityTemplates.StreetPiece), new(0, 0, z), Quaternion.Identity);
            vertices += StreetPieces.Straight.Positions.Length;
        }
        host.Step(0.02f);
        // Measured around a single bend before the timed repetitions, and only for this thread.
        var allocated = GC.GetAllocatedBytesForCurrentThread();
        spline.DeformSplineObjectsNow();
        allocated = GC.GetAllocatedBytesForCurrentThread() - allocated;
        Figures.Show(
            $"bend {spline.Length:0} m of street, {vertices} vertices",
            Stopwatches.Median(spline.DeformSplineObjectsNow, 1000),
            2,
            "ms");
        Figures.Show("  allocated", allocated / 1024.0, 64, "KB");
        Figures.Show("a frame with an unchanged street", Stopwatches.Median(() => host.Step(0.02f), 200) * 1000, 50, "µs");
    }
}
