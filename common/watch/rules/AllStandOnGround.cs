namespace Streethaul.Common;

/// <summary>Nobody floats above the ground, or is sunk into it.</summary>
/// <param name="longestFall">Seconds in which everybody who was thrown into the air has come down.</param>
/// <param name="onlyInView">
/// Whether only those in view count. A car that was thrown out of view has no body there, and comes down when somebody sees it.
/// </param>
sealed class AllStandOnGround(int longestFall, bool onlyInView = false) : SightRule
{
    /// <summary>Metres. Kerbs and steps are lower, and feet or wheels may be on either side of their edge.</summary>
    const float Noticed = 0.25f;

    /// <summary>PERF: a search for the ground takes longer than all other rules, so it is done once a second.</summary>
    const int ChecksBetween = 4;

    /// <summary>For everybody who isn't on the ground: the second at which this was first noticed.</summary>
    readonly RuleMemory<double> offGround = new();
    int checks;

    public override void Check(Sight sight, Faults faults)
    {
        if (checks++ % ChecksBetween != 0)
            return;
        foreach (var one in sight.All)
        {
            if (sight.GroundAt(one.Place) is { } ground && MathF.Abs(one.Place.Y - ground) < Noticed)
                continue;
            if (onlyInView && !sight.Shows(one))
                continue;
            if (!offGround.Knows(one.Who, out var since))
                since = sight.Seconds;
            if (sight.Seconds - since >= longestFall)
                faults.Add($"{one.Name} floats in the air or is sunk into the ground", one.Who);
            offGround.Keep(one.Who, since);
        }
        offGround.EndMoment();
    }
}
