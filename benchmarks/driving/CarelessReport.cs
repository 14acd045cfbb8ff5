using Streethaul.Engine;
using Streethaul.Shell;
using Streethaul.Tiles;

namespace Streethaul.Bench;

/// <summary>
/// Whether a truck gets stuck at what stands beside the streets. ONLY=Astana picks a city, MINUTES=2 is enough for a first look.
/// </summary>
static class CarelessReport
{
    const float LongestHold = 10;

    public static void Run()
    {
        foreach (var (city, location) in ((string, eLocation)[])[("Astana", eLocation.Copenhagen), ("Montevideo", eLocation.Aarhus)])
            if (Figures.IsWanted(city))
                Drive(city, location);
    }

    static void Drive(string city, eLocation location)
    {
        using var evening = new Evening(location, seed: 1, xp: 0);
        List<(float Seconds, string Place)> held = [];
        var seconds = 0f;
        var towed = 0;
        while (seconds < Figures.Minutes(10) * 60)
        {
            CarelessDriver? driver = null;
            evening.PlayJob(onPreparedRoute: false, () =>
            {
                if (!TimedGame.IsOnRoad)
                    return;
                driver ??= new CarelessDriver(evening.Host);
                driver.Drive(Evening.FrameTime);
                seconds += Evening.FrameTime;
                if (seconds >= Figures.Minutes(10) * 60)
                    MissionVisualizationManager.instance!.TerminateMission(eMissionTerminationTrigger.PlayerManualTrigger);
            });
            if (driver is null)
                throw new InvalidOperationException("The game is stuck.");
            held.AddRange(driver.Held);
            towed += driver.TimesTowed;
            driver.Dispose();
        }
        Figures.Note($"{city}, {seconds:0} s");
        var longest = held.Max(hold => hold.Seconds);
        Figures.Show("the longest time in which the truck got nowhere, forwards or backwards", longest, LongestHold, "s");
        Figures.Tell("times that it was held for five seconds or more", held.Count(hold => hold.Seconds >= 5), "");
        Figures.Tell("times that it had to be towed", towed, "");
        foreach (var (time, place) in held.OrderByDescending(hold => hold.Seconds).Take(5))
            Figures.Note($"    {time:0.0} s at {place}");
    }
}
