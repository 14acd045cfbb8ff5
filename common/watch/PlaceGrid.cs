using System.Numerics;

namespace Streethaul.Common;

/// <summary>Finds out quickly whether one of many places is near.</summary>
sealed class PlaceGrid
{
    const float Cell = 5; // metres, the longest distance that can be asked for

    readonly Dictionary<(int X, int Z), List<Vector3>> cells = [];

    static (int X, int Z) CellOf(Vector3 place) => ((int)MathF.Floor(place.X / Cell), (int)MathF.Floor(place.Z / Cell));

    public void Clear() => cells.Clear();

    public void Add(Vector3 place)
    {
        if (!cells.TryGetValue(CellOf(place), out var known))
            cells[CellOf(place)] = known = [];
        known.Add(place);
    }

    public bool HasOneNear(Vector3 place, float distance)
    {
        var (x, z) = CellOf(place);
        for (var dx = -1; dx <= 1; dx++)
            for (var dz = -1; dz <= 1; dz++)
                if (cells.TryGetValue((x + dx, z + dz), out var known) && known.Exists(one => Vector3.Distance(one, place) < distance))
                    return true;
        return false;
    }
}
