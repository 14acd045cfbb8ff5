using System.Diagnostics;
using Streethaul.Engine;

namespace Streethaul.Bench;

/// <summary>Runs one scene with one seed. Counts people and cars at the beginning and the end, and checks the town in between.</summary>
sealed class SeamsRun(string scene, int seed) : IDisposable
{
    const float SecondsToSettle = 60, SecondsOfCalm = 120, SecondsPerCheck = 0.25f;

    /// <summary>Each light turns green twice in this time. At the first green, cars that turn may block the others.</summary>
    const float SecondsCounted = 90;

    /// <summary>An undisturbed town needs this time to fill its car parks and benches.</summary>
    const float SecondsToFill = 300;

    readonly SeamsTown town = new(scene, seed);
    readonly Stopwatch clock = Stopwatch.StartNew();
    readonly TownCheck[] checks = TownCheck.CreateAll();
    double nextCheck;
    Census before = new(), after = new();

    string Title => $"{scene}, seed {seed}";

    public void Disturb(double minutes, Disturbance[] disturbances)
    {
        Play(SecondsToSettle);
        before = Count();
        var end = town.Seconds + minutes * 60;
        while (town.Seconds < end)
        {
            Play(0.5f + town.Random.NextSingle());
            Disturbance.DoOne(disturbances, town);
        }
        town.EndDisturbances();
        Play(SecondsOfCalm - SecondsCounted);
        after = Count();
    }

    public void LeaveAlone(double minutes)
    {
        Play(SecondsToFill);
        before = Count();
        Play((float)minutes * 60 - SecondsToFill - SecondsCounted);
        after = Count();
    }

    /// <summary>Counts over some time, since people and cars are spawned and removed.</summary>
    Census Count()
    {
        var census = new Census();
        for (var second = 0; second < SecondsCounted; second++)
        {
            Play(1);
            census.Update(town);
        }
        return census;
    }

    void Play(float seconds)
    {
        for (var end = town.Seconds + seconds; town.Seconds < end;)
        {
            town.Step();
            if (town.Seconds < nextCheck)
                continue;
            nextCheck = town.Seconds + SecondsPerCheck;
            town.Faults.BeginCheck();
            foreach (var check in checks)
                check.Check(town, town.Faults);
        }
    }

    public void Show()
    {
        Figures.Note($"{Title}: {town.Seconds / 60:0} minutes in {clock.Elapsed.TotalSeconds:0} s, {town.History.Count} times disturbed");
        town.Faults.Show(Title);
        before.Compare(after, Title);
    }

    public void Dispose() => town.Dispose();
}
