/*
 * Sorts the cars of each moment into a grid of square cells and tests each one only against those
 * entered before it in its own and the eight neighbouring cells, so each pair is tested once.
 */
namespace Streethaul.Bench;

/// <summary>No car stands in another one, or passes slowly through it.</summary>
sealed class CarsStandApart : SightRule
{
    const float Cell = 20; // metres, longer than most vehicles
    const float Noticed = 2; // seconds

    readonly Dictionary<(int X, int Z), List<Seen>> cells = [];

    public override void Check(Sight sight, Faults faults)
    {
        cells.Clear();
        foreach (var one in sight.All)
        {
            if (!one.IsCar)
                continue;
            // Floor keeps the cells equally wide below zero: -5 m gives cell -1, where a plain
            // cast would give 0.
            var (x, z) = ((int)MathF.Floor(one.Place.X / Cell), (int)MathF.Floor(one.Place.Z / Cell));
            for (var dx = -1; dx <= 1; dx++)
                for (var dz = -1; dz <= 1; dz++)
                    foreach (var other in cells.GetValueOrDefault((x + dx, z + dz), []))
                        if (one.Vehicle != other.Vehicle && one.Overlaps(other))
                            faults.AddIfLasts(Noticed, "a car stands in another", one.Who, () => $"in #{other.Who.Index}");
            if (!cells.TryGetValue((x, z), out var own))
                cells[(x, z)] = own = [];
            own.Add(one);
        }
    }
}
