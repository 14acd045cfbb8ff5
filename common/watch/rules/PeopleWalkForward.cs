using System.Numerics;

namespace Streethaul.Common;

/// <summary>Nobody walks backwards or sideways. A step back or aside, to let somebody pass, is no fault.</summary>
sealed class PeopleWalkForward : SightRule
{
    const float Noticed = 0.5f; // metres a second
    const float StepBack = 1; // seconds

    /// <summary>Seconds for which somebody may step aside. It takes longer than a step back if he turns round in a crowd.</summary>
    const float StepAside = 2;

    /// <summary>Metres aside for each metre forward or back, for somebody who looks 60 degrees past the place to which he walks.</summary>
    const float Aside = 1.73f;

    readonly RuleMemory<Vector3> places = new();

    public override void Check(Sight sight, Faults faults)
    {
        foreach (var one in sight.All)
        {
            if (one.IsCar || one.Rests)
                continue;
            if (places.Knows(one.Who, out var last))
            {
                var forward = Vector3.Dot(one.Place - last, one.Forward);
                var aside = MathF.Abs(Vector3.Dot(one.Place - last, one.Right));
                if (-forward > Noticed * SecondsBetween)
                    faults.AddIfLasts(StepBack, "a person walks backwards", one.Who);
                if (aside > Noticed * SecondsBetween && aside > MathF.Abs(forward) * Aside)
                    faults.AddIfLasts(StepAside, "a person walks sideways", one.Who);
            }
            places.Keep(one.Who, one.Place);
        }
        places.EndMoment();
    }
}
