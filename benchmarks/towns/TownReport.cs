/*
 * Builds the same town repeatedly, each time in a new host so that no run finds the scene of an
 * earlier one, and reports the median time. A separate host with a camera serves to count the draw
 * calls.
 */
using Streethaul.Content;
using Streethaul.Engine;

namespace Streethaul.Bench;

/// <summary>Measures how long it takes to build an authored town: placing and joining its roads, and drawing it.</summary>
static class TownReport
{
    const int Runs = 9;

    public static void Run()
    {
        var times = new double[Runs];
        for (var i = 0; i < Runs; i++)
        {
            using var host = new Host();
            times[i] = Stopwatches.Once(() => host.Load("Town", scene => TownScene.Build(scene)));
        }
        // The first run is told without a limit, but it is also one of the nine values of the
        // median.
        Figures.Tell("the first town, including compilation of the code", times[0], "ms");
        Figures.Show("generate, bake and draw a town", Figures.Median(times), 500, "ms");
        Figures.Show("draw calls of the town without its traffic", CountDrawCalls(), 40, "");
    }

    static int CountDrawCalls()
    {
        using var host = new Host();
        host.Load("Town", scene =>
        {
            TownScene.Build(scene);
            TownScene.AddCamera(scene);
        });
        // The picture is taken after one simulated frame.
        host.Step(0.02f);
        return new PictureTaker().Take(host).Views[^1].Runs.Count;
    }
}
