/*
 * Measures how far each person on the move has come since the last check, and reports those whose
 * legs were still meanwhile.
 */
using System.Numerics;

namespace Streethaul.Common;

/// <summary>Nobody moves without moving the legs.</summary>
sealed class PeopleDontSlide : SightRule
{
    const float Noticed = 0.4f; // metres a second

    readonly RuleMemory<Vector3> places = new();

    public override void Check(Sight sight, Faults faults)
    {
        foreach (var one in sight.All)
        {
            if (one.IsCar || one.Rests)
                continue;
            // Somebody without a remembered place has no step to measure yet. The limit is 0.4 *
            // 0.25 = 0.1 m per check.
            if (places.Knows(one.Who, out var last)
                && Vector3.Distance(last, one.Place) > Noticed * SecondsBetween
                && !sight.MovesLegs(one))
                faults.AddIfLasts(1, "a person slides", one.Who);
            places.Keep(one.Who, one.Place);
        }
        places.EndMoment();
    }
}
