using System.Numerics;

namespace Streethaul.Common;

/// <summary>No car turns on the spot.</summary>
sealed class CarsTurnAsTheyDrive : SightRule
{
    /// <summary>Metres that a car drives while it turns by one radian. No car has such a small turning circle.</summary>
    const float SmallestRadius = 1.8f;

    /// <summary>Metres from the box of a trailer to its hitch.</summary>
    const float Drawbar = 1.1f;

    const float Noticed = 0.9f; // radians
    const double RememberedSeconds = 4; // seconds

    /// <param name="Turned">Radians since the moment before, to the left or right.</param>
    /// <param name="Driven">Metres since the moment before.</param>
    readonly record struct Step(double Seconds, float Turned, float Driven);

    readonly RuleMemory<(Seen Last, Queue<Step> Steps)> tracks = new();

    public override void Check(Sight sight, Faults faults)
    {
        foreach (var one in sight.All)
        {
            if (!one.IsCar)
                continue;
            if (!tracks.Knows(one.Who, out var track))
                track = (one, new());
            track.Steps.Enqueue(new(
                sight.Seconds,
                Angle(track.Last.Forward, one.Forward),
                Vector3.Distance(DrivenPoint(track.Last), DrivenPoint(one))));
            while (sight.Seconds - track.Steps.Peek().Seconds > RememberedSeconds)
                track.Steps.Dequeue();
            var turned = MathF.Abs(track.Steps.Sum(static step => step.Turned));
            var driven = track.Steps.Sum(static step => step.Driven);
            if (turned > Noticed && driven < turned * SmallestRadius)
                faults.Add("a car turns on the spot", one.Who, $"by {turned * 180 / MathF.PI:0} degrees on {driven:0.0} m");
            tracks.Keep(one.Who, (one, track.Steps));
        }
        tracks.EndMoment();
    }

    /// <summary>A trailer turns round its own wheels behind a truck that turns off. Its hitch shows how far it is drawn.</summary>
    static Vector3 DrivenPoint(in Seen one) =>
        one.Vehicle == one.Who ? one.Place : one.Place + one.Forward * (one.Extents.Z + Drawbar);

    static float Angle(Vector3 from, Vector3 to) =>
        MathF.Atan2(from.Z * to.X - from.X * to.Z, from.X * to.X + from.Z * to.Z);
}
