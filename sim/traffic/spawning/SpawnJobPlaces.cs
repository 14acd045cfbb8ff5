using Streethaul.Sim.Culling;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

public sealed partial class TrafficSpawnerSystem
{
    // Finds a free place on a lane, out of the player's view.
    sealed partial class SpawnJob
    {
        const int ATTEMPT_FIND_SPAWNPOSITION_COUNT_ON_ROAD = 10;

        /// <summary>Metres kept free on every side between new cars, on all lanes. Cars may move aside by half of it.</summary>
        const float Clearance = 1;

        /// <summary>A car that this run has created.</summary>
        /// <param name="Position">The middle of the car with its trailers.</param>
        /// <param name="ForwardExtents">Half the length of the car with its trailers.</param>
        readonly record struct CarSpawnInfo(int Path, Vector3 Position, float ForwardExtents, ObstacleLayout Layout);

        readonly List<CarSpawnInfo> tempSpawnCars = [];
        int placesTried;

        bool FindSpawnPositionOnRoad(
            Entity node,
            DynamicBuffer<PathConnectionElement> connections,
            int path,
            bool anywhere,
            out int waypoint)
        {
            waypoint = 0;
            var own = entities.Read<LocalTransform>(node);
            var position = own.Position;
            var forward = own.Forward;
            for (int candidate = 0; candidate < (anywhere ? ATTEMPT_FIND_SPAWNPOSITION_COUNT_ON_ROAD : 1); candidate++)
            {
                if (anywhere)
                    GetSpawnData(path, out position, out forward, out waypoint);
                if (!IsFree(connections, path, position, forward))
                    continue;
                trafficSpawnParams.spawnPosition = position;
                trafficSpawnParams.spawnRotation = anywhere ? Rotations.Look(forward) : own.Rotation;
                trafficSpawnParams.speedLimit = graph.GetPathNodeData(path, waypoint).SpeedLimit;
                return true;
            }
            return false;
        }

        void GetSpawnData(int path, out Vector3 position, out Vector3 direction, out int waypoint)
        {
            graph.GetPositionOnRoad(
                path,
                randomGen.NextFloat() * graph.GetPathData(path).PathLength,
                out position,
                out direction,
                out waypoint);
            waypoint = Math.Min(waypoint, graph.GetRouteNodes(path).Length - 2);
        }

        /// <summary>PERF: the fastest checks come first, because they run thousands of times in a full city.</summary>
        bool IsFree(DynamicBuffer<PathConnectionElement> connections, int path, Vector3 position, Vector3 forward)
        {
            placesTried++;
            if (spawner.IsInMiddle(position))
                return false;
            if (IsInitialSpawn ? CheckForPlayerFar(position) : CheckForPlayerDistance(position))
                return false;
            float toEnd = template.AdditionalOffset + config.MinSpawnCarDistance;
            if (Vector3.DistanceSquared(position, graph.GetEndPosition(path)) < toEnd * toEnd)
                return false;
            var middle = position - forward * template.AdditionalOffsetHalf;
            return !IsForbiddenSpawnPlace(middle)
                && !NeighborPathsHasObstacle(connections, middle)
                && !IsOnNewCar(LayoutOf(middle, Rotations.Look(forward)));
        }

        bool NeighborPathsHasObstacle(DynamicBuffer<PathConnectionElement> connections, Vector3 position)
        {
            foreach (ref var connection in connections)
                if (!CanSpawn(connection.GlobalPathIndex, position))
                    return true;
            return false;
        }

        /// <summary>Whether the cars that this run has created on the path leave enough room.</summary>
        bool CanSpawn(int path, Vector3 position)
        {
            foreach (var car in tempSpawnCars)
                if (car.Path == path
                    && Vector3.Distance(car.Position, position) < car.ForwardExtents
                        + template.TotalHalfLength
                        + config.MinSpawnCarDistance)
                    return false;
            return true;
        }

        /// <summary>Lanes that join or cross have different nodes, so checking the lanes of one node isn't enough.</summary>
        bool IsOnNewCar(in ObstacleLayout layout)
        {
            foreach (var car in tempSpawnCars)
                if (ObstacleLayoutHelper.Intersects(layout, car.Layout, fullCalc: true))
                    return true;
            return false;
        }

        ObstacleLayout LayoutOf(Vector3 middle, Quaternion rotation) =>
            new(middle, rotation, template.Bounds.Extents with { Z = template.TotalHalfLength }, Clearance / 2, calcLimits: true);

        /// <summary>Whether the player could see the car appear, or is too far away to meet it.</summary>
        bool CheckForPlayerDistance(Vector3 position)
        {
            if (mayAppearInView)
                return false;
            foreach (var cullPoint in spawner.cullPoints)
                if (DistanceSQ(cullPoint, position) is var distance
                    && (distance <= cullConfig.VisibleDistanceSQ || distance >= cullConfig.MaxDistanceSQ))
                    return true;
            return false;
        }

        bool CheckForPlayerFar(Vector3 position)
        {
            foreach (var cullPoint in spawner.cullPoints)
                if (DistanceSQ(cullPoint, position) >= cullConfig.MaxDistanceSQ)
                    return true;
            return false;
        }

        /// <summary>Measures like culling does. Otherwise a car could be created where it is culled at once.</summary>
        float DistanceSQ(Vector3 cullPoint, Vector3 position) =>
            cullConfig.IgnoreY
                ? Vector2.DistanceSquared(cullPoint.To2DSpace(), position.To2DSpace())
                : Vector3.DistanceSquared(cullPoint, position);

        /// <summary>Whether a car that existed before is too close, in any direction.</summary>
        bool IsForbiddenSpawnPlace(Vector3 position)
        {
            if (carHashMap.IsEmpty)
                return false;
            const float cell = HashMapHelper.DEFAULT_CELL_RADIUS;
            float reach = template.TotalHalfLength + config.MinSpawnCarDistance;
            var first = HashMapHelper.GetHashPosition(position.Flat() - new Vector3(reach, 0, reach), cell);
            var last = HashMapHelper.GetHashPosition(position.Flat() + new Vector3(reach, 0, reach), cell);
            for (int x = first.X; x <= last.X; x++)
                for (int z = first.Z; z <= last.Z; z++)
                    foreach (ref readonly var car in carHashMap.CarHashMap![HashMapHelper.GetHashMapPositionWithCell(
                            new HashCell(x, 0, z))])
                        if (Vector3.DistanceSquared(car.Position, position) < reach * reach)
                            return true;
            return false;
        }
    }
}
