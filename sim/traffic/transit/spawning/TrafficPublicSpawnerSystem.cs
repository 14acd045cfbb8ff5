using Streethaul.Sim.Culling;
using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>Spawns the vehicles of public transport, one at a time.</summary>
[CreatedOnRequest]
[RunsIn<SpawnerGroup>]
[RunsAfter<TrafficSpawnerSystem>]
public sealed class TrafficPublicSpawnerSystem : EntitySystem
{
    /// <summary>A node of a route at which a vehicle can be spawned now.</summary>
    public readonly record struct RouteNode(int Index, Entity TrafficNodeEntity, Vector3 Position, Quaternion Rotation)
    {
        internal RouteNode(int index, in FixedRouteNodeElement place)
            : this(index, place.TrafficNodeEntity, place.Position, place.Rotation) { }
    }

    readonly record struct Request(TrafficSpawnParams Vehicle, RouteTempEntitySettingsComponent Place, bool IgnoreCamera);

    const int NoIndex = -1;

    /// <summary>Metres from a new vehicle to any car. Road nodes only check for the room of a car, but a bus is longer.</summary>
    const float FreeRadius = 15;

    /// <summary>Half the size of a bus in metres.</summary>
    static readonly Vector3 bus = new(1.3f, 1.5f, 6);

    readonly List<RouteNode> available = [];
    TrafficSpawnerSystem trafficSpawner = null!;
    Query routes = null!, newVehicles = null!, cars = null!;
    float spawnTime;
    int nextSpawnIndex = NoIndex;

    protected override void OnCreate()
    {
        trafficSpawner = World.GetOrCreate<TrafficSpawnerSystem>();
        routes =
            Entities.Query().All<TrafficPublicRouteSettings, TrafficPublicRouteCapacityComponent, DynamicBuffer<FixedRouteNodeElement>>();
        cars = Entities.Query().All<TrafficTag, LocalTransform>().None<TrailerSubEntity>();
        newVehicles = Entities.Query().All<TrafficPublicInitComponent>();
        RunsOnlyWith(routes);
        RunsOnlyWith<PathGraphSystem.Singleton>();
        RunsOnlyWith<TrafficPublicSpawnerSettingsReference>();
    }

    /// <summary>Spawns the next vehicle at this node of the first route that has any free node, even if that route is full.</summary>
    public void ForceSpawn(int routeNodeIndex) => nextSpawnIndex = routeNodeIndex;

    protected override void OnUpdate()
    {
        var now = (float)World.Time.ElapsedTime;
        if (spawnTime > now && nextSpawnIndex == NoIndex || !trafficSpawner.InitialSpawned)
            return;
        // A bus would appear in a car that the other spawner has added in this frame, because that car doesn't exist yet.
        if (trafficSpawner.LastSpawnTime == World.Time.ElapsedTime)
            return;
        spawnTime = now + Entities.Singleton<TrafficPublicSpawnerSettingsReference>().Config.SpawnFrequency;
        if (FindVehicle(now) is { } request)
            Spawn(request);
    }

    Request? FindVehicle(float now)
    {
        foreach (var chunk in routes)
            foreach (var i in chunk)
            {
                var settings = chunk.Read<TrafficPublicRouteSettings>()[i];
                ref var vehicles = ref chunk.Write<TrafficPublicRouteCapacityComponent>()[i];
                var isFull = vehicles.CurrentVehicleCount >= settings.MaxVehicleCount;
                vehicles.WasFull |= isFull;
                if (isFull && nextSpawnIndex == NoIndex)
                    continue;
                var nodes = chunk.Read<DynamicBuffer<FixedRouteNodeElement>>()[i];
                GetAvailableNodes(nodes, isFull, available);
                if (vehicles.WasFull)
                    PreferOutOfSight(available);
                if (available.Count == 0
                    || Describe(chunk.Entities[i], settings, nodes, Choose(chunk.Entities[i], nodes, now)) is not { } request)
                    continue;
                vehicles.CurrentVehicleCount++;
                return request;
            }
        return null;
    }

    /// <param name="isFull">The nodes of a full route are all marked as unavailable, so the mark is ignored.</param>
    void GetAvailableNodes(DynamicBuffer<FixedRouteNodeElement> nodes, bool isFull, List<RouteNode> result)
    {
        result.Clear();
        for (var i = 0; i < nodes.Length; i++)
        {
            ref readonly var node = ref nodes[i];
            if ((node.IsAvailable || isFull) && !node.IsChangeLaneNode && IsNearAndFree(node.TrafficNodeEntity) && HasRoom(node.Position))
                result.Add(new RouteNode(i, node));
        }
    }

    /// <summary>Whether the road node lies in the part of the city that has cars, and no car stands on it.</summary>
    bool IsNearAndFree(Entity roadNode) =>
        Entities.TryRead(roadNode, out CullStateComponent cull)
        && cull.State != CullState.Culled
        && Entities.TryRead(roadNode, out TrafficNodeAvailableComponent availability)
        && availability.IsAvailable;

