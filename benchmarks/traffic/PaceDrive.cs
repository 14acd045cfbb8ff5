/*
 * Run lets the autopilot play job after job in one city until the cars have been watched for the
 * given minutes. OnFrame feeds the watches, and their clock decides when to stop.
 */
using Streethaul.Entities;
using Streethaul.Shell;
using Streethaul.Sim;
using Streethaul.Sim.Traffic;

namespace Streethaul.Bench;

/// <summary>Watches the cars around a truck that the autopilot drives through one of the cities.</summary>
static class PaceDrive
{
    public static readonly (string Name, eLocation Place)[] Cities = [("Astana", eLocation.Copenhagen), ("Montevideo", eLocation.Aarhus)];

    public static void Run(string city, int seed, double minutes)
    {
        using var game = new SelfPlayedGame(Cities.Single(one => one.Name == city).Place, seed);
        var watch = new PaceWatches(game.Host);
        while (watch.Seconds < minutes * 60)
            if (game.PlayJob(onPreparedRoute: false, OnFrame) is null)
                throw new InvalidOperationException("The game is stuck.");
        watch.Show($"{city}, seed {seed}: ");

        void OnFrame()
        {
            // Frames without a world or off the road don't advance the clock.
            if (game.Host.EntityWorld is null || !TimedGame.IsOnRoad)
                return;
            watch.Update(SelfPlayedGame.FrameTime);
            // Run checks the time only between jobs, so the running job is ended here.
            if (watch.Seconds >= minutes * 60)
                MissionVisualizationManager.instance!.TerminateMission(eMissionTerminationTrigger.PlayerManualTrigger);
        }
    }
}
