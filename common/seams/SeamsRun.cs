using System.Diagnostics;

namespace Streethaul.Common;

/// <summary>
/// Runs one scene with one seed, disturbed or left alone. It looks for faults all the time, and compares the numbers of people and cars at
/// the beginning with those at the end.
/// </summary>
sealed class SeamsRun : IDisposable
{
    const float SecondsToSettle = 60, SecondsOfCalm = 120;

    /// <summary>Each light turns green twice in this time. At the first green, cars that turn may block the others.</summary>
    const float SecondsCounted = 90;

    readonly string title;
    readonly Stopwatch clock = Stopwatch.StartNew();
    readonly SeamsTown town;
    readonly TownWatch watch;
    Census? before, after;

    public SeamsRun(string scene, int seed, SightRule[] rules)
    {
        title = $"{scene}, seed {seed}";
        town = new SeamsTown(scene, seed);
        watch = new TownWatch(town, rules);
    }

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
        var numbers = new NumbersStay();
        while (town.Seconds < minutes * 60)
        {
            Play((float)NumbersStay.SecondsBetween);
            numbers.Add(town.Seconds, TownNumbers.Of(town), town.Faults);
        }
        numbers.End(town.Faults);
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
            watch.Update();
        }
    }

    public void Show()
    {
        Figures.Note($"{title}: {town.Seconds / 60:0} minutes in {clock.Elapsed.TotalSeconds:0} s, {town.History.Count} times disturbed");
        town.Faults.Show(title);
        if (after is not null)
            before!.Compare(after, title);
    }

    public void Dispose() => town.Dispose();
}
