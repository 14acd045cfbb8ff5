using System.Numerics;

namespace Streethaul.Bench;

/// <summary>Nobody walks on the spot, to and fro, or in a small circle.</summary>
sealed class PeopleGetSomewhere : SightRule
{
    const float Circle = 3, FarToWalk = 15; // metres
    const double LongestOnSpot = 15; // seconds

    /// <param name="Anchor">Where the person last got on.</param>
    /// <param name="Walked">Metres since then.</param>
    /// <param name="StoodAt">When the legs last stood still, in seconds.</param>
    record struct Track(Vector3 Last, Vector3 Anchor, float Walked, double StoodAt);

    readonly Memory<Track> tracks = new();

    public override void Check(Sight sight, Faults faults)
    {
        foreach (var one in sight.All)
        {
            if (one.IsCar || one.Rests)
                continue;
            if (!tracks.Knows(one.Who, out var track) || Vector3.Distance(track.Anchor, one.Place) > Circle)
                track = new Track(one.Place, one.Place, 0, sight.Seconds);
            track.Walked += Vector3.Distance(track.Last, one.Place);
            track.Last = one.Place;
            if (!sight.MovesLegs(one))
                track = track with { StoodAt = sight.Seconds, Walked = 0 };
            if (track.Walked > FarToWalk)
                faults.Add("a person walks in circles or to and fro", one.Who);
            else if (sight.Seconds - track.StoodAt > LongestOnSpot)
                faults.Add("a person walks on the spot", one.Who);
            tracks.Keep(one.Who, track);
        }
        tracks.EndMoment();
    }
}
