/*
 * Plays a drive in each of two cities and, for two camera modes, prints the triangles of the
 * mirrored views as a percentage of those of the main view. Run starts a new game per city, and
 * Measure steps that same game, so the second mode goes on where the first one stopped.
 */
using Streethaul.Engine;
using Streethaul.Shell;
using Streethaul.Ui;

namespace Streethaul.Bench;

/// <summary>Compares the triangles of both mirrors with those of the main picture during a drive through each city.</summary>
static class MirrorReport
{
    const double MostPercent = 15;

    public static void Run()
    {
        foreach (var city in (eLocation[])[eLocation.Copenhagen, eLocation.Aarhus])
        {
            using var game = new TimedGame("--quality", "2");
            game.MoveTo(city);
            game.PlayUntil(static () => TimedGame.IsOnRoad);
            var hud = (UIDriveHud)Game.Instance.uiOperations.GetElement(eUIType.DriveHud)!;
            for (var i = 0; i < 3; i++)
                hud.CycleMirrors();
            foreach (var view in (eTruckCameraMode[])[eTruckCameraMode.Cockpit, eTruckCameraMode.Backview])
            {
                Game.Instance.truckGameplayOperations.ForceTruckCameraMode(view);
                Figures.Show(
                    $"{LocationData.Location_GetDefinition(city)?.locationName}, {view}: both mirrors",
                    Measure(game.Host),
                    MostPercent,
                    "%");
            }
        }
    }

    static double Measure(Host host)
    {
        var taker = new PictureTaker();
        double mirrors = 0, main = 0;
        // Lasts 60 * 0.5 = 30 s of game time unless MINUTES is set, and ends early when IsOnRoad
        // turns false.
        for (var time = 0f; time < 60 * Figures.Minutes(0.5) && TimedGame.IsOnRoad; time += TimedGame.FrameSeconds)
        {
            host.Step(TimedGame.FrameSeconds);
            var views = taker.Take(host).Views;
            mirrors += views.Where(view => view.IsMirrored).Sum(view => view.Triangles);
            main += views[^1].Triangles;
            // Worker tasks need real time to build the city.
            Thread.Sleep(2);
        }
        // Divides the sums of the whole drive: 12,000 mirrored triangles to 100,000 give 12.
        // Without the exception, mirrors that draw nothing would pass as 0 %.
        return mirrors > 0 ? 100 * mirrors / main : throw new InvalidOperationException("The mirrors drew nothing.");
    }
}
