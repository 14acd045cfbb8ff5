/*
 * Groups streets with a union-find: parent leads from the index of a street to the root of its
 * group. Add takes the tiles one by one, in any order, since new street ends are compared with
 * those filed before. ConnectedShare then sums the lengths by root.
 */
using System.Numerics;
using Streethaul.Features;
using Streethaul.Tiles;

namespace Streethaul.Tests.Tiles;

/// <summary>The streets of many tiles as one network. They are connected at junctions, and at tile borders where their ends meet.</summary>
sealed class CityStreets
{
    /// <summary>
    /// A cell must be at least as wide as the gap, or the 3 by 3 cells searched around an end could
    /// miss a partner.
    /// </summary>
    const float BorderGap = 2, Cell = 10;

    readonly List<Line> streets = [];
    readonly List<int> parent = [];
    readonly Dictionary<(int, int), List<(int Street, Vector3 End)>> ends = [];

    public void Add(Tile tile)
    {
        var first = streets.Count;
        foreach (var street in tile.GetFeatures<Line>(Line.FinalizedSlot) ?? [])
        {
            parent.Add(streets.Count);
            streets.Add(street);
        }
        // Junctions count streets within their own tile, so first is added: with 40 streets
        // already here, index 3 means street 43.
        foreach (var junction in tile.GetFeatures<EasyJunction>(EasyJunction.Slot) ?? [])
            foreach (var road in junction.junctionRoads)
                Join(first + road.tileBlockIndex, first + junction.junctionRoads[0].tileBlockIndex);
        for (var i = first; i < streets.Count; i++)
            if (!streets[i].removeFlag)
                JoinNeighbors(i, streets[i].startPoint, streets[i].endPoint);
    }

    void JoinNeighbors(int street, params ReadOnlySpan<Vector3> streetEnds)
    {
        foreach (var end in streetEnds)
        {
            var (x, z) = ((int)MathF.Floor(end.X / Cell), (int)MathF.Floor(end.Z / Cell));
            // Visits the cell itself and its eight neighbours: 5, for example, gives x + 1 and z +
            // 0. Ends within the same tile are passed over, as only junctions connect those.
            for (var cell = 0; cell < 9; cell++)
                foreach (var (other, otherEnd) in ends.GetValueOrDefault((x + cell % 3 - 1, z + cell / 3 - 1)) ?? [])
                    if (streets[other].tileCenter != streets[street].tileCenter && Vector3.Distance(otherEnd, end) < BorderGap)
                        Join(street, other);
            if (!ends.TryGetValue((x, z), out var here))
                ends[(x, z)] = here = [];
            here.Add((street, end));
        }
    }

    /// <summary>
    /// Points each visited street straight at the root, which keeps later searches short.
    /// </summary>
    int Root(int i) => parent[i] == i ? i : parent[i] = Root(parent[i]);
    void Join(int a, int b) => parent[Root(a)] = Root(b);

    /// <summary>The share of the total street length that belongs to the largest connected part.</summary>
    public float ConnectedShare
    {
        get
        {
            var lengths = new double[streets.Count];
            for (var i = 0; i < streets.Count; i++)
                if (!streets[i].removeFlag)
                    lengths[Root(i)] += streets[i].distance;
            // Groups of 300, 100 and 100 metres give 0.6. At least one street must have been
            // added, as Max throws on an empty array.
            return (float)(lengths.Max() / lengths.Sum());
        }
    }
}
