using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

public sealed partial class TrafficSpawnerSystem
{
    // Chooses a node and one of its lanes.
    sealed partial class SpawnJob
    {
        const int FIND_NODE_ATTEMPT_COUNT = 20;

        /// <summary>
        /// Finds a place on the road and writes it into the parameters. Returns the
        /// node from which the car comes, or Null if every try failed.
        /// </summary>
        Entity InitializeSpawnData()
        {
            trafficSpawnParams.spawnPosition = Vector3.Zero;
            trafficSpawnParams.spawnRotation = Quaternion.Identity;
            trafficSpawnParams.speedLimit = 0;
            trafficSpawnParams.targetNodeEntity = Entity.Null;
            for (int draw = 0; draw < FIND_NODE_ATTEMPT_COUNT; draw++)
            {
                var node = spawner.nodes[randomGen.NextInt(spawner.nodes.Count)];
                if (TryNode(node))
                    return node;
            }
            return Entity.Null;
        }

        bool TryNode(Entity node)
        {
            if (!entities.TryRead(node, out TrafficNodeSettingsComponent settings) || !CanSpawn(settings))
                return false;
            if (!entities.TryRead<DynamicBuffer<PathConnectionElement>>(node, out var connections) || connections.Length == 0)
                return false;
            var connection = connections[randomGen.NextInt(connections.Length)];
            int path = connection.GlobalPathIndex;
            if (graph.GetRouteNodes(path).Length < 2 || !SourceNodeIsAvailable(node, settings, path)
                || !settings.IsAvailableForSpawn || !NodeAvailableForTarget(connection.ClosestConnectedNode))
                return false;

            bool betweenNodes = connection.HasSubNode && !connection.SameHash;
            bool onRoad = betweenNodes || settings.AllowedRouteRandomizeSpawning;
            bool anywhere = onRoad && !IsCrossed(path) && (betweenNodes || !HasCrossroadLight(node, connection.ClosestConnectedNode));
            if (!FindSpawnPositionOnRoad(node, connections, path, anywhere, out int waypoint))
                return false;

            TakeLane(node, path, waypoint);
            trafficSpawnParams.pathConnectionType = onRoad ? graph.GetPathData(path).PathConnectionType : PathConnectionType.TrafficNode;
            trafficSpawnParams.targetNodeEntity = onRoad ? connection.ConnectedNodeEntity : node;
            if (!onRoad && settings.TrafficNodeType == TrafficNodeType.Parking)
                currentParkingCarsCount++;
            return true;
        }

        /// <summary>The generator is copied, so all nodes that are checked until its next use get the same random number.</summary>
        bool CanSpawn(in TrafficNodeSettingsComponent settings) =>
            VantrelMathematicsExtension.ChanceDropped(settings.ChanceToSpawn, randomGen);

        bool SourceNodeIsAvailable(Entity node, in TrafficNodeSettingsComponent settings, int path) =>
            graph.GetPathData(path).IsAvailable(template.TrafficGroup)
            && !entities.Read<TrafficNodeCapacityComponent>(node).HasCar
            && (settings.TrafficNodeType != TrafficNodeType.Parking || currentParkingCarsCount < config.MaxParkingCarsCount);

        bool NodeAvailableForTarget(Entity node) =>
            spawner.nodeSet.Contains(node)
            && entities.Read<TrafficNodeSettingsComponent>(node).IsAvailableForSpawnTarget
            && !entities.Read<TrafficNodeCapacityComponent>(node).HasCar;

        /// <summary>Whether the lane leads through a junction with lights. New cars on it would already be past their light.</summary>
        bool HasCrossroadLight(Entity node, Entity next)
        {
            var from = entities.Read<TrafficNodeComponent>(node);
            var to = entities.Read<TrafficNodeComponent>(next);
            return from.CrossRoadIndex != -1 && from.CrossRoadIndex == to.CrossRoadIndex
                && (from.LightEntity != Entity.Null || to.LightEntity != Entity.Null);
        }

        /// <summary>Whether a path between two other nodes crosses the lane.</summary>
        bool IsCrossed(int path)
        {
            runtimePaths.TryGetValue(path, out var source, out var target);
            foreach (ref readonly var crossing in graph.GetIntersectedPaths(path))
            {
                runtimePaths.TryGetValue(crossing.IntersectedPathIndex, out var otherSource, out var otherTarget);
                if (otherSource != source && otherTarget != source && otherTarget != target)
                    return true;
            }
            return false;
        }

        void TakeLane(Entity node, int path, int waypoint)
        {
            trafficSpawnParams.previousNodeEntity = node;
            trafficSpawnParams.globalPathIndex = path;
            trafficSpawnParams.trafficPathComponent = new TrafficPathComponent
            {
                LocalPathNodeIndex = waypoint + 1,
                CurrentGlobalPathIndex = path,
                DestinationWayPoint = graph.GetPathNodeData(path, waypoint + 1).Position,
            };
            SetLateralOffset();
        }
    }
}
