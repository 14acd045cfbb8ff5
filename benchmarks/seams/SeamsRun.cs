using System.Diagnostics;
using Streethaul.Engine;

namespace Streethaul.Bench;

/// <summary>One scene with one seed: how it was at first, what must always hold meanwhile, and how it is at the end.</summary>
sealed class SeamsRun(string scene, int seed) : IDisposable
{
    const float SecondsToSettle = 60, SecondsOfCalm = 120, SecondsPerLook = 0.25f;

    /// <summary>Each light turns green twice in that time. At the first green, cars that turn may have kept the others waiting.</summary>
    const float SecondsCounted = 90;

    /// <summary>An untouched town fills its car parks and benches first.</summary>
    const float SecondsToFill = 300;

    readonly SeamsTown town = new(scene, seed);
    readonly Stopwatch clock = Stopwatch.StartNew();
    readonly TownCheck[] checks = TownCheck.CreateAll();
    double nextLook;
    Census before = new(), after = new();

    string Title => $"{scene}, seed {seed}";

    public void Disturb(double minutes, Disturbance[] disturbances)
    {
        Play(SecondsToSettle);
        before = Count();
        var end = town.Seconds + minutes * 60;
        while (town.Seconds < end)
        {
            // Between half a second and one and a half.
            Play(0.5f + town.Dice.NextSingle());
            Disturbance.DoOne(disturbances, town);
        }
        town.LetGo();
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

    /// <summary>Takes some time, since people and cars come and go.</summary>
    Census Count()
    {
        var census = new Census();
        for (var second = 0; second < SecondsCounted; second++)
        {
            Play(1);
            census.Look(town);
        }
        return census;
    }

    void Play(float seconds)
    {
        for (var end = town.Seconds + seconds; town.Seconds < end;)
        {
            town.Step();
            if (town.Seconds < nextLook)
                continue;
            nextLook = town.Seconds + SecondsPerLook;
            town.Faults.BeginLook();
            foreach (var check in checks)
                check.Look(town, town.Faults);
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
