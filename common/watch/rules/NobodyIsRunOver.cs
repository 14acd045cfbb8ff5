using System.Numerics;
using Streethaul.Entities;

namespace Streethaul.Common;

/// <summary>
/// Nobody is knocked down as long as only the town's own drivers are on the road, nor does any of them drive through somebody who stays on
/// his feet. People who die out of view are removed at once, so those who are suddenly gone from under a car that drives count too.
/// </summary>
sealed class NobodyIsRunOver : SightRule
{
    const float Rolling = 1; // metres a second

    /// <summary>Metres a second. If a car drives through somebody more slowly, <see cref="AllStandApart"/> finds it.</summary>
    const float Driving = 2;

    readonly RuleMemory<Vector3> cars = new();
    readonly HashSet<Entity> present = [];
    readonly List<Seen> before = [];

    public override void Check(Sight sight, Faults faults)
    {
        present.Clear();
        present.UnionWith(sight.All.Select(static one => one.Who));
        foreach (var one in before)
            if (!present.Contains(one.Who) && sight.All.Exists(car => Drives(car, Rolling) && car.Overlaps(one)))
                faults.Add("a person is knocked down", one.Who, $"at {one.Place:0.0}");
        foreach (var car in sight.All)
            if (Drives(car, Driving))
                foreach (var one in sight.All)
                    if (!one.IsCar && !one.Lies && car.Overlaps(one))
                        faults.Add("a car drives through a person", one.Who, $"by #{car.Who.Index}");
        before.Clear();
        foreach (var one in sight.All)
            if (one.IsCar)
                cars.Keep(one.Who, one.Place);
            else
                before.Add(one);
        cars.EndMoment();
        foreach (var one in before)
            if (one.Lies)
                faults.Add("a person is knocked down", one.Who);
    }

    bool Drives(Seen car, float speed) =>
        cars.Knows(car.Who, out var last) && Vector3.Distance(last, car.Place) > speed * SecondsBetween;
}
