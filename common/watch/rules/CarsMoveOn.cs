namespace Streethaul.Common;

/// <summary>No car stands in the street for two minutes. No light stays red for so long, and a queue moves on at each green.</summary>
sealed class CarsMoveOn : SightRule
{
    const float Progress = 4; // metres, less than the length of a car
    const double Patience = 120; // seconds

    readonly StandingTimes times = new(Progress);

    public override void Check(Sight sight, Faults faults)
    {
        foreach (var one in sight.All)
            if (one.IsCar && !one.Rests && times.Of(one, sight) > Patience)
                faults.Add("a car stands in the street for two minutes", one.Who);
        times.EndMoment();
    }
}
