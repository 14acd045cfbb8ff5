using System.Numerics;

namespace Streethaul.Common;

/// <summary>No car drives to and fro again and again.</summary>
sealed class CarsDontShunt : SightRule
{
    /// <summary>A car that drives back by this many metres has changed its direction.</summary>
    const float Step = 0.5f;

    /// <summary>When a car has got this many metres away, the count begins anew.</summary>
    const float Away = 12;

    /// <summary>A car that leaves a narrow parking place changes its direction two or three times.</summary>
    const int TooOften = 6;

    /// <param name="Anchor">The place from which the car has to get away.</param>
    /// <param name="Farthest">The farthest place in the present direction.</param>
    record struct Track(Vector3 Anchor, Vector3 Farthest, bool IsForward, int Changes, double Since);

    readonly RuleMemory<Track> tracks = new();

    public override void Check(Sight sight, Faults faults)
    {
        foreach (var one in sight.All)
        {
            if (!one.IsCar)
                continue;
            if (!tracks.Knows(one.Who, out var track) || Vector3.Distance(track.Anchor, one.Place) > Away)
                track = new Track(one.Place, one.Place, true, 0, sight.Seconds);
            var along = Vector3.Dot(one.Place - track.Farthest, one.Forward);
            if (along > 0 == track.IsForward)
                track.Farthest = one.Place;
            else if (MathF.Abs(along) > Step)
                track = track with { Farthest = one.Place, IsForward = !track.IsForward, Changes = track.Changes + 1 };
            if (track.Changes >= TooOften)
                faults.Add("a car shunts to and fro", one.Who, $"{TooOften} times since {track.Since:0} s");
            tracks.Keep(one.Who, track);
        }
        tracks.EndMoment();
    }
}
