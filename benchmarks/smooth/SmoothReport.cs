using Streethaul.Driving;
using Streethaul.Entities;
using Streethaul.Shell;

namespace Streethaul.Bench;

/// <summary>
/// Measures every frame on the road while the autopilot drives job after job, with sound, pictures and draw calls, as on a machine
/// with a fast graphics card.
/// </summary>
static class SmoothReport
{
    const double ScreenFrame = 1000 * TimedGame.FrameSeconds;
    const int SystemsShown = 8;

    /// <summary>How many frames may be late in ten minutes.</summary>
    const double MostLate = 5;

    /// <summary>Per second. Cars, people and new streets need memory, but so little that its collection isn't noticed.</summary>
    const double MostKilobytes = 300;

    public static void Run()
    {
        foreach (var city in (eLocation[])[eLocation.Copenhagen, eLocation.Aarhus])
        {
            using var game = new TimedGame("--quality", "2");
            game.MoveTo(city);
            var frames = Drive(game, Figures.Minutes(10));
            Figures.Note($"{LocationData.Location_GetDefinition(city)?.locationName}, {Figures.Minutes(10)} minutes on the road");
            ShowTimes(frames);
            ShowRoads(frames);
            ShowMachine(frames);
            ShowPauses(frames);
            ShowMemory(frames, game, "on the road");
            ShowSystems(frames, game);
            ShowStanding(game);
        }
    }

    static FrameCost[] Drive(TimedGame game, double minutes)
    {
        if (!TimedGame.IsOnRoad)
            game.PlayUntil(static () => TimedGame.IsOnRoad);
        game.Costs.Forget();
        var frames = new FrameCost[(int)(minutes * 60 / TimedGame.FrameSeconds)];
        for (var i = 0; i < frames.Length; i++)
        {
            if (!TimedGame.IsOnRoad)
                game.PlayUntil(static () => TimedGame.IsOnRoad);
            frames[i] = game.Frame(hurries: true) with { RoadsChange = game.Host.Service<ITrafficRoads>() is { InProgress: true } };
        }
        return frames;
    }

    static void ShowTimes(FrameCost[] frames)
    {
        var whole = frames.Select(f => f.Whole).ToArray();
        Figures.Show("the main thread's part of the median frame", Figures.Median(whole), 4, "ms");
        Figures.Tell("  of one in a hundred", Figures.Percentile(whole, 99), "ms");
        var late = frames.Where(f => f.Whole > ScreenFrame).ToArray();
        Figures.Show(
            "frames in ten minutes that are too late for a screen of 60 Hz",
            Math.Round(late.Length * 10 / Figures.Minutes(10)),
            MostLate,
            "");
        foreach (var frame in late.OrderByDescending(f => f.Whole).Take(SystemsShown))
            Figures.Tell(
                $"  after {TimeOf(frame):F0} s",
                frame.Whole,
                "ms",
                $"{frame.Pause:F1} collecting, {frame.Work:F1} working, drawing {frame.Drawing.Causes}");
        Figures.Show("longest piece of work on the main thread, without drawing", frames.Max(f => f.Largest.Work),
            Math.Round(ScreenFrame / 5, 2), "ms");
        foreach (var frame in frames.OrderByDescending(f => f.Largest.Work).DistinctBy(f => f.Largest.By).Take(SystemsShown))
            Figures.Tell($"  {FrameCosts.NameOf(frame.Largest.By)}, after {TimeOf(frame):F0} s", frame.Largest.Work, "ms",
                frame.Largest.Causes);

        double TimeOf(FrameCost frame) => Array.IndexOf(frames, frame) * TimedGame.FrameSeconds;
    }

    /// <summary>Prints the time for the roads of tiles, which are added and removed while the truck drives.</summary>
    static void ShowRoads(FrameCost[] frames)
    {
        var changing = frames.Where(f => f.RoadsChange).Select(f => f.Roads).ToArray();
        Figures.Show("time to add and remove the traffic's roads in one frame", frames.Max(f => f.Roads), 3, "ms");
        Figures.Tell(
            "  median",
            Figures.Median(changing),
            "ms",
            $"of {changing.Length}, 99th percentile {Figures.Percentile(changing, 99):F2} ms");
        var longest = 0;
        var running = 0;
        foreach (var frame in frames)
            longest = Math.Max(longest, running = frame.RoadsChange ? running + 1 : 0);
        Figures.Show("time until all roads of a tile are added or removed", longest * TimedGame.FrameSeconds, 5, "s");
    }

    /// <summary>
    /// On a shared machine any work is delayed now and then. To measure by how much, this repeats a fixed calculation for as long as the
    /// work of all frames took.
    /// </summary>
    static void ShowMachine(FrameCost[] frames)
    {
        var numbers = Enumerable.Range(0, 1 << 18).Select(i => (float)i).ToArray();
        var times = new List<double>();
        var left = frames.Sum(f => f.Work);
        for (; left > 0; left -= times[^1])
        {
            var start = ThreadClock.Milliseconds;
            for (var i = 1; i < numbers.Length; i++)
                numbers[i] = (numbers[i] + numbers[i - 1]) / 2;
            times.Add(ThreadClock.Milliseconds - start);
        }
        Figures.Tell("  for comparison: longest delay of a fixed piece of work on this machine", times.Max() - Figures.Median(times), "ms");
    }

    static void ShowPauses(FrameCost[] frames)
    {
        var pauses = frames.Select(f => f.Pause).Where(pause => pause > 0).ToArray();
        if (pauses.Length == 0)
            return;
        Figures.Show("longest pause for garbage collection in a frame", pauses.Max(), Math.Round(ScreenFrame, 2), "ms");
        Figures.Tell("  median", Figures.Median(pauses), "ms", $"of {pauses.Length}");
    }

    /// <summary>Prints the memory that the game allocates while the truck stands, when only cars and people are created.</summary>
    static void ShowStanding(TimedGame game)
    {
        game.StopOnRoad();
        Drive(game, minutes: 0.25);
        ShowMemory(Drive(game, minutes: 0.5), game, "while the truck stands");
    }

    /// <summary>Prints what was allocated over the whole time, also for things that have been removed since.</summary>
    static void ShowMemory(FrameCost[] frames, TimedGame game, string when)
    {
        var seconds = frames.Length * TimedGame.FrameSeconds;
        Figures.Show($"allocated by the main thread in a second {when}", frames.Sum(f => f.Bytes) / 1e3 / seconds, MostKilobytes, "kB");
        foreach (var (who, share) in game.Costs.Shares.OrderByDescending(taker => taker.Value.Bytes).Take(SystemsShown))
            Figures.Tell($"  {FrameCosts.NameOf(who)}", share.Bytes / 1e3 / seconds, "kB");
    }

    static void ShowSystems(FrameCost[] frames, TimedGame game)
    {
        var systems = game.Costs.Shares.Where(taker => taker.Key is Type type && type.IsSubclassOf(typeof(EntitySystem))).ToArray();
        Figures.Tell(
            "the city's systems in the average frame",
            systems.Sum(s => s.Value.Milliseconds) / frames.Length,
            "ms",
            $"{systems.Length} systems");
        foreach (var (who, share) in systems.OrderByDescending(system => system.Value.Milliseconds).Take(SystemsShown))
            Figures.Tell($"  {FrameCosts.NameOf(who)}", share.Milliseconds / frames.Length, "ms");
    }
}
