using System.Numerics;

namespace Streethaul.Bench;

/// <summary>No car stands in the street for two minutes. No light stays red for so long, and a queue moves on at each green.</summary>
sealed class CarsMoveOn : SightRule
{
    const float Progress = 4; // metres, less than the length of a car
    const double Patience = 120; // seconds

    readonly Memory<(Vector3 Anchor, double Since)> tracks = new();

    public override void Check(Sight sight, Faults faults)
    {
        foreach (var one in sight.All)
        {
            if (!one.IsCar || one.Rests)
                continue;
            if (!tracks.Knows(one.Who, out var track) || Vector3.Distance(track.Anchor, one.Place) > Progress)
                track = (one.Place, sight.Seconds);
            if (sight.Seconds - track.Since > Patience)
                faults.Add("a car stands in the street for two minutes", one.Who);
            tracks.Keep(one.Who, track);
        }
        tracks.EndMoment();
    }
}
