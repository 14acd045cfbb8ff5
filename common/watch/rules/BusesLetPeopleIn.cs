using System.Numerics;
using Streethaul.Entities;

namespace Streethaul.Common;

/// <summary>
/// No bus, tram or train leaves people behind at two stops in a row while nobody gets in or out. A full one may do so once.
/// </summary>
sealed class BusesLetPeopleIn : SightRule
{
    const int TooOften = 2;

    /// <summary>Metres from a vehicle to those who wait for it, or who get in or out.</summary>
    const float Beside = 3;

    /// <summary>Metres after which the vehicle has left the stop.</summary>
    const float Away = 15;

    /// <param name="Stop">Where the vehicle was last beside people who wait, or null once it has left them.</param>
    /// <param name="HasOpened">Whether anybody has got in or out there.</param>
    /// <param name="Closed">At how many stops, up to the last one, nobody could.</param>
    readonly record struct Track(Vector3? Stop, bool HasOpened, int Closed);

    readonly RuleMemory<Track> tracks = new();
    List<Seen> before = [];

    public override void Check(Sight sight, Faults faults)
    {
        var people = sight.All.FindAll(static one => !one.IsCar);
        var waiting = people.FindAll(static one => one.WaitsAtStop);
        List<Seen> gotInOrOut = [.. Missing(people, before), .. Missing(before, people)];
        before = people;
        foreach (var bus in sight.All)
        {
            if (!bus.IsBus || bus.Vehicle != bus.Who)
                continue;
            tracks.Knows(bus.Who, out var track);
            var wagons = sight.All.FindAll(part => part.Vehicle == bus.Who);
            if (waiting.Exists(one => IsBeside(one, wagons)))
                track = track with { Stop = bus.Place };
            if (track.Stop is { } stop)
                track = track with { HasOpened = track.HasOpened || gotInOrOut.Exists(one => IsBeside(one, wagons)) };
            else
                stop = bus.Place;
            if (Vector3.Distance(stop, bus.Place) > Away)
                track = new(null, false, track.HasOpened ? 0 : track.Closed + 1);
            if (track.Closed >= TooOften)
                faults.Add("a bus leaves people behind and doesn't open", bus.Who, $"at {stop:0}");
            tracks.Keep(bus.Who, track);
        }
        tracks.EndMoment();
    }

    /// <summary>Returns those who aren't among the others.</summary>
    static IEnumerable<Seen> Missing(List<Seen> people, List<Seen> others) =>
        people.ExceptBy(others.Select(static one => one.Who), static one => one.Who);

    static bool IsBeside(in Seen person, List<Seen> wagons)
    {
        var near = person with { Extents = person.Extents + new Vector3(Beside, 0, Beside) };
        return wagons.Exists(wagon => wagon.Overlaps(near));
    }
}
