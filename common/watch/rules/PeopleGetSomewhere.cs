using System.Numerics;

namespace Streethaul.Common;

/// <summary>Nobody walks on the spot, to and fro, or in a small circle.</summary>
sealed class PeopleGetSomewhere : SightRule
{
    const float Spot = 1, Circle = 3, FarToWalk = 15; // metres
    const double LongestOnSpot = 4; // seconds

    /// <param name="Anchor">The middle of a circle with a radius of 3 m. Since the person was there, he hasn't left the circle.</param>
    /// <param name="Walked">Metres that the person has walked since he was at the anchor.</param>
    /// <param name="Trodden">Like the anchor, but for a circle with a radius of 1 m.</param>
    /// <param name="Since">The time, in seconds, at which the person was in the middle of this smaller circle.</param>
    record struct Track(Vector3 Last, Vector3 Anchor, float Walked, Vector3 Trodden, double Since);

    readonly RuleMemory<Track> tracks = new();

    public override void Check(Sight sight, Faults faults)
    {
        foreach (var one in sight.All)
        {
            if (one.IsCar || one.Rests)
                continue;
            if (!tracks.Knows(one.Who, out var track))
                track = new Track(one.Place, one.Place, 0, one.Place, sight.Seconds);
            track.Walked += Vector3.Distance(track.Last, one.Place);
            track.Last = one.Place;
            var walks = sight.MovesLegs(one);
            if (!walks || Vector3.Distance(track.Anchor, one.Place) > Circle)
                track = track with { Anchor = one.Place, Walked = 0 };
            if (!walks || Vector3.Distance(track.Trodden, one.Place) > Spot)
                track = track with { Trodden = one.Place, Since = sight.Seconds };
            if (track.Walked > FarToWalk)
                faults.Add("a person walks in circles or to and fro", one.Who);
            else if (sight.Seconds - track.Since > LongestOnSpot)
                faults.Add("a person walks on the spot", one.Who);
            tracks.Keep(one.Who, track);
        }
        tracks.EndMoment();
    }
}
