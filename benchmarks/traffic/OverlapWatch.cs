/*
 * Each Update collects the pairs of cars that collide at that moment: the touching pairs that the
 * traffic world reports if it is on wheels, otherwise the pairs that a grid search finds in the
 * given poses. Note counts a pair in Kinds only if the previous call didn't have it, so a
 * collision that lasts counts once. The counts therefore depend on how often Update is called.
 */
using System.Numerics;
using Streethaul.Entities;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;

namespace Streethaul.Bench;

/// <summary>Counts how often cars drive into each other. Cars without bodies then overlap; those with bodies only touch.</summary>
sealed class OverlapWatch(TrafficWorld traffic)
{
    const float CellSize = 8;

    readonly PathGraphSystem.Singleton graph = traffic.Graph;

    readonly Dictionary<(int X, int Z), List<int>> cells = [];
    HashSet<(Entity, Entity)> overlaps = [], before = [];

    public int New => Kinds.Values.Sum();

    /// <summary>The number of collisions for each relation between the paths of the two cars.</summary>
    public SortedDictionary<string, int> Kinds { get; } = [];

    public void Update(List<CarPose> cars)
    {
        (overlaps, before) = (before, overlaps);
        // After the swap this set holds the pairs from two calls ago, so it has to be emptied
        // before new ones are noted.
        overlaps.Clear();
        if (traffic.IsOnWheels)
            foreach (var (a, b) in traffic.FindTouching())
                Note(a, b);
        else
            FindOverlaps(cars);
    }

    void FindOverlaps(List<CarPose> cars)
    {
        foreach (var cell in cells.Values)
            cell.Clear();
        for (var i = 0; i < cars.Count; i++)
        {
            var (x, z) = ((int)MathF.Floor(cars[i].Position.X / CellSize), (int)MathF.Floor(cars[i].Position.Z / CellSize));
            // A car is compared only with those entered before it and enters its own cell
            // afterwards, so each pair is tested once and no car meets itself. Cars up to 8 m
            // apart on both axes are at most one cell apart.
            for (var dx = -1; dx <= 1; dx++)
                for (var dz = -1; dz <= 1; dz++)
                    if (cells.TryGetValue((x + dx, z + dz), out var others))
                        foreach (var other in others)
                            if (cars[other].Overlaps(cars[i]))
                                Note(cars[other].Car, cars[i].Car);
            if (!cells.TryGetValue((x, z), out var own))
                cells[(x, z)] = own = [];
            own.Add(i);
        }
    }

    void Note(Entity a, Entity b)
    {
        overlaps.Add((a, b));
        // The order within a pair can change between calls, so both orders are looked up.
        if (before.Contains((a, b)) || before.Contains((b, a)))
            return;
        var kind = Kind(PathOf(a), PathOf(b));
        Kinds[kind] = Kinds.GetValueOrDefault(kind) + 1;
    }

    int PathOf(Entity car) => traffic.Entities.Read<TrafficPathComponent>(car).CurrentGlobalPathIndex;

    string Kind(int a, int b) =>
        a == b ? "one behind the other"
        : graph.HasRelatedPath(a, b, PathGraphSystem.RelationType.Connected)
            || graph.HasRelatedPath(b, a, PathGraphSystem.RelationType.Connected)
            ? "on the next path"
        : graph.HasRelatedPath(a, b, PathGraphSystem.RelationType.Neighbour) ? "parting"
        : graph.HasRelatedPath(a, b, PathGraphSystem.RelationType.Intersected) ? "crossing"
        : Vector3.Distance(graph.GetEndPosition(a), graph.GetEndPosition(b)) < 0.1f ? "merging" : "others";
}
