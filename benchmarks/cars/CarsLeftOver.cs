/*
 * Plays many short drives in a single game, so that remains would pile up, and counts them each
 * time the main menu is back. No world and no car hull may be left, while bodies are compared with
 * their number after the first drive. Each drive also adds the number of cars near the truck at
 * the moment the road appears.
 */
using Streethaul.Driving;
using Streethaul.Engine;
using Streethaul.Shell;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Bench;

/// <summary>Starts drive after drive, ends each after a few seconds, and searches the garage for remains of the city.</summary>
static class CarsLeftOver
{
    const int Drives = 20;
    const float SecondsPerDrive = 5;

    public static void Run()
    {
        using var game = new TimedGame("--quality", "2", "--city", "montevideo");
        var left = new List<string>();
        var near = new List<int>();
        var road = new CarsOnRoad();
        var firstBodies = 0;
        for (var drive = 1; drive <= Drives; drive++)
        {
            game.PlayUntil(static () => TimedGame.IsOnRoad);
            // CountNear only looks at the list that Update fills, so this has to come first.
            road.Update(game.Host.EntityWorld!.Entities, seconds: 0);
            near.Add(road.CountNear(game.Host.FindAll<PalloweCarController>().Single().Transform.Position));
            for (var time = 0f; time < SecondsPerDrive; time += TimedGame.FrameSeconds)
                game.Frame(hurries: true);
            MissionVisualizationManager.instance!.TerminateMission(eMissionTerminationTrigger.PlayerManualTrigger);
            game.PlayUntil(static () => TimedGame.Shows(eUIType.Main));
            var hulls = Count<CarEntityAdapter>(game.Host);
            var bodies = Count<Body>(game.Host);
            // The first drive sets the baseline: with 12 bodies after it and 15 after a later one,
            // 3 are reported.
            if (drive == 1)
                firstBodies = bodies;
            if (game.Host.EntityWorld is not null)
                left.Add($"a world after drive {drive}");
            if (hulls > 0)
                left.Add($"{hulls} hulls after drive {drive}");
            if (bodies > firstBodies)
                left.Add($"{bodies - firstBodies} bodies after drive {drive}");
        }
        Figures.AtLeast($"cars near the truck when the loading screen disappears, mean of {Drives} drives", near.Average(), 8, "");
        Figures.Tell("  the fewest", near.Min(), "");
        Figures.ShowCases($"remains of a city in the garage, in {Drives} drives", left);
    }

    /// <summary>
    /// Includes inactive objects, so a hull that is merely hidden counts as left over.
    /// </summary>
    static int Count<T>(Host host) where T : Component => host.FindAll<T>(includeInactive: true).Count();
}
