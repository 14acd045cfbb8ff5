using Streethaul.Shell;

namespace Streethaul.Bench;

/// <summary>
/// Every frame on the road while the automatic player does job after job, with sound, picture and drawing calls. MINUTES=10
/// makes it so many minutes of driving in each city.
/// </summary>
static class SmoothReport
{
    const double ScreenFrame = 1000 * TimedGame.FrameSeconds, Named = 8;

    static double Minutes => double.TryParse(Environment.GetEnvironmentVariable("MINUTES"), out var minutes) ? minutes : 10;

    public static void Run()
    {
        foreach (var city in (eLocation[])[eLocation.Copenhagen, eLocation.Aarhus])
        {
            using var game = new TimedGame("--quality", "2");
            game.MoveTo(city);
            game.PlayUntil(static () => TimedGame.IsOnRoad);
            Console.WriteLine($"    {LocationData.Location_GetDefinition(city)?.locationName}, {Minutes} minutes on the road");
            Show(Drive(game));
        }
    }

    static FrameCost[] Drive(TimedGame game)
    {
        var frames = new FrameCost[(int)(Minutes * 60 / TimedGame.FrameSeconds)];
        for (var i = 0; i < frames.Length; i++)
        {
            game.Hurries = false;
            if (!TimedGame.IsOnRoad) game.PlayUntil(static () => TimedGame.IsOnRoad);
            game.Hurries = true;
            frames[i] = game.Frame();
        }
        return frames;
    }

    static void Show(FrameCost[] frames)
    {
        void Spread(string what, Func<FrameCost,double> f) { var s = frames.Select(f).Where(x => x > 0).Order().ToArray(); if (s.Length > 0) Console.WriteLine($"{what}: n {s.Length} median {s[s.Length/2]:F2} p99 {s[(int)(s.Length*.99)]:F2} p999 {s[(int)(s.Length*.999)]:F2} max {s[^1]:F2} over3.3: {s.Count(x => x > 3.33)}"); }
        Spread("work", f => f.Work); Spread("draw", f => f.Drawing); Spread("pause", f => f.Pause); Spread("jit", f => f.Compiling); Spread("bytes", f => f.Bytes);
        foreach (var f in frames.Index().OrderByDescending(f => f.Item.Work).Take(25))
            Console.WriteLine($"  at {f.Index / 60.0,6:F1} s {f.Item.Work,6:F1} ms {f.Item.LargestPiece,6:F1} {FrameCosts.NameOf(f.Item.LargestBy)} jit {f.Item.Compiling:F1} gc {f.Item.Pause:F1} {f.Item.Bytes/1000} kB");
        foreach (var f in frames.Index().OrderByDescending(f => f.Item.Drawing).Take(6))
            Console.WriteLine($"  draw at {f.Index / 60.0,6:F1} s {f.Item.Drawing,6:F1} ms jit {f.Item.Compiling:F1}");
        foreach (var g in frames.Where(f => f.Bytes > 0).GroupBy(f => f.MostBytesBy).OrderByDescending(g => g.Count()).Take(25))
            Console.WriteLine($"  {FrameCosts.NameOf(g.Key),-50} {g.Count(),6} frames {g.Sum(f => f.MostBytes)/1000,8} kB");
    }
}
