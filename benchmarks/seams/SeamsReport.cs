using System.Diagnostics;
using Streethaul.App;
using Streethaul.Engine;

namespace Streethaul.Bench;

/// <summary>
/// Searches for faults where one system takes people and cars over from another. Each scene runs with five seeds while something is done to
/// its people and cars every second, and once for an hour undisturbed. ONLY=town runs only one scene, even one that isn't listed here.
/// SEED=7 runs only one seed. ACTIONS=shot,sent selects what is done to the town, and ACTIONS=none does nothing.
/// </summary>
static class SeamsReport
{
    const int Seeds = 5;
    const double MinutesDisturbed = 10, MinutesUntouched = 60;

    static readonly string[] scenes =
    [
        "town", "square", "square-objects-near", "square-mesh", "cars-scene", "cars-wheels", "transit", "traffic-rules", "on-foot", "road",
    ];

    /// <summary>One run. With <see cref="Disturbances.None"/> as its actions, nothing is done to the town.</summary>
    sealed record Part(string Scene, int Seed, string? Actions)
    {
        public bool IsUntouched => Actions == Disturbances.None;
    }

    public static void Run()
    {
        var parts = ChosenParts();
        if (parts is [var single])
            Run(single);
        else
            RunSideBySide(parts);
    }

    static Part[] ChosenParts()
    {
        var scene = Environment.GetEnvironmentVariable("ONLY");
        var seed = Environment.GetEnvironmentVariable("SEED");
        var actions = Environment.GetEnvironmentVariable("ACTIONS");
        if (scene is not null && !StartScenes.All.ContainsKey(scene))
            throw new ArgumentException($"There is no scene '{scene}'.");
        int[] seeds = seed is null ? [.. Enumerable.Range(1, Seeds)] : [int.Parse(seed)];
        string[] chosen = scene is null ? scenes : [scene];
        var disturbed = chosen.SelectMany(_ => seeds, (name, number) => new Part(name, number, actions));
        var untouched = chosen.Select(name => new Part(name, seeds[0], Disturbances.None));
        if (actions == Disturbances.None)
            return [.. untouched];
        // If a scene and a seed are given, only that run is wanted.
        return scene is not null && seed is not null || actions is not null ? [.. disturbed] : [.. disturbed, .. untouched];
    }

    static void Run(Part part)
    {
        var minutes = Figures.Minutes(part.IsUntouched ? MinutesUntouched : MinutesDisturbed);
        using var run = new SeamsRun(part.Scene, part.Seed);
        if (part.IsUntouched)
            run.LeaveAlone(minutes);
        else
            run.Disturb(minutes, Disturbances.Named(part.Actions));
        run.Show();
    }

    /// <summary>Each run has a process and a core of its own, so that they don't wait for each other.</summary>
    static void RunSideBySide(Part[] parts)
    {
        var together = Math.Max(Environment.ProcessorCount - 1, 1);
        foreach (var lines in parts.AsParallel().AsOrdered().WithDegreeOfParallelism(together)
            .WithMergeOptions(ParallelMergeOptions.NotBuffered).Select(LinesOf))
            Console.Write(lines);
    }

    static string LinesOf(Part part)
    {
        var start = new ProcessStartInfo("dotnet", [typeof(Program).Assembly.Location, Program.Here, "seams"])
        {
            RedirectStandardOutput = true,
        };
        start.Environment["ONLY"] = part.Scene;
        start.Environment["SEED"] = part.Seed.ToString();
        start.Environment["ACTIONS"] = part.Actions ?? Disturbances.All;
        start.Environment["DOTNET_PROCESSOR_COUNT"] = "1";
        using var process = Process.Start(start)!;
        var lines = process.StandardOutput.ReadToEnd();
        process.WaitForExit();
        return process.ExitCode == 0
            ? lines
            : $"{lines}{Figures.Missed} {part.Scene}, seed {part.Seed}: ended with code {process.ExitCode}\n";
    }
}
