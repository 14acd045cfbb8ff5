using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>Finds the way back along the lanes on which a vehicle came, for whatever follows it.</summary>
readonly struct LanesBehind(PathGraphSystem.Singleton graph, TrafficNodeResolverSystem.RuntimePathDataRef nodesOfPaths)
{
    /// <summary>A place on the way.</summary>
    /// <param name="Direction">Of the lane behind that place; zero where the lane begins.</param>
    /// <param name="Share">How far the place lies towards the next waypoint behind it, from 0 to 1.</param>
    public readonly record struct Place(Vector3 Position, Vector3 Direction, float Share);

    /// <summary>Takes the state of a vehicle's lane so many metres back.</summary>
    /// <returns>The place there; null if the road ends before. The state is then that of the last lane.</returns>
    public Place? Walk(Vector3 from, float metres, ref TrafficPathComponent path, ref TrafficDestinationComponent destination)
    {
        int node = path.LocalPathNodeIndex;
        while (true)
        {
            int ahead = node;
            if (--node < 0 && !StepBack(ref path, ref destination, out ahead, out node))
            {
                path.LocalPathNodeIndex = Math.Min(path.LocalPathNodeIndex, graph.GetRouteNodes(path.CurrentGlobalPathIndex).Length - 1);
                return null;
            }
            var nodes = graph.GetRouteNodes(path.CurrentGlobalPathIndex);
            var next = nodes[node].Position;
            float length = Vector3.Distance(next, from);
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

    /// <summary>Onto the first lane that leads here.</summary>
    bool StepBack(ref TrafficPathComponent path, ref TrafficDestinationComponent destination, out int ahead, out int node)
    {
        ahead = 0;
        node = -1;
        while (node < 0)
        {
            var entries = graph.GetConnectedByPaths(path.CurrentGlobalPathIndex);
            if (entries.IsEmpty)
                return false;
            int lane = entries[0];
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
