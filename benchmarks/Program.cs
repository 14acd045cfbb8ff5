using System.Diagnostics;

namespace Streethaul.Bench;

/// <summary>Runs each report in a separate process, so that compiled code and a used heap don't affect the next one.</summary>
static class Program
{
    const int AllHold = 0, SomeMissed = 1, NotUnderstood = 2;

    /// <summary>
    /// Runs one report in this process, as a profiler needs it; the exit code is then always 0. Without a graphics card, most of the time
    /// goes into drawing. Set GALLIUM_NOOP=1 to leave that out. Without --here, it is set for all reports except those with
    /// <see cref="Report.ReallyDraws"/>.
    /// </summary>
    internal const string Here = "--here";

    static int Main(string[] words)
    {
        if (words is [DoomedGame.Argument, var folder])
        {
            DoomedGame.Play(folder);
            return AllHold;
        }
        if (words is [Neighbours.Argument, var count])
        {
            Neighbours.Sweep(int.Parse(count));
            return AllHold;
        }
        if (words is [Here, var name] && Find(name) is { } report)
        {
            RunHere(report);
            return AllHold;
        }
        if (words.FirstOrDefault(word => Find(word) is null) is not { } unknown)
            return Judge(words.Length == 0 ? Reports.All : words.Select(word => Find(word)!));
        var asksForHelp = unknown is "--help" or "-h";
        if (!asksForHelp)
            Console.Error.WriteLine($"There is no report '{unknown}'.");
        Console.WriteLine(
            "./bench runs all reports, ./bench NAME… some. The exit code is 1 when a value is beyond its limit. "
            + "MINUTES=2 shortens the long ones; NEIGHBOURS=4 runs four other programs that use the memory.\n");
        foreach (var each in Reports.All)
            Console.WriteLine($"  {each.Name,-12} {each.About}");
        return asksForHelp ? AllHold : NotUnderstood;
    }

    static void RunHere(Report report)
    {
        using var neighbours = Neighbours.Start();
        if (report.DependsOnMemory)
            MemorySpeed.Show();
        report.Run();
    }

    static Report? Find(string name) => Array.Find(Reports.All, report => report.Name == name);

    static int Judge(IEnumerable<Report> reports)
    {
        var held = 0;
        var missed = new List<string>();
        foreach (var report in reports)
        {
            Console.WriteLine($"--- {report.Name}: {report.About} ---");
            foreach (var line in LinesOf(report))
            {
                Console.WriteLine(line);
                if (line.StartsWith(Figures.Holds))
                    held++;
                if (line.StartsWith(Figures.Missed))
                    missed.Add($"{report.Name,-12}{line[Figures.Missed.Length..]}");
            }
            Console.WriteLine();
        }
        Console.WriteLine(missed.Count == 0
            ? $"All {held} values are within their limits."
            : $"{held} values are within their limits, {missed.Count} aren't:");
        missed.ForEach(Console.WriteLine);
        return missed.Count == 0 ? AllHold : SomeMissed;
    }

    static IEnumerable<string> LinesOf(Report report)
    {
        var start = new ProcessStartInfo("dotnet", [typeof(Program).Assembly.Location, Here, report.Name])
        {
            RedirectStandardOutput = true
        };
        if (!report.ReallyDraws)
            start.Environment["GALLIUM_NOOP"] = "1";
        using var process = Process.Start(start)!;
        while (process.StandardOutput.ReadLine() is { } line)
            yield return line;
        process.WaitForExit();
        if (process.ExitCode != 0)
            yield return $"{Figures.Missed} the report ended with code {process.ExitCode}";
    }
}
