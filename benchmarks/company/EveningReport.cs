using System.Diagnostics;
using Streethaul.App;
using Streethaul.Content;
using Streethaul.Driving;
using Streethaul.Engine;
using Streethaul.Shell;
using Streethaul.Ui;

namespace Streethaul.Bench;

/// <summary>
/// Lets the game play by itself in both cities, several times faster than a person, and tells of every job. MINUTES=30 makes
/// it a long evening.
/// </summary>
static class EveningReport
{
    /// <summary>Seconds of the game; a job that takes longer than the second will never end.</summary>
    const float FrameTime = 1 / 30f, LongestJob = 2400;

    static double Minutes => double.TryParse(Environment.GetEnvironmentVariable("MINUTES"), out var minutes) ? minutes : 2;

    public static void Run()
    {
        foreach (var city in (eLocation[])[eLocation.Copenhagen, eLocation.Aarhus]) Play(city);
    }

    static void Play(eLocation city)
    {
        using var host = new Host();
        PilotOrder.Of(host).IsOn = true;
        Scenes.Define(host);
        Servers.Connect(host);
        host.Load(Scenes.Title);
        while (Game.Instance is not { initialized: true }) host.Step(FrameTime);
        var player = Game.Instance.Player;
        while (player.playerCacheData.missionValidationRunning) host.Step(FrameTime);
        player.GeneralOperations.Player_UnlockLocation(city);
        player.GeneralOperations.Player_ChangeLocation(city);
        Console.WriteLine($"    {LocationData.Location_GetDefinition(city)?.locationName}");

        var (jobs, clock, memory) = (new Jobs(player), Stopwatch.StartNew(), new List<double>());
        while (clock.Elapsed.TotalMinutes < Minutes && jobs.Seconds < LongestJob)
        {
            host.Step(FrameTime);
            Thread.Sleep(1);
            if (jobs.Passed(FrameTime)) memory.Add(jobs.Megabytes);
        }
        Figures.Show("jobs not delivered", jobs.Failed, 0, "");
        Figures.Show("errors in the log", host.LogLines.Errors.Count(), 0, "");
        foreach (var error in host.LogLines.Errors.Take(5)) Console.WriteLine(error);
        if (memory.Count > 2) Figures.Show("memory after the last job, in shares of that after the second", memory[^1] / memory[1], 1.25, "");
        if (jobs.Seconds >= LongestJob) Figures.Show("jobs that never end", 1, 0, "");
    }

    /// <summary>Follows the company from result to result.</summary>
    sealed class Jobs(Player player)
    {
        bool isShown;

        public int Failed { get; private set; }

        /// <summary>Since the last result.</summary>
        public float Seconds { get; private set; }

        /// <summary>In use at the last result, without what was only waiting to be collected.</summary>
        public double Megabytes { get; private set; }

        /// <summary>True when one more has ended.</summary>
        public bool Passed(float seconds)
        {
            Seconds += seconds;
            var wasShown = isShown;
            isShown = Game.Instance.uiOperations.GetElement(eUIType.MissionEnd) is { IsVisible: true };
            if (!isShown || wasShown) return false;
            var job = player.Missions.Mission_GetActive()!;
            if (!job.isCompleted) Failed++;
            Megabytes = GC.GetTotalMemory(forceFullCollection: true) / 1e6;
            Console.WriteLine($"    {(job.isCompleted ? "delivered" : job.lastTerminationTrigger),-20} {job.Data?.nameIdentifier,-32} {job.totalDistance,6:F0} m in {Seconds,5:F0} s, {job.stats?.collisionCount} collisions, level {player.levelData.Level}, {Megabytes:F0} MB");
            Seconds = 0;
            return true;
        }
    }
}
