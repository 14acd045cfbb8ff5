using System.Numerics;
using Streethaul.App;
using Streethaul.Engine;
using Streethaul.Sim.Samples.Demos;
using Streethaul.Splines.Examples;

namespace Streethaul.Bench;

/// <summary>Measures the most expensive moments of the demo scenes.</summary>
static class DemosReport
{
    const float FrameSeconds = 1 / 60f;

    public static void Run()
    {
        ReshapeTiles();
        MoveInstances(5_000);
        MoveInstances(50_000);
    }

    /// <summary>
    /// Measures clicks in the middle of a ring of streets. Each builds a crossroad, and its four neighbours turn into junctions.
    /// </summary>
    static void ReshapeTiles()
    {
        const int warmUp = 30, clicks = 40;
        using var host = Load("tile-editor");
        Play(host, 5);
        var placer = host.FindAll<RuntimeRoadTilePlacer>().Single();
        Cell corner = new(12, 12), middle = corner + Cell.One;
        foreach (var cell in new Cell(3, 3).From(corner))
            if (cell != middle)
                AddTile(cell);
        var times = new double[clicks];
        for (var i = -warmUp; i < clicks; i++)
        {
            var time = AddTile(middle);
            if (i >= 0)
                times[i] = time;
            Play(host, 0.3f);
            RemoveTile(middle);
            Play(host, 0.3f);
        }
        Figures.Tell("a frame in which a click changes five tiles", Figures.Median(times), "ms");
        Figures.Show("  the slowest", times.Max(), 16, "ms");

        double AddTile(Cell cell)
        {
            placer.SetPlacingType(PlacingType.Add);
            placer.SelectTile(placer.tileFactoryBase.GetTemplate(TemplateType.Default, 0)!);
            placer.UpdatePos(PlaceOf(cell));
            host.Step(FrameSeconds);
            var start = ThreadClock.Milliseconds;
            placer.AddSegment();
            host.Step(FrameSeconds);
            var time = ThreadClock.Milliseconds - start;
            placer.UnselectTile();
            return time;
        }

        void RemoveTile(Cell cell)
        {
            placer.SetPlacingType(PlacingType.Remove);
            placer.UpdatePos(PlaceOf(cell), Cell.One, null);
            placer.RemoveSegment();
        }

        Vector3 PlaceOf(Cell cell) => CellUtils.TileToWorld(cell, placer.tileGridBase.TileSize);
    }

    static void MoveInstances(int count)
    {
        const int frames = 60;
        using var host = Load("spline-swarm");
        var swarm = host.FindAll<InstanceHandler>().Single();
        swarm.limit = count;
        swarm.spawnSpeed = count / 10;
        Play(host, 5);
        var taker = new PictureTaker();
        var times = new double[frames];
        for (var i = 0; i < frames; i++)
            times[i] = Stopwatches.Once(() =>
            {
                host.Step(FrameSeconds);
                taker.Take(host);
            });
        Figures.Tell($"a frame with {count:N0} moving instances", Figures.Median(times), "ms");
    }

    static Host Load(string scene)
    {
        var host = new Host { Random = new SeededRandom(1) };
        StartScenes.Define(host);
        VisibleWorld.Of(host).WindowSize = new(1280, 720);
        host.Load(scene);
        return host;
    }

    static void Play(Host host, float seconds)
    {
        for (var time = 0f; time < seconds; time += FrameSeconds)
            host.Step(FrameSeconds);
    }
}