    /// <summary>Leaves only nodes that the player doesn't see, if there are any.</summary>
    void PreferOutOfSight(List<RouteNode> nodes)
    {
        var sight = new PlayersSight(World.Host);
        if (nodes.Exists(node => !IsSeen(node)))
            nodes.RemoveAll(IsSeen);

        bool IsSeen(RouteNode node) => sight.Notices(node.Position, Vector3.Transform(Vector3.UnitZ, node.Rotation), bus);
    }

    bool HasRoom(Vector3 position)
    {
        foreach (var chunk in cars)
        {
            var transforms = chunk.Read<LocalTransform>();
            foreach (var i in chunk)
                if (Vector3.DistanceSquared(transforms[i].Position, position) < FreeRadius * FreeRadius)
                    return false;
        }
        return true;
    }

    RouteNode Choose(Entity route, DynamicBuffer<FixedRouteNodeElement> nodes, float now)
    {
        if (nextSpawnIndex != NoIndex)
        {
            var forced = nextSpawnIndex;
            nextSpawnIndex = NoIndex;
            return new RouteNode(forced, nodes[forced]);
        }
        // The last node is picked only if it is the only one.
        return available[VantrelMathematicsExtension.GetRandomGen(now, route).NextInt(Math.Max(available.Count - 1, 1))];
    }

    /// <summary>Returns null if no lane leads from the start to the route's next node, or if the route has no vehicle.</summary>
    Request? Describe(Entity route, TrafficPublicRouteSettings settings, DynamicBuffer<FixedRouteNodeElement> nodes, RouteNode start)
    {
        var nextIndex = (start.Index + 1) % nodes.Length;
        var next = nodes[nextIndex];
        var path = PathBetween(start.TrafficNodeEntity, next.TrafficNodeEntity);
        if (path < 0 || settings.VehicleModel == -1)
            return null;
        var waypoints = Entities.Singleton<PathGraphSystem.Singleton>().GetRouteNodes(path);
        var ahead = Math.Max(nodes[start.Index].CustomLocalTargetWaypointIndex, 1); // Above 1 where a lane change ends within a path.
        var vehicle = new TrafficSpawnParams(start.Position, start.Rotation, DestinationOf(nodes, start))
        {
            trafficPathComponent = new TrafficPathComponent
            {
                DestinationWayPoint = waypoints[ahead].Position,
                PreviousDestination = waypoints[ahead - 1].Position,
                LocalPathNodeIndex = ahead,
                CurrentGlobalPathIndex = path,
            },
            targetNodeEntity = next.TrafficNodeEntity,
            previousNodeEntity = start.TrafficNodeEntity,
            spawnNodeEntity = start.TrafficNodeEntity,
            hasDriver = true,
            carModelIndex = settings.VehicleModel,
            globalPathIndex = path,
            customSpawnData = true,
            trafficCustomInit = TrafficCustomInitType.TrafficPublic,
            customInitIndex = settings.TrafficPublicType == TrafficPublicType.Train ? -1 : 0,
        };
        return new Request(vehicle, new RouteTempEntitySettingsComponent
        {
            RouteEntity = route,
            RouteIndex = nextIndex,
            RouteLength = nodes.Length,
            TrafficPublicType = settings.TrafficPublicType,
        }, settings.IgnoreCamera);
    }

    static TrafficDestinationComponent DestinationOf(DynamicBuffer<FixedRouteNodeElement> nodes, RouteNode start)
    {
        var next = nodes[(start.Index + 1) % nodes.Length];
        return new TrafficDestinationComponent
        {
            Destination = next.Position,
            DestinationNode = next.TrafficNodeEntity,
            NextDestinationNode = nodes[(start.Index + 2) % nodes.Length].TrafficNodeEntity,
            PreviousNode = start.TrafficNodeEntity,
            CurrentNode = start.TrafficNodeEntity,
            NextGlobalPathIndex = next.PathKey,
        };
    }

    int PathBetween(Entity node, Entity next)
    {
        if (Entities.TryRead(node, out DynamicBuffer<PathConnectionElement>? paths) && paths is not null)
            foreach (var path in paths)
                if (path.ConnectedNodeEntity == next)
                    return path.GlobalPathIndex;
        return -1;
    }

    void Spawn(Request request)
    {
        var settings = Entities.Create();
        Entities.Add(settings, request.Place);
        var vehicle = request.Vehicle;
        vehicle.customRelatedEntityIndex = settings;
        trafficSpawner.Spawn(vehicle, request.IgnoreCamera);
        if (HasVehicle(settings))
            return;
        // The vehicle stays in the route's count. Otherwise a broken route would try again forever.
        Log.Error($"TrafficPublicSpawnerSystem. Car model '{vehicle.carModelIndex}' of a public transport route could not be spawned.");
        Entities.Destroy(settings);
    }

    bool HasVehicle(Entity settings)
    {
        foreach (var chunk in newVehicles)
            foreach (var i in chunk)
                if (chunk.Read<TrafficPublicInitComponent>()[i].RouteEntitySettings == settings)
                    return true;
        return false;
    }
}
