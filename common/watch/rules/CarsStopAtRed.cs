using System.Numerics;

namespace Streethaul.Common;

/// <summary>
/// No car drives past its red light if it could have stopped. One that can't get off the line, because of others before it, may clear it at
/// red, and so may wagons and trailers that follow their vehicle.
/// </summary>
sealed class CarsStopAtRed : SightRule
{
    // A driver who couldn't stop with these values has crossed the line before yellow ends.
    const float Reaction = 1; // seconds until he brakes
    const float Braking = 4; // m/s², without any hurry

    /// <param name="CouldStop">Whether it had room to stop since its light was green.</param>
    /// <param name="CameAtRed">Whether its front crossed the line at red.</param>
    readonly record struct Track(Vector3 Last, bool CouldStop, bool CameAtRed);

    readonly RuleMemory<Track> tracks = new();

    public override void Check(Sight sight, Faults faults)
    {
        foreach (var one in sight.All)
        {
            if (one.StopLine is not { } line || one.Vehicle != one.Who)
                continue;
            if (!tracks.Knows(one.Who, out var track))
                track = new Track(one.Place, CouldStop: line.IsRed, CameAtRed: line.IsRed);
            if (!line.IsBehind(one.Front))
                track = track with { CouldStop = !line.IsGreen && (track.CouldStop || CanStop(one, track.Last, line)), CameAtRed = true };
            else if (!line.IsRed)
                track = track with { CameAtRed = false };
            if (track.CouldStop && track.CameAtRed && line.IsRed && line.IsBehind(one.Place))
                faults.Add("a car drives past a red light", one.Who);
            tracks.Keep(one.Who, track with { Last = one.Place });
        }
        tracks.EndMoment();
    }

    static bool CanStop(in Seen car, Vector3 last, in StopLineAhead line)
    {
        var speed = Vector3.Distance(last, car.Place) / SecondsBetween;
        return Vector3.Dot(line.Place - car.Front, line.Forward) > speed * Reaction + speed * speed / (2 * Braking);
    }
}
