using System.Runtime.InteropServices;
using Streethaul.Sim;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Content;

/// <summary>
/// Knows which turns the next cars at a junction will take. Cars wait for an obstacle on any turn that leaves their lane. So a truck that
/// reaches over one of these turns would also hold up cars that take another one, and the truck might wait for them itself. That is why
/// cars see the truck only on its own turns and on those that somebody will take.
/// </summary>
sealed class ChosenTurns(EntityManager entities)
{
    /// <param name="ToFront">From the car's middle to the middle of the circle that fits into its front.</param>
    public readonly record struct Car(int Lane, int Next, Vector3 Middle, Vector3 ToFront);

    readonly Query cars = entities.Query()
        .All<TrafficTag, HasDriverTag, LocalTransform, BoundsComponent>()
        .All<TrafficPathComponent, TrafficDestinationComponent>();

    /// <summary>For each lane, the car that is nearest to its end.</summary>
    readonly Dictionary<int, (float ToEnd, int Next)> firsts = [];
    readonly HashSet<int> chosen = [];

    /// <summary>All cars near the truck.</summary>
    public List<Car> Cars { get; } = [];

    public void Find(PathGraphSystem.Singleton graph, Vector3 center, float radius)
    {
        firsts.Clear();
        chosen.Clear();
        Cars.Clear();
        foreach (var chunk in cars)
        {
            var places = chunk.Read<LocalTransform>();
            var paths = chunk.Read<TrafficPathComponent>();
            var destinations = chunk.Read<TrafficDestinationComponent>();
            var bounds = chunk.Read<BoundsComponent>();
            foreach (var i in chunk)
            {
                var lane = paths[i].CurrentGlobalPathIndex;
                if (Vector3.DistanceSquared(places[i].Position, center) > radius * radius || !graph.Exist(lane))
                    continue;
                var toFront = places[i].Forward * MathF.Max(0, bounds[i].Extents.Z - bounds[i].Extents.X);
                Cars.Add(new(lane, destinations[i].NextGlobalPathIndex, places[i].Position, toFront));
                ref var first = ref CollectionsMarshal.GetValueRefOrAddDefault(firsts, lane, out var isKnown);
                if (!isKnown || destinations[i].DistanceToEndOfPath < first.ToEnd)
                    first = (destinations[i].DistanceToEndOfPath, destinations[i].NextGlobalPathIndex);
            }
        }
        foreach (var (lane, first) in firsts)
        {
            chosen.Add(lane);
            if (graph.Exist(first.Next))
                chosen.Add(first.Next);
            else
                foreach (var next in graph.GetConnectedPaths(lane))
                    chosen.Add(next);
        }
    }

    public bool Contains(int path) => chosen.Contains(path);
}
