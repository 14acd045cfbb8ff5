using System.Numerics;

namespace Streethaul.Bench;

/// <summary>No car drives to and fro again and again.</summary>
sealed class CarsDontShunt : SightRule
{
    /// <summary>
    /// In metres. A car that drives back as far as the first has changed its direction. One that is farther away than the second has got
    /// away, and the count begins anew.
    /// </summary>
    const float Step = 0.5f, Away = 12;

    /// <summary>A car that leaves a narrow parking place changes its direction two or three times.</summary>
    const int TooOften = 6;

    /// <param name="Anchor">Where the car last got away.</param>
    /// <param name="Farthest">The farthest place in the present direction.</param>
    record struct Track(Vector3 Anchor, Vector3 Farthest, bool IsForward, int Changes, double Since);

    readonly Memory<Track> tracks = new();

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
