using System.Numerics;
using Streethaul.Entities;
using Streethaul.Sim.Roads;

namespace Streethaul.Bench;

/// <summary>Counts how often cars drive into each other. Their boxes are a little smaller than they are.</summary>
sealed class OverlapWatch(PathGraphSystem.Singleton graph)
{
    const float Shrunk = 0.1f, CellSize = 8;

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
        if (!Overlap(a, b)) return;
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

    /// <summary>Two boxes on the ground are apart if one of their four axes parts them.</summary>
    static bool Overlap(in CarPose a, in CarPose b) =>
        !Parts(a.Forward, a, b) && !Parts(Right(a.Forward), a, b) && !Parts(b.Forward, a, b) && !Parts(Right(b.Forward), a, b);

    static bool Parts(Vector3 axis, in CarPose a, in CarPose b) =>
        Math.Abs(Vector3.Dot(b.Position - a.Position, axis)) > Reach(a, axis) + Reach(b, axis);

    static float Reach(in CarPose car, Vector3 axis) =>
        Math.Abs(Vector3.Dot(car.Forward, axis)) * (car.Extents.Z - Shrunk) + Math.Abs(Vector3.Dot(Right(car.Forward), axis)) * (car.Extents.X - Shrunk);

    static Vector3 Right(Vector3 forward) => new(forward.Z, 0, -forward.X);
}
