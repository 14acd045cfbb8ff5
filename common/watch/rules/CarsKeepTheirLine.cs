using System.Numerics;

namespace Streethaul.Common;

/// <summary>
/// No car darts aside and back. Whoever changes the lane, pulls into a stop, or drives round something takes longer. Where the lane itself
/// has such a bend, the car follows it.
/// </summary>
sealed class CarsKeepTheirLine : SightRule
{
    const float Aside = 0.6f, Back = 0.3f; // metres
    const double Longest = 1.75; // seconds

    /// <summary>Cosine of the angle between two directions that are nearly the same. In a bend, the direction changes more.</summary>
    const float SameDirection = 0.9985f;

    readonly RuleMemory<Queue<(double Seconds, Seen Car)>> tracks = new();

    public override void Check(Sight sight, Faults faults)
    {
        foreach (var one in sight.All)
        {
            if (!one.IsCar || one.Vehicle != one.Who)
                continue;
            if (!tracks.Knows(one.Who, out var track))
                track = new();
            while (track.TryPeek(out var oldest) && sight.Seconds - oldest.Seconds > Longest)
                track.Dequeue();
            if (track.Any(before => IsOnLineOf(before.Car, one) && WasAside(before, track)))
                faults.Add("a car darts aside and back", one.Who);
            track.Enqueue((sight.Seconds, one));
            tracks.Keep(one.Who, track);
        }
        tracks.EndMoment();
    }

    static bool IsOnLineOf(in Seen before, in Seen now) =>
        Vector3.Dot(before.Forward, now.Forward) > SameDirection && MetresAside(before, now) < Back;

    static bool WasAside((double Seconds, Seen Car) before, Queue<(double Seconds, Seen Car)> track) =>
        track.Any(later =>
            later.Seconds > before.Seconds
            && MetresAside(before.Car, later.Car) > Aside
            && MathF.Abs(later.Car.BesideLane - before.Car.BesideLane ?? Aside) >= Aside);

    static float MetresAside(in Seen car, in Seen later) => MathF.Abs(Vector3.Dot(later.Place - car.Place, car.Right));
}
