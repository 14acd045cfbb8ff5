using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>Finds places behind a vehicle along the lanes on which it came, for its trailer or its rear parts.</summary>
readonly struct LanesBehind(PathGraphSystem.Singleton graph, TrafficNodeResolverSystem.RuntimePathDataRef nodesOfPaths)
{
    /// <summary>A place on these lanes.</summary>
    /// <param name="Direction">Direction of the lane behind that place; zero where the lane starts.</param>
    /// <param name="Share">How far the place lies between the waypoint ahead and the one behind it, from 0 to 1.</param>
    public readonly record struct Place(Vector3 Position, Vector3 Direction, float Share);

    /// <summary>Sets the path and destination to those of the place so many metres back.</summary>
    /// <returns>The place, or null if the road ends before. Path and destination are then those of the farthest lane.</returns>
    public Place? Walk(Vector3 vehicle, float metres, ref TrafficPathComponent path, ref TrafficDestinationComponent destination)
    {
        var from = vehicle;
        var node = path.LocalPathNodeIndex;
        while (true)
        {
            var ahead = node;
            if (--node < 0 && !StepBack(ref path, ref destination, out ahead, out node))
            {
                path.LocalPathNodeIndex = Math.Min(path.LocalPathNodeIndex, graph.GetRouteNodes(path.CurrentGlobalPathIndex).Length - 1);
                return null;
            }
            var nodes = graph.GetRouteNodes(path.CurrentGlobalPathIndex);
            var next = nodes[node].Position;
            if (from == vehicle && Vector3.Dot(next - from, nodes[node + 1].Position - next) > 0)
                continue; // a car that has just appeared at a junction stands before its lane's start
            var length = Vector3.Distance(next, from);
            if (length < metres)
            {
                metres -= length;
                from = next;
                continue;
            }
            path.LocalPathNodeIndex = ahead;
            path.DestinationWayPoint = nodes[ahead].Position;
            var direction = node == 0 ? Vector3.Zero : (next - nodes[node - 1].Position).Normalized();
            return new Place(from + (next - from).Normalized() * metres, direction, Math.Min(metres / MathF.Max(length, 0.001f), 1));
        }
    }

    /// <summary>Goes back to the first of the lanes that lead here.</summary>
    bool StepBack(ref TrafficPathComponent path, ref TrafficDestinationComponent destination, out int ahead, out int node)
    {
        ahead = 0;
        node = -1;
        while (node < 0)
        {
            var entries = graph.GetConnectedByPaths(path.CurrentGlobalPathIndex);
            if (entries.IsEmpty)
                return false;
            var lane = entries[0];
            destination.Destination = graph.GetEndPosition(lane);
            destination.NextDestinationNode = destination.DestinationNode;
            destination.DestinationNode = nodesOfPaths.TryToGetConnectedNode(lane);
            destination.NextGlobalPathIndex = path.CurrentGlobalPathIndex;
            path.Priority = graph.GetPathData(lane).Priority;
            path.CurrentGlobalPathIndex = lane;
            ahead = graph.GetRouteNodes(lane).Length - 1;
            node = ahead - 1;
        }
        return true;
    }
}
