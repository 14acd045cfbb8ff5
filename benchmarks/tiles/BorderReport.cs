using Streethaul.Driving;
using Streethaul.Engine;
using Streethaul.Shell;

namespace Streethaul.Bench;

/// <summary>
/// Checks that the player can't notice the borders of tiles: cars and people cross them, and none disappears or turns round there. Then
/// adds and removes the roads of tiles at random.
/// </summary>
static class BorderReport
{
    public static void Run()
    {
        foreach (var city in (eLocation[])[eLocation.Copenhagen, eLocation.Aarhus])
        {
            using var game = new TimedGame("--quality", "0");
            game.MoveTo(city);
            TakeOnlyJobsAcrossBorders(game.Host);
            if (!TimedGame.IsOnRoad)
                game.PlayUntil(static () => TimedGame.IsOnRoad);
            var watch = new BorderWatch(game.Host);
            // Only time near a border counts, and some jobs don't lead to one.
            var left = (int)(Figures.Minutes(10) * 60 / TimedGame.FrameSeconds);
            for (var i = 0; left > 0; i++)
            {
                if (!TimedGame.IsOnRoad)
                {
                    game.PlayUntil(static () => TimedGame.IsOnRoad);
                    watch.Forget();
                }
                game.Frame(hurries: true);
                if (i % BorderWatch.FramesPerUpdate == 0)
                    watch.Update();
                if (watch.IsNearBorder)
                    left--;
            }
            Figures.Note(
                $"{LocationData.Location_GetDefinition(city)?.locationName}, {Figures.Minutes(10)} minutes near the borders of tiles");
            watch.Show();
        }
        using var drive = new RoadsAtRandom();
        drive.Run(Figures.Minutes(10));
        drive.Show();
    }

    /// <summary>
    /// Makes the pilot take only jobs that lead across a border. There are few of them, so it renews the offers until there is one.
    /// </summary>
    static void TakeOnlyJobsAcrossBorders(Host host)
    {
        host.FindAll<CompanyPilot>().Single().canTake = static job => job.allRouteTileIDs is { Length: > 1 };
        host.FindAll<ScreenWatch>().Single().patience = TimeSpan.FromMinutes(10);
    }
}
