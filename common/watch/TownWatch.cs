namespace Streethaul.Common;

/// <summary>Checks a running town: by these rules for what an onlooker sees, and by every <see cref="TownCheck"/>.</summary>
sealed class TownWatch(SeamsTown town, SightRule[] rules)
{
    readonly TownSight sight = new(town);
    readonly TownCheck[] checks = TownCheck.CreateAll();
    double next;

    /// <summary>Call it after each frame.</summary>
    public void Update()
    {
        if (town.Seconds < next)
            return;
        next = town.Seconds + SightRule.SecondsBetween;
        sight.Update();
        Followed.Show(town, sight);
        town.Faults.BeginCheck();
        foreach (var rule in rules)
            rule.Check(sight, town.Faults);
        foreach (var check in checks)
            check.Check(town, town.Faults);
    }
}
