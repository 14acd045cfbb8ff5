using Streethaul.Sim.Traffic;

namespace Streethaul.Sim.Roads;

// Chooses the next path at a traffic node.
public static partial class PathGraphExtension
{
    const uint SeedStep = 1337;

    /// <summary>A path that a car may take.</summary>
    public record struct TempPathData
    {
        public Entity ConnectedNode;
        public int GlobalPathIndex;

        /// <summary>The path's index among those that start at the node.</summary>
        public int LocalPathIndex;
        public float Weight;
        public PathConnectionType PathConnectionType;
    }

    public static List<TempPathData> GetAvailablePaths(TrafficTypeComponent trafficType, Entity sourceNodeEntity, EntityManager entities,
        PathGraphSystem.Singleton graph, out bool hasParkingSlot, out float sumWeight, int currentParkingCount = 0, int maxParkingCount = 0)
    {
        var paths = new List<TempPathData>();
        sumWeight = GetAvailablePathsNonAlloc(
            paths,
            trafficType,
            sourceNodeEntity,
            entities,
            graph,
            out hasParkingSlot,
            currentParkingCount,
            maxParkingCount);
        return paths;
    }

    /// <summary>Adds the paths that a car may take from a node, and returns the sum of their weights. Parking places are left out if
    /// <paramref name="maxParkingCount"/> cars are parked already; 0 is no limit.</summary>
    public static float GetAvailablePathsNonAlloc(
        List<TempPathData> availablePaths,
        TrafficTypeComponent trafficType,
        Entity sourceNodeEntity,
        EntityManager entities,
        PathGraphSystem.Singleton graph,
        out bool hasParkingSlot,
        int currentParkingCount = 0,
        int maxParkingCount = 0)
    {
        hasParkingSlot = false;
        if (!entities.TryRead<DynamicBuffer<PathConnectionElement>>(sourceNodeEntity, out var connections))
            return 0;
        var parkingAllowed = maxParkingCount == 0 || currentParkingCount < maxParkingCount;
        float sumWeight = 0;
        for (var i = 0; i < connections.Length; i++)
        {
            var node = connections[i].ConnectedNodeEntity;
            if (!entities.TryRead(node, out TrafficNodeCapacityComponent capacity))
                continue;
            ref readonly var settings = ref entities.Read<TrafficNodeSettingsComponent>(node);
            var usable = capacity.HasSlots;
            if (settings.TrafficNodeType == TrafficNodeType.Parking)
            {
                hasParkingSlot = true;
                usable &= parkingAllowed && entities.Read<TrafficNodeAvailableComponent>(node).IsAvailable;
            }
            ref readonly var path = ref graph.GetPathData(connections[i].GlobalPathIndex);
            if (!usable || !path.IsAvailable(trafficType))
                continue;
            availablePaths.Add(new TempPathData
            {
                ConnectedNode = node,
                GlobalPathIndex = connections[i].GlobalPathIndex,
                LocalPathIndex = i,
                Weight = settings.Weight,
                PathConnectionType = path.PathConnectionType,
            });
            sumWeight += settings.Weight;
        }
        return sumWeight;
    }

    /// <summary>
    /// Draws one of the paths by weight. The random number depends on the car and the current second, so a car that asks twice in the same
    /// second gets the same path.
    /// </summary>
    public static bool GetAvailablePath(List<TempPathData> availablePaths, float sumWeight, float currentTime, Entity trafficEntity,
        out TempPathData path, int maxSearchAttemptCount = 0)
    {
        path = default;
        if (availablePaths.Count == 0)
            return false;
        var seed = VantrelMathematicsExtension.GetSeed(currentTime, trafficEntity.Index, entityInQueryIndex: 0);
        for (var attempt = 0; attempt <= maxSearchAttemptCount; attempt++)
        {
            var drawn = new XorShift(unchecked(seed + SeedStep * (uint)attempt)).NextFloat() * sumWeight;
            float sum = 0;
            foreach (var candidate in availablePaths)
            {
                if (sum < drawn && drawn <= sum + candidate.Weight)
                {
                    path = candidate;
                    return true;
                }
                sum += candidate.Weight;
            }
        }
        return false;
    }
}
