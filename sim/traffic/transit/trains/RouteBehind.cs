/*
 * Walks back from a given position, waypoint by waypoint, until the wanted distance is used up,
 * and returns that spot with the path, destination and route state a wagon there needs. At does
 * the walk and calls StepBack whenever a lane has no more waypoints behind. Each call of At starts
 * afresh from the constructor's values, so calls don't affect each other.
 */
using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>Finds the places of a train's wagons on the route behind it.</summary>
sealed class RouteBehind(EntityManager entities, PathGraphSystem.Singleton graph, TrafficFixedRouteComponent route, Vector3 position,
    TrafficPathComponent path, TrafficDestinationComponent destination)
{
    internal struct Place
    {
        internal Vector3 Position;
        internal Quaternion Rotation;
        internal TrafficPathComponent Path;
        internal TrafficDestinationComponent Destination;
        internal TrafficFixedRouteComponent Route;
    }

    /// <summary>Returns the place so many metres back along the rails, or null if no path leads there.</summary>
    internal Place? At(float distance)
    {
        var place = new Place { Path = path, Destination = destination, Route = route };
        var lane = path.CurrentGlobalPathIndex;
        var waypoint = path.LocalPathNodeIndex;
        var point = position;
        while (true)
        {
            if (waypoint == 0)
            {
                if (!StepBack(ref lane, ref place))
                    return null;
                // Continues at the end of the lane before, at index 4 if it has 5 waypoints, while
                // point stays where it was.
                waypoint = graph.GetRouteNodes(lane).Length - 1;
            }
            var passed = graph.GetPathNodeData(lane, waypoint - 1).Position;
            var length = Vector3.Distance(point, passed);
            // With 12 m to go and pieces of 5 m and 10 m, the first leaves 7 m, which end within
            // the second. A piece of zero length is passed over, because the direction is divided
            // by it.
            if (distance <= length && length > 0)
            {
                // Points the way the train travels, so the wagon faces forwards although the walk
                // goes backwards.
                var direction = (point - passed) / length;
                place.Position = point - direction * distance;
                place.Rotation = MathUtilMethods.LookRotationSafe(direction);
                place.Path.DestinationWayPoint = graph.GetPathNodeData(lane, waypoint).Position;
                place.Path.LocalPathNodeIndex = waypoint;
                place.Path.CurrentGlobalPathIndex = lane;
                return place;
            }
            distance -= length;
            point = passed;
            waypoint--;
        }
    }

    /// <summary>Goes back to the route's previous path. Where tracks join, any other path could lead onto the wrong track.</summary>
    bool StepBack(ref int lane, ref Place place)
    {
        var before = graph.GetConnectedByPaths(lane);
        if (before.IsEmpty)
            return false;
        if (!entities.TryRead(route.RouteEntity, out DynamicBuffer<FixedRouteNodeElement>? nodes) || nodes is not { Length: > 0 })
        {
            lane = before[0];
            return true;
        }
        // The route is treated as a ring. With 5 nodes, an index of 1 becomes 0, and the previous
        // path is then taken from node 4.
        var index = place.Route.RouteNodeIndex - 1;
        if (index < 0)
            index = nodes.Length - 1;
        place.Route.RouteNodeIndex = index;
        var previous = nodes[(index + nodes.Length - 1) % nodes.Length].PathKey;
        lane = before.Contains(previous) ? previous : before[0];
        place.Destination.Destination = graph.GetEndPosition(lane);
        place.Destination.DestinationNode = nodes[(index + 1) % nodes.Length].TrafficNodeEntity;
        place.Destination.NextDestinationNode = nodes[(index + 2) % nodes.Length].TrafficNodeEntity;
        place.Destination.NextGlobalPathIndex = nodes[index].PathKey;
        return true;
    }
}
