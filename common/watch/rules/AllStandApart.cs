namespace Streethaul.Common;

/// <summary>Nobody stands in another person or car, or passes slowly through it.</summary>
sealed class AllStandApart : SightRule
{
    const float Cell = 20; // metres, longer than most vehicles
    const float CarsNoticed = 2, PeopleNoticed = 1; // seconds

    /// <summary>Metres by which one of two cars is higher if it was thrown onto the other. It then lies on it, and not in it.</summary>
    const float ThrownOnto = 0.5f;

    readonly Dictionary<(int X, int Z), List<Seen>> cells = [];

    public override void Check(Sight sight, Faults faults)
    {
        cells.Clear();
        foreach (var one in sight.All)
        {
            if (one.Lies)
                continue;
            var (x, z) = ((int)MathF.Floor(one.Place.X / Cell), (int)MathF.Floor(one.Place.Z / Cell));
            for (var dx = -1; dx <= 1; dx++)
                for (var dz = -1; dz <= 1; dz++)
                    foreach (var other in cells.GetValueOrDefault((x + dx, z + dz), []))
                        Compare(one, other, faults);
            if (!cells.TryGetValue((x, z), out var own))
                cells[(x, z)] = own = [];
            own.Add(one);
        }
    }

    static void Compare(in Seen one, in Seen other, Faults faults)
    {
        if (one.Vehicle == other.Vehicle && one.IsCar || !one.Overlaps(other))
            return;
        if (one.IsCar && other.IsCar && MathF.Abs(one.Place.Y - other.Place.Y) > ThrownOnto)
            return;
        var (first, second) = one.IsCar && !other.IsCar ? (other, one) : (one, other);
        var within = first.IsCar == second.IsCar ? "another" : second.Name;
        faults.AddIfLasts(
            first.IsCar ? CarsNoticed : PeopleNoticed,
            $"{first.Name} stands in {within}",
            first.Who,
            () => $"in #{second.Who.Index}");
    }
}
