using Streethaul.Shell;

namespace Streethaul.Bench;

/// <summary>
/// Every frame on the road while the automatic player does job after job, with sound, picture and drawing calls, as on a machine
/// whose graphics card is never the one to wait for.
/// </summary>
static class SmoothReport
{
    const double ScreenFrame = 1000 * TimedGame.FrameSeconds;
    const int Named = 8;

    public static void Run()
    {
        foreach (var city in (eLocation[])[eLocation.Copenhagen, eLocation.Aarhus])
        {
            using var game = new TimedGame("--quality", "2");
            game.MoveTo(city);
            var frames = Drive(game, Figures.Minutes(10));
            Figures.Note($"{LocationData.Location_GetDefinition(city)?.locationName}, {Figures.Minutes(10)} minutes on the road");
            ShowTimes(frames);
            ShowMachine(frames);
            ShowPauses(frames);
            ShowMemory(frames);
            ShowStanding(game);
        }
    }

    static FrameCost[] Drive(TimedGame game, double minutes)
    {
        var frames = new FrameCost[(int)(minutes * 60 / TimedGame.FrameSeconds)];
        for (var i = 0; i < frames.Length; i++)
        {
            if (!TimedGame.IsOnRoad) game.PlayUntil(static () => TimedGame.IsOnRoad);
            frames[i] = game.Frame(hurries: true);
        }
        return frames;
    }

    static void ShowTimes(FrameCost[] frames)
    {
        var whole = frames.Select(f => f.Whole).ToArray();
        var shown = whole.Select(time => Math.Max(1, Math.Ceiling(time / ScreenFrame))).ToArray();
        Figures.Tell("the main thread's part of the median frame", Figures.Median(whole), "ms", $"99th percentile {Figures.Percentile(whole, 99):F2} ms");
        Figures.Show("frame time on a screen of 60 Hz: 99th percentile against the median", Figures.Percentile(shown, 99) / Figures.Median(shown), 1.99, "x");
        Figures.Tell("frames that come too late for that screen", shown.Count(pictures => pictures > 1), "", $"of {frames.Length}");
        Figures.Show("the longest piece of work on the main thread, but for the drawing", frames.Max(f => f.LargestPiece),
            Math.Round(ScreenFrame / 5, 2), "ms");
        foreach (var frame in frames.OrderByDescending(f => f.LargestPiece).DistinctBy(f => f.LargestBy).Take(Named))
            Figures.Tell($"  {FrameCosts.NameOf(frame.LargestBy)}", frame.LargestPiece, "ms",
                $"after {Array.IndexOf(frames, frame) * TimedGame.FrameSeconds:F0} s, {frame.Compiling:F1} ms of it compiling");
    }

    /// <summary>A shared machine holds up any work now and then. This tells by how much: the same sums, as often and as long as the frames.</summary>
    static void ShowMachine(FrameCost[] frames)
    {
        var numbers = Enumerable.Range(0, 1 << 18).Select(i => (float)i).ToArray();
        var (times, left) = (new List<double>(), frames.Sum(f => f.Work));
        for (; left > 0; left -= times[^1])
        {
            var start = ThreadClock.Milliseconds;
            for (var i = 1; i < numbers.Length; i++) numbers[i] = (numbers[i] + numbers[i - 1]) / 2;
            times.Add(ThreadClock.Milliseconds - start);
        }
        Figures.Tell("  to compare: the most that this machine added to a fixed piece of work", times.Max() - Figures.Median(times), "ms");
    }

    static void ShowPauses(FrameCost[] frames)
    {
        var pauses = frames.Select(f => f.Pause).Where(pause => pause > 0).ToArray();
        if (pauses.Length == 0) return;
        Figures.Show("the longest pause of the garbage collector in a frame", pauses.Max(), Math.Round(ScreenFrame, 2), "ms");
        Figures.Tell("  the median one", Figures.Median(pauses), "ms", $"of {pauses.Length}");
    }

    /// <summary>The whole game runs, with engine, clock and display, but the truck stands: every frame is a steady one.</summary>
    static void ShowStanding(TimedGame game)
    {
        game.PlayUntil(static () => TimedGame.IsOnRoad);
        game.Host.FindAll<Driving.Autopilot>().Single().Enabled = false;
        var truck = game.Host.FindAll<Driving.PalloweCarController>().Single();
        truck.OnAccelerate(0);
        truck.OnHandbrake(1);
        Drive(game, minutes: 0.25);
        var frames = Drive(game, minutes: 0.5);
        Figures.Show("bytes allocated in a frame while the truck stands, 99th percentile", Figures.Percentile(frames.Select(f => (double)f.Bytes), 99), 0, "B");
        ShowTakers(frames);
    }

    static void ShowTakers(FrameCost[] frames)
    {
        foreach (var taker in frames.Where(f => f.Bytes > 0).GroupBy(f => f.MostBytesBy).OrderByDescending(g => g.Count()).Take(Named))
            Figures.Tell($"  {FrameCosts.NameOf(taker.Key)}", taker.Count(), "", $"of {frames.Length} frames, {taker.Average(f => f.MostBytes):F0} bytes each");
    }

    /// <summary>New houses and streets need memory; a frame in which the truck only rolls on doesn't.</summary>
    static void ShowMemory(FrameCost[] frames)
    {
        var steady = frames.Where(f => f.IsSteady).ToArray();
        Figures.Tell("steady frames: nothing comes or goes", steady.Length, "", $"of {frames.Length}");
        Figures.Show("bytes allocated in a steady frame, 99th percentile", Figures.Percentile(steady.Select(f => (double)f.Bytes), 99), 0, "B");
        ShowTakers(steady);
        Figures.Tell("frames that would be steady, but begin or end an animation and allocate", frames.Count(f => f.IsCalm && !f.IsSteady && f.Bytes > 0), "");
        Figures.Tell("frames that allocate nothing, steady or not", 100.0 * frames.Count(f => f.Bytes == 0) / frames.Length, "%");
        Figures.Tell("allocated by the main thread in all frames", frames.Sum(f => f.Bytes) / 1e3 / (frames.Length * TimedGame.FrameSeconds), "kB", "a second");
    }
}
