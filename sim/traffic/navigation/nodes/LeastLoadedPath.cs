using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>Sends vehicles onto the emptiest of the paths that lead on, so that traffic spreads over the city.</summary>
sealed class LeastLoadedPath(EntityManager entities)
{
    /// <summary>Length of a car and its distance to the next one, in metres.</summary>
    const float CarRoom = 7;
    const float SameLoad = 0.001f;

    /// <param name="Node">The node to which the path leads.</param>
    readonly record struct Candidate(int Path, Entity Node);

    readonly List<Candidate> candidates = [];
    CarHashMap cars = null!;
    TrafficNodeResolverSystem.RuntimePathDataRef nodes;
    bool parkingIsFull;
    float time;

    internal void Prepare(int parkedCars, float now)
    {
        cars = entities.Singleton<TrafficObstacleSystem.Singleton>().CarHashMap;
        nodes = entities.Singleton<TrafficNodeResolverSystem.RuntimePathDataRef>();
        parkingIsFull = parkedCars >= entities.Singleton<TrafficSpawnerConfigBlobReference>().Reference.MaxParkingCarsCount;
        time = now;
    }

    /// <summary>
    /// Replaces the chosen path if several lead on. Among equally loaded paths, it picks one at random. The vehicle has already checked the
    /// light of the chosen path, so another path must have the same light.
    /// </summary>
    /// <param name="start">The node at which the paths start.</param>
    internal void Choose(
        PathGraphSystem.Singleton graph,
        Entity vehicle,
        TrafficTypeComponent type,
        int currentPath,
        Entity start,
        ref int nextPath,
        ref Entity nextNode)
    {
        var paths = graph.GetConnectedPaths(currentPath);
        if (nextPath == currentPath || paths.Length < 2)
            return;
        var least = float.MaxValue;
        var light = PathConnectionElement.LightOf(entities, start, nextPath);
        foreach (var path in paths)
        {
            var node = nodes.TryToGetConnectedNode(path);
            if (node == Entity.Null
                || !graph.IsAvailable(path, type)
                || !IsOpen(node)
                || PathConnectionElement.LightOf(entities, start, path) != light)
                continue;
            var load = Load(graph, path);
            if (load < least - SameLoad)
            {
                candidates.Clear();
                least = load;
            }
            else if (load >= least + SameLoad)
                continue;
            candidates.Add(new Candidate(path, node));
        }
        if (candidates.Count == 0)
            return;
        var drawn = VantrelMathematicsExtension.GetRandomGen(time, vehicle.Index).NextInt(candidates.Count);
        (nextPath, nextNode) = candidates[drawn];
        candidates.Clear();
    }

    /// <summary>Closed paths have to be left out: they are always the emptiest, so all vehicles would choose them.</summary>
    bool IsOpen(Entity node)
    {
        ref readonly var settings = ref entities.Read<TrafficNodeSettingsComponent>(node);
        return !settings.IsClosed && (settings.TrafficNodeType != TrafficNodeType.Parking || HasRoom(node));
    }

    bool HasRoom(Entity parkingNode) => !parkingIsFull
        && entities.Read<TrafficNodeAvailableComponent>(parkingNode).IsAvailable
        && entities.Read<TrafficNodeCapacityComponent>(parkingNode).HasSlots;

    /// <summary>How full the path is, plus half of how full the paths after it are.</summary>
    float Load(PathGraphSystem.Singleton graph, int path)
    {
        float behind = 0;
        foreach (var next in graph.GetConnectedPaths(path))
            behind += Occupancy(graph, next);
        return Occupancy(graph, path) + 0.5f * behind;
    }

    float Occupancy(PathGraphSystem.Singleton graph, int path) =>
        cars[path].Length / Math.Max(graph.GetPathData(path).PathLength / CarRoom, 1);
}
