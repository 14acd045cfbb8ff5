using System.Diagnostics;
using Streethaul.Driving;
using Streethaul.Shell;

namespace Streethaul.Bench;

/// <summary>
/// Lets the game play by itself at every place, in the free city and on prepared routes by turns, and tells of every job.
/// MINUTES=30 makes it a long evening at each place, SEED=2 another one; PLACE=0 plays at the first place only.
/// </summary>
static class EveningReport
{
    /// <summary>Enough for the level at which every trailer is on offer.</summary>
    const int Experience = 350;

    static double Setting(string name, double otherwise) =>
        double.TryParse(Environment.GetEnvironmentVariable(name), out var value) ? value : otherwise;

    public static void Run()
    {
        for (var place = eLocation.Copenhagen; place < eLocation.Count; place++)
            if (Setting("PLACE", (int)place) == (int)place)
                Play(place);
    }

    static void Play(eLocation place)
    {
        using var evening = new Evening(place, (int)Setting("SEED", 1), Experience);
        var jobs = evening.Jobs;
        var cities = new CitiesOfEvening(evening.Host);
        var first = PlaySameJob();
        var clock = Stopwatch.StartNew();
        while (clock.Elapsed.TotalMinutes < Setting("MINUTES", 1)
            && evening.PlayJob(onPreparedRoute: jobs.Count % 2 == 1, cities.Look) is not null)
        { }
        Report(jobs);
        var last = PlaySameJob();

        var errors = evening.Host.LogLines.Errors;
        Figures.Show("errors in the log, with stuck screens and trucks under the street", errors.Length, 0, "");
        foreach (var error in errors.Take(5))
            Console.WriteLine($"    {error}");
        if (first is null || last is null)
            return;
        evening.Rest();
        cities.Report();
        // By the end of the second job both ways of driving have made what they keep.
        Figures.Show("memory after the last job, in shares of that after the second", last.Megabytes / first.Megabytes, 1.25, "");

        // The evening begins and ends with it: only on the same streets can cars and memory be compared.
        JobRecord? PlaySameJob()
        {
            evening.PlayJob(onPreparedRoute: false, cities.Look, isStored: true);
            return evening.PlayJob(onPreparedRoute: true, cities.Look, isStored: true);
        }
    }

    static void Report(List<JobRecord> jobs)
    {
        Figures.AtLeast(
            $"jobs of ten delivered in time, of {jobs.Count} played",
            10.0 * jobs.Count(job => job.IsDelivered) / jobs.Count,
            9,
            "");
        Figures.Show("hits a job", (double)jobs.Sum(job => job.Hits) / jobs.Count, 1, "");
        Figures.Tell("the most hits in one job", jobs.Max(job => job.Hits), "");
        Figures.Show("red lights run", jobs.Sum(job => job.RedLights), 0, "");
        Figures.Show("the longest wait from \"Let's go\" to the road", jobs.Max(job => job.LoadingSeconds), 6, "s");
    }
}
