using System.Diagnostics;
using Streethaul.Driving;
using Streethaul.Shell;

namespace Streethaul.Bench;

/// <summary>
/// Lets the game play by itself at every place, in the streamed city and on prepared routes alternately, and reports on every job.
/// MINUTES=30 plays longer at each place, SEED=2 changes the jobs, and PLACE=0 selects the first place.
/// </summary>
static class EveningReport
{
    /// <summary>The first level with jobs for all kinds of trailers.</summary>
    const int Level = 4;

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
        using var game = new SelfPlayedGame(place, (int)Setting("SEED", 1), Level);
        var jobs = game.Jobs;
        var cities = new CitiesOfJobs(game.Host);
        var first = PlaySameJob();
        var clock = Stopwatch.StartNew();
        while (clock.Elapsed.TotalMinutes < Setting("MINUTES", 1)
            && game.PlayJob(onPreparedRoute: jobs.Count % 2 == 1, cities.Update) is not null)
        { }
        Report(jobs);
        var last = PlaySameJob();

        var errors = game.Host.LogLines.Errors;
        Figures.Show("errors in the log, including stuck screens and lost trucks", errors.Length, 0, "");
        foreach (var error in errors.Take(5))
            Console.WriteLine($"    {error}");
        if (first is null || last is null)
            return;
        game.FinishJob();
        cities.Report();
        // After two jobs, both the streamed city and the prepared route have created the objects that they keep.
        Figures.Show("memory after the last job, relative to that after the second", last.Megabytes / first.Megabytes, 1.25, "");

        // The same job is played at the beginning and at the end, because cars and memory can only be compared on the same streets.
        JobRecord? PlaySameJob()
        {
            game.PlayJob(onPreparedRoute: false, cities.Update, isStored: true);
            return game.PlayJob(onPreparedRoute: true, cities.Update, isStored: true);
        }
    }

    static void Report(List<JobRecord> jobs)
    {
        Figures.AtLeast(
            $"jobs out of ten that were delivered in time, {jobs.Count} played",
            10.0 * jobs.Count(job => job.IsDelivered) / jobs.Count,
            9,
            "");
        Figures.Show("hits a job", (double)jobs.Sum(job => job.Hits) / jobs.Count, 1, "");
        Figures.Tell("the most hits in one job", jobs.Max(job => job.Hits), "");
        Figures.Show("red lights run", jobs.Sum(job => job.RedLights), 0, "");
        Figures.Show("longest wait from \"Let's go\" to the road", jobs.Max(job => job.LoadingSeconds), 6, "s");
    }
}
