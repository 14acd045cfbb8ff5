using System.Numerics;

namespace Streethaul.Common;

/// <summary>No car crawls along though nobody is before it.</summary>
sealed class CarsKeepPace : SightRule
{
    /// <summary>Metres a second. A pedestrian would overtake such a car. In a car park, cars drive a little faster.</summary>
    const float Crawling = 1.6f;

    /// <summary>Metres. Nobody needs so many to leave a parking place or to look round a corner.</summary>
    const float Noticed = 20;

    /// <summary>Metres before a car that have to be free. A car with less room may drive slowly.</summary>
    const float Room = 12;

    readonly RuleMemory<(Vector3 Last, float Crawled)> tracks = new();

    public override void Check(Sight sight, Faults faults)
    {
        foreach (var one in sight.All)
        {
            if (!one.IsCar || one.Vehicle != one.Who || one.Rests)
                continue;
            if (!tracks.Knows(one.Who, out var track))
                track = (one.Place, 0);
            var step = Vector3.Distance(track.Last, one.Place);
            if (step > Crawling * SecondsBetween)
                track.Crawled = 0;
            else if (step > 0 && IsFree(one, sight))
                track.Crawled += step;
            if (track.Crawled > Noticed)
                faults.Add("a car crawls along a free street", one.Who);
            tracks.Keep(one.Who, track with { Last = one.Place });
        }
        tracks.EndMoment();
    }

    static bool IsFree(Seen car, Sight sight)
    {
        if (car.StopLine is { IsRed: true } line && Vector3.Distance(line.Place, car.Front) < Room)
            return false;
        var middle = car.Front + car.Forward * (Room / 2);
        return !sight.All.Exists(other =>
            other.Vehicle != car.Who && Vector3.Distance(other.Place, middle) < Room / 2 + other.Extents.Z);
    }
}
