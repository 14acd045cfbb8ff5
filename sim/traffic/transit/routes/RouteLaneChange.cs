using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>Finds the place at which an authored route makes a vehicle change lanes.</summary>
static class RouteLaneChange
{
    /// <summary>Returns false if the route stays on this path to its end, or if the vehicle has already passed the place.</summary>
    internal static bool IsAhead(
        EntityManager entities,
        PathGraphSystem.Singleton graph,
        Entity vehicle,
        int path,
        Vector3 position,
        out Vector3 place)
    {
        place = default;
        // On routes found by a search, vehicles may change lanes anywhere on the path.
        if (!entities.TryRead(vehicle, out TrafficFixedRouteComponent route)
            || route.PathFinding
            || !entities.TryRead(route.RouteEntity, out DynamicBuffer<FixedRouteNodeElement>? nodes)
            || nodes is null
            || route.RouteNodeIndex >= nodes.Length)
            return false;
        ref readonly var next = ref nodes[route.RouteNodeIndex];
        place = next.Position;
        var end = graph.GetEndPosition(path);
        return next.IsChangeLaneNode
            && next.PathKey == path
            && Vector3.DistanceSquared(place, end) < Vector3.DistanceSquared(position, end);
    }
}
