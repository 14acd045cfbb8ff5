using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>Where a vehicle has to leave its lane for the one beside it, because its route was drawn so.</summary>
static class RouteLaneChange
{
    /// <summary>False if the route stays on this path to the end, or if the vehicle is already past the place.</summary>
    internal static bool IsAhead(
        EntityManager entities,
        PathGraphSystem.Singleton graph,
        Entity vehicle,
        int path,
        Vector3 position,
        out Vector3 place)
    {
        place = default;
        // Routes that a search has found may change lanes anywhere on the path.
        if (!entities.TryRead(vehicle, out TrafficFixedRouteComponent route)
            || route.PathFinding
            || !entities.TryRead(route.RouteEntity, out DynamicBuffer<FixedRouteNodeElement>? places)
            || places is null
            || route.RouteNodeIndex >= places.Length)
            return false;
        ref readonly FixedRouteNodeElement next = ref places[route.RouteNodeIndex];
        place = next.Position;
        Vector3 end = graph.GetEndPosition(path);
        return next.IsChangeLaneNode
            && next.PathKey == path
            && Vector3.DistanceSquared(place, end) < Vector3.DistanceSquared(position, end);
    }
}
