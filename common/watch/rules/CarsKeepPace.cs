using System.Numerics;

namespace Streethaul.Common;

/// <summary>No car crawls along though nobody is before it.</summary>
sealed class CarsKeepPace : SightRule
{
    /// <summary>
    /// Metres a second, and the metres after which somebody wonders why a car isn't faster. A pedestrian would overtake a car at the first
    /// speed, and nobody needs 20 m to leave a parking place or to look round a corner. Who looks for a place in a car park drives at the
    /// second one, but not so far.
    /// </summary>
    static readonly (float Speed, float Noticed)[] limits = [(1.6f, 20), (4, 60)];

    /// <summary>Metres before a car that have to be free. A car with less room may drive slowly.</summary>
    const float Room = 12;

    /// <param name="Crawled">For each limit, the metres since the car was faster.</param>
    readonly record struct Track(Vector3 Last, float[] Crawled);

    readonly RuleMemory<Track> tracks = new();

    public override void Check(Sight sight, Faults faults)
    {
        foreach (var one in sight.All)
        {
            if (!one.IsCar || one.Vehicle != one.Who || one.Rests)
                continue;
            if (!tracks.Knows(one.Who, out var track))
                track = new(one.Place, new float[limits.Length]);
            var step = Vector3.Distance(track.Last, one.Place);
            var counted = step > 0 && step <= limits[^1].Speed * SecondsBetween && IsFree(one, sight) ? step : 0;
            for (var i = 0; i < limits.Length; i++)
            {
                track.Crawled[i] = step > limits[i].Speed * SecondsBetween ? 0 : track.Crawled[i] + counted;
                if (track.Crawled[i] > limits[i].Noticed)
                    faults.Add("a car crawls along a free street", one.Who);
            }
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
