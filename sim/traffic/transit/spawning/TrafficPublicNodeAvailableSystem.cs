/*
 * Keeps the data up to date from which TrafficPublicSpawnerSystem picks a place for its next
 * vehicle. Each update of the first system collects the positions of the vehicles on routes, then
 * repairs the road node reference of each route node and rewrites its IsAvailable mark. The
 * cleaner system undoes the count that the spawner raised, so a full route gets available nodes
 * again.
 */
using Streethaul.Sim.Culling;
using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// Marks the nodes of each route at which a new vehicle can be spawned, and finds their road nodes again when their part of the roads has
/// returned.
/// </summary>
[CreatedOnRequest]
[RunsIn<TrafficLateSimulationGroup>]
public sealed class TrafficPublicNodeAvailableSystem : EntitySystem
{
    readonly record struct VehicleOnRoute(Entity Route, Vector3 Position);

    readonly List<VehicleOnRoute> present = [];
    Query vehicles = null!, routes = null!;

    protected override void OnCreate()
    {
        // A new vehicle counts here only after TrafficPublicInitSystem has given it its
        // TrafficFixedRouteComponent.
        vehicles = Entities.Query().All<TrafficPublicTag, LocalTransform, TrafficFixedRouteComponent>();
        routes =
            Entities.Query().All<TrafficPublicRouteSettings, TrafficPublicRouteCapacityComponent, DynamicBuffer<FixedRouteNodeElement>>();
        RunsOnlyWith(routes);
        RunsOnlyWith<TrafficNodeResolverSystem.RuntimePathDataRef>();
    }

    protected override void OnUpdate()
    {
        present.Clear();
        foreach (var chunk in vehicles)
            foreach (var i in chunk)
                present.Add(new(chunk.Read<TrafficFixedRouteComponent>()[i].RouteEntity, chunk.Read<LocalTransform>()[i].Position));
        var nodes = Entities.Singleton<TrafficNodeResolverSystem.RuntimePathDataRef>();
        foreach (var chunk in routes)
            foreach (var i in chunk)
            {
                var settings = chunk.Read<TrafficPublicRouteSettings>()[i];
                var isFull = chunk.Read<TrafficPublicRouteCapacityComponent>()[i].CurrentVehicleCount >= settings.MaxVehicleCount;
                var places = chunk.Read<DynamicBuffer<FixedRouteNodeElement>>()[i];
                for (var place = 0; place < places.Length; place++)
                {
                    ref var element = ref places[place];
                    // FindNode must come first: it repairs the reference even on a full route, and
                    // MayAppear reads components of the node that it found.
                    element.IsAvailable = FindNode(ref element, nodes) && !isFull && MayAppear(chunk.Entities[i], element, settings);
                }
            }
    }

    bool FindNode(ref FixedRouteNodeElement node, TrafficNodeResolverSystem.RuntimePathDataRef nodes)
    {
        if (Entities.Has<TrafficNodeSettingsComponent>(node.TrafficNodeEntity))
            return true;
        var wasThere = node.TrafficNodeEntity != Entity.Null;
        // A lost node takes two updates: the first only clears the stale reference, the next looks
        // it up by PathKey. A failed lookup ends as Null, so it is repeated in each update.
        node.TrafficNodeEntity = wasThere ? Entity.Null : nodes.TryToGetSourceNode(node.PathKey);
        if (Entities.Has<TrafficNodeSettingsComponent>(node.TrafficNodeEntity))
            return true;
        node.TrafficNodeEntity = Entity.Null;
        return false;
    }

    bool MayAppear(Entity route, in FixedRouteNodeElement node, TrafficPublicRouteSettings settings)
    {
        var isInView = Entities.Has<InViewOfCameraTag>(node.TrafficNodeEntity)
            && Entities.IsEnabled<InViewOfCameraTag>(node.TrafficNodeEntity);
        // IgnoreCamera lifts only the view check; a node with a ChanceToSpawn of 0 stays closed
        // either way.
        if (isInView && !settings.IgnoreCamera || Entities.Read<TrafficNodeSettingsComponent>(node.TrafficNodeEntity).ChanceToSpawn <= 0)
            return false;
        // Only vehicles of the same route keep their distance. The setting is already squared, so
        // a gap of 20 metres is stored as 400.
        foreach (var vehicle in present)
            if (vehicle.Route == route && Vector3.DistanceSquared(vehicle.Position, node.Position) < settings.PreferredIntervalDistanceSQ)
                return false;
        return true;
    }
}

/// <summary>Lowers a route's vehicle count when one of its vehicles has been removed.</summary>
[CreatedOnRequest]
[RunsIn<CleanupGroup>]
public sealed class TrafficPublicRouteCleanerSystem : CleanupSystem<TrafficFixedRouteLinkComponent>
{
    protected override Query Choose(Query holders) => holders.Absent<PoolableTag>();

    protected override void Release(Entity holder, TrafficFixedRouteLinkComponent place)
    {
        // The route may be gone before its vehicle, and then there is no count left to lower.
        if (Entities.Has<TrafficPublicRouteCapacityComponent>(place.RouteEntity))
            Entities.Write<TrafficPublicRouteCapacityComponent>(place.RouteEntity).CurrentVehicleCount--;
    }
}
