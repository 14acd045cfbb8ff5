using System.Numerics;

namespace Streethaul.Common;

/// <summary>Nobody walks backwards. A step back, to let somebody pass, is no fault.</summary>
sealed class PeopleWalkForward : SightRule
{
    const float Noticed = 0.5f; // metres a second
    const float StepBack = 1; // seconds

    readonly RuleMemory<Vector3> places = new();

    public override void Check(Sight sight, Faults faults)
    {
        foreach (var one in sight.All)
        {
            if (one.IsCar || one.Rests)
                continue;
            if (places.Knows(one.Who, out var last) && Vector3.Dot(last - one.Place, one.Forward) > Noticed * SecondsBetween)
                faults.AddIfLasts(StepBack, "a person walks backwards", one.Who);
            places.Keep(one.Who, one.Place);
        }
        places.EndMoment();
    }
}
