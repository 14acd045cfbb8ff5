using System.Numerics;

namespace Streethaul.Bench;

/// <summary>Nobody stands about for three minutes, unless one sees why. No light stays red for so long.</summary>
sealed class PeopleMoveOn : SightRule
{
    /// <summary>Metres. Others who squeeze past shove somebody who stands by less.</summary>
    const float Progress = 2;

    const double Patience = 180; // seconds

    readonly Memory<(Vector3 Anchor, double Since)> tracks = new();

    public override void Check(Sight sight, Faults faults)
    {
        foreach (var one in sight.All)
        {
            if (one.IsCar || one.Rests || one.HasReasonToStand)
                continue;
            if (!tracks.Knows(one.Who, out var track) || Vector3.Distance(track.Anchor, one.Place) > Progress)
                track = (one.Place, sight.Seconds);
            if (sight.Seconds - track.Since > Patience)
                faults.Add("a person stands about for three minutes", one.Who);
            tracks.Keep(one.Who, track);
        }
        tracks.EndMoment();
    }
}
