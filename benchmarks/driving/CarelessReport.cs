/*
 * Lets a CarelessDriver play one job after another in each wanted city, until enough time on the
 * road has been gathered, and then reports where the truck was held longest. One game serves all
 * jobs of a city, but each job gets its own driver, whose records are collected before it is
 * disposed.
 */
using Streethaul.Engine;
using Streethaul.Shell;
using Streethaul.Tiles;

namespace Streethaul.Bench;

/// <summary>
/// Checks whether a truck gets stuck at props beside the streets. ONLY=Astana selects a city, and MINUTES=2 is enough for a first look.
/// </summary>
static class CarelessReport
{
    const float LongestHoldSeconds = 10;

    public static void Run()
    {
        foreach (var (city, location) in ((string, eLocation)[])[("Astana", eLocation.Copenhagen), ("Montevideo", eLocation.Aarhus)])
            if (Figures.IsWanted(city))
                Drive(city, location);
    }

    static void Drive(string city, eLocation location)
    {
        using var game = new SelfPlayedGame(location, seed: 1);
        List<(float Seconds, string Place)> held = [];
        var seconds = 0f;
        var towed = 0;
        while (seconds < Figures.Minutes(10) * 60)
        {
            CarelessDriver? driver = null;
            game.PlayJob(onPreparedRoute: false, () =>
            {
                if (!TimedGame.IsOnRoad)
                    return;
                driver ??= new CarelessDriver(game.Host);
                driver.Drive(SelfPlayedGame.FrameTime);
                // Only frames on the road count, and in game time, so the loading between jobs
                // doesn't use up the minutes.
                seconds += SelfPlayedGame.FrameTime;
                // Ends the job early, since the loop outside checks the time only between jobs.
                if (seconds >= Figures.Minutes(10) * 60)
                    MissionVisualizationManager.instance!.TerminateMission(eMissionTerminationTrigger.PlayerManualTrigger);
            });
            // A job without a frame on the road adds no seconds, so the loop could go on for ever.
            if (driver is null)
                throw new InvalidOperationException("The game is stuck.");
            held.AddRange(driver.Held);
            towed += driver.TimesTowed;
            driver.Dispose();
        }
        Figures.Note($"{city}, {seconds:0} s");
        // Max throws on an empty list, but each job adds at least its unfinished last stretch.
        var longest = held.Max(hold => hold.Seconds);
        Figures.Show("longest time for which the truck was stuck", longest, LongestHoldSeconds, "s");
        Figures.Tell("times that it was stuck for five seconds or more", held.Count(hold => hold.Seconds >= 5), "");
        Figures.Tell("times that it was put back on the road", towed, "");
        foreach (var (time, place) in held.OrderByDescending(hold => hold.Seconds).Take(5))
            Figures.Note($"    {time:0.0} s at {place}");
    }
}
