using System.Diagnostics;
using Streethaul.App;
using Streethaul.Engine;

namespace Streethaul.Bench;

/// <summary>
/// Whether anybody falls between two systems. Each scene runs with five seeds while something happens to its people and cars every second,
/// and once for an hour in which nobody touches it.
/// ONLY=town runs one scene, also one that isn't listed here, SEED=7 one seed; ACTIONS=shot,sent does only these things to the town,
/// ACTIONS=none leaves it alone.
/// </summary>
static class SeamsReport
{
    const int Seeds = 5;
    const double MinutesDisturbed = 10, MinutesUntouched = 60;

    static readonly string[] scenes =
    [
        "town", "square", "square-objects-near", "square-mesh", "cars-scene", "cars-wheels", "transit", "traffic-rules", "on-foot", "road",
    ];

    /// <summary>Nothing happens to the town when its actions are none.</summary>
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
        // A single run is asked for by its scene and its seed.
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

    /// <summary>A run has a process and a core of its own, so they don't wait for each other.</summary>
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
            : $"{lines}{Figures.Missed} {part.Scene}, seed {part.Seed}: broke off with code {process.ExitCode}\n";
    }
}
