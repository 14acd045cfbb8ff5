using System.Diagnostics;
using Streethaul.App;

namespace Streethaul.Bench;

/// <summary>One run of a scene in a process of its own.</summary>
/// <param name="Actions">What is done to the town; see <see cref="Disturbances"/>.</param>
sealed record SceneRun(string Scene, int Seed, string Actions = Disturbances.None);

/// <summary>Reads which scenes and seeds a report shall run, and runs them side by side.</summary>
static class SceneRuns
{
    public static string[] ChosenScenes(string[] usual)
    {
        var chosen = Environment.GetEnvironmentVariable("ONLY")?.Split(',') ?? usual;
        foreach (var scene in chosen)
            if (!StartScenes.All.ContainsKey(scene))
                throw new ArgumentException($"There is no scene '{scene}'.");
        return chosen;
    }

    public static int[] ChosenSeeds(int usual) =>
    [
        .. Enumerable.Range(
            Number("SEED", otherwise: 1),
            Number("SEEDS", otherwise: Environment.GetEnvironmentVariable("SEED") is null ? usual : 1))
    ];

    static int Number(string name, int otherwise) =>
        int.TryParse(Environment.GetEnvironmentVariable(name), out var number) ? number : otherwise;

    /// <summary>
    /// Runs the scenes side by side. Each run has one core, so that they don't wait for each other. TOGETHER=4 leaves more cores to others.
    /// </summary>
    public static void SideBySide(string report, IEnumerable<SceneRun> runs)
    {
        var together = Number("TOGETHER", otherwise: Math.Max(Environment.ProcessorCount - 1, 1));
        foreach (var lines in runs.AsParallel().AsOrdered().WithDegreeOfParallelism(together)
            .WithMergeOptions(ParallelMergeOptions.NotBuffered).Select(run => LinesOf(report, run)))
            Console.Write(lines);
    }

    static string LinesOf(string report, SceneRun run)
    {
        var start = new ProcessStartInfo("dotnet", [typeof(Program).Assembly.Location, Program.Here, report])
        {
            RedirectStandardOutput = true,
        };
        start.Environment["ONLY"] = run.Scene;
        start.Environment["SEED"] = run.Seed.ToString();
        start.Environment["SEEDS"] = "1";
        start.Environment["ACTIONS"] = run.Actions;
        start.Environment["DOTNET_PROCESSOR_COUNT"] = "1";
        using var process = Process.Start(start)!;
        var lines = process.StandardOutput.ReadToEnd();
        process.WaitForExit();
        return process.ExitCode == 0
            ? lines
            : $"{lines}{Figures.Missed} {run.Scene}, seed {run.Seed}: ended with code {process.ExitCode}\n";
    }
}
