using System.Numerics;

namespace Streethaul.Common;

/// <summary>
/// Nobody walks through another person. Two who meet share a place for less than the time between two moments, so the rule looks at how
/// each of them got from the last one to this one.
/// </summary>
sealed class PeoplePassEachOther : SightRule
{
    /// <summary>Metres between the middles of two people. Shoulders may touch, but so close, one body is in the other.</summary>
    const float Through = 0.2f;

    /// <summary>Metres a second. If two pass each other more slowly, <see cref="AllStandApart"/> finds them.</summary>
    const float Walking = 0.6f;

    const float SameFloor = 1; // metres

    /// <summary>Seconds in which people who have appeared in one place part. Nobody minds it out of view.</summary>
    const double TimeToPart = 3;

    readonly record struct Step(Seen Person, Vector3 From, double Since);

    readonly RuleMemory<(Vector3 Place, double Since)> tracks = new();
    readonly List<Step> steps = [];

    public override void Check(Sight sight, Faults faults)
    {
        steps.Clear();
        foreach (var one in sight.All)
        {
            if (one.IsCar || one.Lies)
                continue;
            // Somebody new has taken no step yet. Others may just have been where he appears.
            if (tracks.Knows(one.Who, out var track))
                steps.Add(new Step(one, track.Place, track.Since));
            else
                track.Since = sight.Seconds;
            tracks.Keep(one.Who, (one.Place, track.Since));
        }
        tracks.EndMoment();
        // PERF: only neighbours in this order can meet, so not everybody is compared with everybody.
        steps.Sort(static (one, other) => one.Person.Place.X.CompareTo(other.Person.Place.X));
        for (var i = 0; i < steps.Count; i++)
            for (var j = i + 1; j < steps.Count && steps[j].Person.Place.X - steps[i].Person.Place.X < 1; j++)
                if (IsThrough(steps[i], steps[j]) && IsNoticed(steps[i], steps[j], sight))
                    faults.Add("a person walks through another", steps[i].Person.Who, $"through #{steps[j].Person.Who.Index}");
    }

    static bool IsNoticed(in Step one, in Step other, Sight sight) =>
        sight.Seconds - Math.Max(one.Since, other.Since) > TimeToPart || sight.Shows(one.Person);

    static bool IsThrough(in Step one, in Step other)
    {
        var (before, now) = (other.From - one.From, other.Person.Place - one.Person.Place);
        var path = now - before;
        if (MathF.Abs(now.Y) > SameFloor || path.Length() < Walking * SecondsBetween)
            return false;
        var share = Math.Clamp(-Vector3.Dot(before, path) / path.LengthSquared(), 0, 1);
        return (before + path * share).Length() < Through;
    }
}
