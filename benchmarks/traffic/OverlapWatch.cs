using System.Numerics;
using Streethaul.Entities;
using Streethaul.Sim.Roads;

namespace Streethaul.Bench;

/// <summary>Counts how often cars drive into each other.</summary>
sealed class OverlapWatch(PathGraphSystem.Singleton graph)
{
    const float CellSize = 8;

    readonly Dictionary<(int X, int Z), List<int>> cells = [];
    HashSet<(Entity, Entity)> overlaps = [], before = [];

    public int New => Kinds.Values.Sum();

    /// <summary>How the paths of such cars lie to each other.</summary>
    public SortedDictionary<string, int> Kinds { get; } = [];

    public void Look(List<CarPose> cars)
    {
        (overlaps, before) = (before, overlaps);
        overlaps.Clear();
        foreach (var cell in cells.Values) cell.Clear();
        for (int i = 0; i < cars.Count; i++)
        {
            var (x, z) = ((int)MathF.Floor(cars[i].Position.X / CellSize), (int)MathF.Floor(cars[i].Position.Z / CellSize));
            for (int dx = -1; dx <= 1; dx++)
                for (int dz = -1; dz <= 1; dz++)
                    if (cells.TryGetValue((x + dx, z + dz), out var others))
                        foreach (int other in others)
                            Compare(cars[other], cars[i]);
            if (!cells.TryGetValue((x, z), out var own)) cells[(x, z)] = own = [];
            own.Add(i);
        }
    }

    void Compare(in CarPose a, in CarPose b)
    {
        if (!a.Overlaps(b)) return;
        overlaps.Add((a.Car, b.Car));
        if (before.Contains((a.Car, b.Car)) || before.Contains((b.Car, a.Car))) return;
        string kind = Kind(a.Path, b.Path);
        Kinds[kind] = Kinds.GetValueOrDefault(kind) + 1;
    }

    string Kind(int a, int b) =>
        a == b ? "one behind the other"
        : graph.HasRelatedPath(a, b, PathGraphSystem.RelationType.Connected) || graph.HasRelatedPath(b, a, PathGraphSystem.RelationType.Connected) ? "on the next path"
        : graph.HasRelatedPath(a, b, PathGraphSystem.RelationType.Neighbour) ? "parting"
        : graph.HasRelatedPath(a, b, PathGraphSystem.RelationType.Intersected) ? "crossing"
        : Vector3.Distance(graph.GetEndPosition(a), graph.GetEndPosition(b)) < 0.1f ? "merging" : "others";
}
