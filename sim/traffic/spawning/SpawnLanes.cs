using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

public sealed partial class TrafficSpawnerSystem
{
    /// <summary>Chooses the node and the lane on which a new car starts.</summary>
    sealed class SpawnLanes(TrafficSpawnerSystem spawner, SpawnPlaces places)
    {
        const int FIND_NODE_ATTEMPT_COUNT = 20;

        /// <summary>
        /// Metres from which a lane is long. Cars may begin on its near part, whatever is at its ends, which may lie outside the
        /// simulated area. A shorter lane soon lies wholly inside.
        /// </summary>
        const float Long = 150;

        readonly EntityManager entities = spawner.Entities;
        readonly PathGraphSystem.Singleton graph = spawner.Graph;
        readonly TrafficNodeResolverSystem.RuntimePathDataRef runtimePaths =
            spawner.Entities.Singleton<TrafficNodeResolverSystem.RuntimePathDataRef>();
        readonly int maxParkingCars = spawner.spawnerConfig.MaxParkingCarsCount;
        readonly float randomLateralOffset =
            spawner.Entities.Singleton<TrafficDestinationConfigReference>().Config.RandomLateralOffset;
        readonly float time = (float)spawner.World.Time.ElapsedTime;
        int currentParkingCarsCount = spawner.CurrentParkingCarsCount;

        /// <summary>
        /// Finds a place on the road for the car and writes it into the parameters. Returns the
        /// node from which the car comes, or Null if every try failed.
        /// </summary>
        public Entity InitializeSpawnData(ref TrafficSpawnParams car, in TemplateEntityData template, ref XorShift random)
        {
            car.spawnPosition = Vector3.Zero;
            car.spawnRotation = Quaternion.Identity;
            car.speedLimit = 0;
            car.targetNodeEntity = Entity.Null;
            for (var draw = 0; draw < FIND_NODE_ATTEMPT_COUNT; draw++)
            {
                var node = spawner.nodes[random.NextInt(spawner.nodes.Count)];
                if (!FindLane(node, template, ref random, out var lane)
                    || !places.FindSpawnPositionOnRoad(ref car, lane, MayStartAnywhere(lane), template, ref random, out var waypoint))
                    continue;
                TakeLane(ref car, lane, waypoint);
                return node;
            }
            return Entity.Null;
        }

        /// <summary>Chooses one of the node's lanes at random. Returns false if no car may start there now.</summary>
        bool FindLane(Entity node, in TemplateEntityData template, ref XorShift random, out SpawnLane lane)
        {
            lane = default;
            if (!entities.TryRead(node, out TrafficNodeSettingsComponent settings) || !CanSpawn(settings, ref random))
                return false;
            if (!entities.TryRead<DynamicBuffer<PathConnectionElement>>(node, out var connections) || connections.Length == 0)
                return false;
            lane = new SpawnLane(node, settings, connections, connections[random.NextInt(connections.Length)]);
            return graph.GetRouteNodes(lane.Path).Length >= 2
                && SourceNodeIsAvailable(lane, template)
                && settings.IsAvailableForSpawn
                && NodeAvailableForTarget(lane);
        }

        static bool CanSpawn(in TrafficNodeSettingsComponent settings, ref XorShift random) => settings.ChanceToSpawn switch
        {
            >= 1 => true,
            <= 0 => false,
            var chance => random.NextFloat() < chance,
        };

        bool SourceNodeIsAvailable(in SpawnLane lane, in TemplateEntityData template) =>
            graph.GetPathData(lane.Path).IsAvailable(template.TrafficGroup)
            && !entities.Read<TrafficNodeCapacityComponent>(lane.Node).HasCar
            && (!lane.IsParkingPlace || currentParkingCarsCount < maxParkingCars);

        bool NodeAvailableForTarget(in SpawnLane lane)
        {
            var node = lane.Connection.ClosestConnectedNode;
            return entities.TryRead(node, out TrafficNodeSettingsComponent settings)
                && settings.IsAvailableForSpawnTarget
                && (IsLong(graph, lane.Path) || entities.IsEnabled<TrafficNodeAvailableTag>(node))
                && !entities.Read<TrafficNodeCapacityComponent>(node).HasCar;
        }

