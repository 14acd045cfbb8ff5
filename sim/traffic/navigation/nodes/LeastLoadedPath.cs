using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>Sends vehicles where the fewest others are, so that a city doesn't fill up in one place.</summary>
sealed class LeastLoadedPath(EntityManager entities)
{
    /// <summary>The room of a car with its distance to the next one, in metres.</summary>
    const float CarRoom = 7;
    const float SameLoad = 0.001f;

    readonly List<(int Path, Entity Node)> candidates = [];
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
    /// Replaces the chosen way if there are several. Among equally loaded ones it draws. The vehicle has already looked at the light of
    /// the chosen way, so another one must have the same.
    /// </summary>
    /// <param name="start">The node from which the ways lead.</param>
    internal void Choose(
        PathGraphSystem.Singleton graph,
        Entity vehicle,
        TrafficTypeComponent type,
        int currentPath,
        Entity start,
        ref int nextPath,
        ref Entity nextNode)
    {
        var ways = graph.GetConnectedPaths(currentPath);
        if (nextPath == currentPath || ways.Length < 2)
            return;
        float least = float.MaxValue;
        Entity light = OwnLight(start, nextPath);
        foreach (int way in ways)
        {
            Entity node = nodes.TryToGetConnectedNode(way);
            if (node == Entity.Null || !graph.IsAvailable(way, type) || !IsOpen(node) || OwnLight(start, way) != light)
                continue;
            float load = Load(graph, way);
            if (load < least - SameLoad)
            {
                candidates.Clear();
                least = load;
            }
            else if (load >= least + SameLoad)
                continue;
            candidates.Add((way, node));
        }
        if (candidates.Count == 0)
            return;
        int drawn = VantrelMathematicsExtension.GetRandomGen(time, vehicle.Index).NextInt(candidates.Count);
        (nextPath, nextNode) = candidates[drawn];
        candidates.Clear();
    }

    /// <summary>None for a way without an arrow.</summary>
    Entity OwnLight(Entity start, int path)
    {
        if (entities.TryRead<DynamicBuffer<PathConnectionElement>>(start, out var ways))
            foreach (ref var way in ways)
                if (way.GlobalPathIndex == path)
                    return way.CustomLightEntity;
        return Entity.Null;
    }

    /// <summary>A closed way is always the emptiest, so it would draw everybody in.</summary>
    bool IsOpen(Entity node)
    {
        ref readonly var settings = ref entities.Read<TrafficNodeSettingsComponent>(node);
        return !settings.IsClosed && (settings.TrafficNodeType != TrafficNodeType.Parking || HasRoom(node));
    }

    bool HasRoom(Entity parkingNode) => !parkingIsFull
        && entities.Read<TrafficNodeAvailableComponent>(parkingNode).IsAvailable
        && entities.Read<TrafficNodeCapacityComponent>(parkingNode).HasSlots;

    /// <summary>How full the path is, and half as much how full those after it are.</summary>
    float Load(PathGraphSystem.Singleton graph, int path)
    {
        float behind = 0;
        foreach (int next in graph.GetConnectedPaths(path))
            behind += Fullness(graph, next);
        return Fullness(graph, path) + 0.5f * behind;
    }

    float Fullness(PathGraphSystem.Singleton graph, int path) =>
        cars[path].Length / Math.Max(graph.GetPathData(path).PathLength / CarRoom, 1);
}
