using Streethaul.Entities;

namespace Streethaul.Common;

/// <summary>An untouched town neither empties itself nor collects things that nobody needs.</summary>
sealed class NumbersStay
{
    public const double SecondsBetween = 10;

    /// <summary>Seconds until a town's car parks and benches are full, and its pools have grown.</summary>
    const double SecondsToFill = 180;

    /// <summary>
    /// Share by which any number may grow. All numbers vary: for example, cars near the player and people who fall get bodies.
    /// </summary>
    const double GrowthOfThings = 0.04;

    /// <summary>Share by which there may be fewer cars or people.</summary>
    const double LossOfTraffic = 0.08;

    /// <summary>Share of the cars or people that may be gone after ten seconds.</summary>
    const double SuddenShare = 0.3;

    const int Few = 3, FewThings = 30;

    readonly List<(double Seconds, TownNumbers Numbers)> moments = [];

    public void Add(double seconds, TownNumbers numbers, Faults faults)
    {
        if (moments.Count > 0)
        {
            CheckSudden("cars", moments[^1].Numbers.Cars, numbers.Cars, faults);
            CheckSudden("people", moments[^1].Numbers.People, numbers.People, faults);
        }
        moments.Add((seconds, numbers));
    }

    static void CheckSudden(string what, int before, int now, Faults faults)
    {
        if (before - now > Math.Max(before * SuddenShare, Few))
            faults.Add($"{what} are suddenly gone", Entity.Null, $"{before} before, {now} now");
    }

    /// <summary>Compares the last third of the time with the first third.</summary>
    public void End(Faults faults)
    {
        var settled = moments.FindAll(static moment => moment.Seconds >= SecondsToFill).ConvertAll(static moment => moment.Numbers);
        var first = settled[..(settled.Count / 3)];
        var last = settled[^(settled.Count / 3)..];
        if (first.Count == 0)
            return;
        CheckFall("cars", static numbers => numbers.Cars);
        CheckFall("people", static numbers => numbers.People);
        CheckGrowth("cars", static numbers => numbers.Cars);
        CheckGrowth("people", static numbers => numbers.People);
        CheckGrowth("entities", static numbers => numbers.Entities);
        CheckGrowth("scene objects", static numbers => numbers.Objects);
        CheckGrowth("bodies", static numbers => numbers.Bodies);

        void CheckFall(string what, Func<TownNumbers, int> count)
        {
            var (before, after) = (first.Average(count), last.Average(count));
            if (before - after > Math.Max(before * LossOfTraffic, Few))
                faults.Add($"{what} get fewer and fewer", Entity.Null, $"{before:0} at first, {after:0} at the end");
        }

        void CheckGrowth(string what, Func<TownNumbers, int> count)
        {
            var (before, after) = (first.Average(count), last.Average(count));
            if (after - before > Math.Max(before * GrowthOfThings, FewThings))
                faults.Add($"{what} get more and more", Entity.Null, $"{before:0} at first, {after:0} at the end");
        }
    }
}
