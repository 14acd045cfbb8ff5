/*
 * Builds a single path from a list of points: it registers the path and its route nodes with the
 * graph, then creates the node at its end. A lane either gets a start node of its own or shares
 * the end node of an earlier lane, which links the two.
 */
using System.Numerics;
using Streethaul.Entities;
using Streethaul.Sim.Roads;

namespace Streethaul.Tests.Sim;

/// <summary>A lane of any shape that belongs to no town.</summary>
static class TestLane
{
    /// <param name="after">The lane whose end leads to this one.</param>
    public static int Add(TrafficWorld traffic, Vector3[] line, int? after = null, float speed = 7)
    {
        var path = traffic.Graph.GetEmptyPaths(1)[0];
        traffic.Graph.AddPath(new PathData
        {
            PathIndex = path,
            PathLength = line.Zip(line.Skip(1), Vector3.Distance).Sum(),
            ConnectedPathIndex = -1,
            TrafficGroup = TrafficGroupType.Default,
        });
        traffic.Graph.AddRouteNodes(path, [.. line.Select(point => new RouteNodeData
            { Position = point, SpeedLimit = speed, ForwardNodeDirection = true, TrafficGroup = TrafficGroupType.Default })]);
        // The end node faces along the last segment, so the line needs at least two points, and
        // the last two must differ or the direction becomes NaN.
        var end = TestTown.AddNode(traffic, line[^1], Vector3.Normalize(line[^1] - line[^2]), Entity.Null);
        if (after is not { } before)
        {
            traffic.NodesOfPaths.AddPath(path, TestTown.AddNode(traffic, line[0], Vector3.Normalize(line[1] - line[0]), Entity.Null), end);
            return path;
        }
        // The lanes meet in one node entity, so a car that reaches it finds the new path there.
        var start = traffic.NodesOfPaths.TryToGetConnectedNode(before);
        traffic.Entities.Buffer<PathConnectionElement>(start).Add(new PathConnectionElement
        { GlobalPathIndex = path, ConnectedHash = -1, ConnectedSubHash = -1, ConnectedNodeEntity = end, ConnectedSubNodeEntity = end });
        traffic.NodesOfPaths.AddPath(path, start, end);
        traffic.Graph.AddConnectedPath(before, path);
        traffic.Graph.AddConnectedByPath(path, before);
        return path;
    }
}
