using Streethaul.Content;
using Streethaul.Desktop;
using Streethaul.Driving;
using Streethaul.Engine;
using Streethaul.Shell;
using Streethaul.Visual;

namespace Streethaul.Bench;

/// <summary>
/// Checks the city around a camera that stands still, around one that moves through the streets at 90 km/h, and around a truck that does
/// job after job. Each drive takes ten minutes of game time. MINUTES=2 makes them shorter, and ONLY=astana or ONLY=jobs selects some of
/// them.
/// </summary>
static class CityReport
{
    /// <summary>The graphics level at which the city is built most slowly in relation to the view distance.</summary>
    const int Low = 1;

    /// <summary>The graphics level with the longest view distance.</summary>
    const int High = 3;

    static float Seconds => 60 * (float)Figures.Minutes(10);

    public static void Run()
    {
        using var window = new GameWindow("Benchmark", 1280, 720, isHidden: true);
        foreach (var (name, location) in ((string, eLocation)[])[("astana", eLocation.Copenhagen), ("montevideo", eLocation.Aarhus)])
        {
            Drive($"{name}, standing", High, run => Stand(run, $"{name}-centre"));
            Drive($"{name}, rushing, low quality", Low, run => DriveFast(run, $"{name}-centre"));
            Drive($"{name}, rushing, high quality", High, run => DriveFast(run, $"{name}-centre"));
            Drive($"{name}, jobs, low quality", Low, run => DoJobs(run, location));
        }

        void Drive(string title, int quality, Action<CityRun> drive)
        {
            if (!Figures.IsWanted(title))
                return;
            Figures.Note($"{title}");
            using var run = new CityRun(window, quality);
            drive(run);
            Figures.Show("errors in the log", run.Host.LogLines.Errors.Count(), 0, "");
            foreach (var error in run.Host.LogLines.Errors.Take(3))
                Figures.Note($"{error}");
        }
    }

    /// <summary>Measures the city around a camera that stands still. Only the city, its light and its weather are left running.</summary>
    static void Stand(CityRun run, string view)
    {
        var tiles = LoadCity(run, view);
        tiles.Enabled = false;
        run.Host.FindAll<DayTimeCycleController>().Single().debug = false;
        for (var frame = 0; frame < 600; frame++)
            run.Step();
        run.Costs.Forget();
        var frames = Enumerable.Range(0, 1200).Select(_ => run.Step()).ToList();
        Figures.Show("the city's share of a frame", 100 * frames.Average(f => f.Work) / (1000 * run.FrameTime), 3, "%");
        Figures.Show($"allocated in {frames.Count} frames", frames.Sum(f => f.Bytes), 0, "B");
        foreach (var (who, share) in run.Costs.Shares.Where(taker => taker.Value.Bytes > 0))
            Figures.Note($"  {share.Bytes} by {FrameCosts.NameOf(who)}");
        Figures.Show("a frame with its picture and drawing calls", Figures.Median(frames.Select(f => f.Work + f.Drawing.Work)), 4, "ms");
        Figures.Show("draw calls", run.DrawCalls, 400, "");
    }

    static void DriveFast(CityRun run, string view)
    {
        LoadCity(run, view);
        PilotSettings.Of(run.Host).IsOn = true;
        var watch = new PictureWatch(run);
        while (watch.Seconds < Seconds)
            watch.Step();
        watch.Report();
    }

    static TilesAround LoadCity(CityRun run, string view)
    {
        run.Host.DefineScene("ahead", scene => CityScene.Fill(scene, CityView.All[view] with { LooksAhead = true }));
        run.Host.Load("ahead");
        var tiles = run.Host.FindAll<TilesAround>().Single();
        while (!tiles.IsBuilt)
            run.Step();
        return tiles;
    }

    /// <summary>
    /// Plays job after job. If no second job has begun after the usual time, the drive goes on until one begins, up to three times as long.
    /// </summary>
    static void DoJobs(CityRun run, eLocation location)
    {
        PilotSettings.Of(run.Host).IsOn = true;
        run.Host.Load(Scenes.Title);
        while (Game.Instance is not { initialized: true })
            run.Step();
        var player = Game.Instance.Player;
        while (player.playerCacheData.missionValidationRunning)
            run.Step();
        player.GeneralOperations.Player_UnlockLocation(location);
        player.GeneralOperations.Player_ChangeLocation(location);

        var watch = new PictureWatch(run);
        while (watch.Seconds < Seconds || watch.Drives < 2 && watch.Seconds < 3 * Seconds)
            watch.Step();
        watch.Report();
        Figures.AtLeast("jobs in a row", watch.Drives, 2, "");
    }
}
