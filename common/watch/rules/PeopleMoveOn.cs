namespace Streethaul.Common;

/// <summary>Nobody stands about for three minutes, unless one sees why. No light stays red for so long.</summary>
sealed class PeopleMoveOn : SightRule
{
    /// <summary>Metres. Others who squeeze past shove somebody who stands by less.</summary>
    const float Progress = 2;

    const double Patience = 180; // seconds

    readonly StandingTimes times = new(Progress);

    public override void Check(Sight sight, Faults faults)
    {
        foreach (var one in sight.All)
            if (!one.IsCar && !one.Rests && !one.HasReasonToStand && times.Of(one, sight) > Patience)
                faults.Add("a person stands about for three minutes", one.Who);
        times.EndMoment();
    }
}