        public static bool IsLong(PathGraphSystem.Singleton graph, int path) => graph.GetPathData(path).PathLength >= Long;

        /// <summary>Whether the car may start at any place of the lane, and not only at its node.</summary>
        bool MayStartAnywhere(in SpawnLane lane) =>
            lane.IsOnRoad
            && !IsCrossed(lane.Path)
            && (lane.EndsBetweenNodes || !HasCrossroadLight(lane.Node, lane.Connection.ClosestConnectedNode));

        /// <summary>
        /// Whether a path crosses the lane, other than those that start or end at its first node, or end at its last one.
        /// </summary>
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

        /// <summary>Whether the lane leads through a junction with lights. New cars on it would already be past their light.</summary>
        bool HasCrossroadLight(Entity node, Entity next)
        {
            var from = entities.Read<TrafficNodeComponent>(node);
            var to = entities.Read<TrafficNodeComponent>(next);
            return from.CrossRoadIndex != -1 && from.CrossRoadIndex == to.CrossRoadIndex
                && (from.LightEntity != Entity.Null || to.LightEntity != Entity.Null);
        }

        void TakeLane(ref TrafficSpawnParams car, in SpawnLane lane, int waypoint)
        {
            var path = lane.Path;
            car.previousNodeEntity = lane.Node;
            car.globalPathIndex = path;
            car.trafficPathComponent = new TrafficPathComponent
            {
                LocalPathNodeIndex = waypoint + 1,
                CurrentGlobalPathIndex = path,
                DestinationWayPoint = graph.GetPathNodeData(path, waypoint + 1).Position,
            };
            SetLateralOffset(ref car);
            car.pathConnectionType = lane.IsOnRoad ? graph.GetPathData(path).PathConnectionType : PathConnectionType.TrafficNode;
            car.targetNodeEntity = lane.IsOnRoad ? lane.Connection.ConnectedNodeEntity : lane.Node;
            if (!lane.IsOnRoad && lane.IsParkingPlace)
                currentParkingCarsCount++;
        }

        /// <summary>Moves the car and its first waypoint to the same side, so that a lane's cars don't drive in one exact line.</summary>
        public void SetLateralOffset(ref TrafficSpawnParams car)
        {
            ref var path = ref car.trafficPathComponent;
            if (randomLateralOffset == 0 || path.CurrentGlobalPathIndex < 0)
                return;
            var offset = VantrelMathematicsExtension.GetRandomGen(time, car.targetNodeEntity.Index, car.spawnPosition)
                .NextFloat(-randomLateralOffset, randomLateralOffset);
            path.LateralOffset = offset;
            var passed = graph.GetPathNodeData(path.CurrentGlobalPathIndex, path.LocalPathNodeIndex - 1).Position;
            var direction = (path.DestinationWayPoint - passed).Normalized();
            var aside = new Vector3(-direction.Z, 0, direction.X) * offset;
            car.spawnPosition += aside;
            path.DestinationWayPoint += aside;
        }
    }

    /// <summary>A lane on which a new car may start.</summary>
    /// <param name="Node">The node at which the lane starts.</param>
    /// <param name="Connections">All lanes that start at the node.</param>
    /// <param name="Connection">The lane itself.</param>
    readonly record struct SpawnLane(
        Entity Node,
        TrafficNodeSettingsComponent Settings,
        DynamicBuffer<PathConnectionElement> Connections,
        PathConnectionElement Connection)
    {
        public int Path => Connection.GlobalPathIndex;
        public bool IsParkingPlace => Settings.TrafficNodeType == TrafficNodeType.Parking;

        /// <summary>Whether another node lies on the lane, before the node at its end.</summary>
        public bool EndsBetweenNodes => Connection.HasSubNode && !Connection.SameHash;

        /// <summary>Whether the car starts on its way to the next node. Otherwise it first stands at the lane's own node.</summary>
        public bool IsOnRoad => EndsBetweenNodes || Settings.AllowedRouteRandomizeSpawning;
    }
}
