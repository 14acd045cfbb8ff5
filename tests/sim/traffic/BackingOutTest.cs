using System.Numerics;
using Streethaul.Entities;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>Two parking places beside a street, out of which cars back to the same node.</summary>
public class BackingOutTest
{
    [Fact]
    public void A_car_stays_in_its_place_until_its_neighbour_has_backed_out()
    {
        using var traffic = new TrafficWorld();
        int street = new TestTown(traffic, lit: false).Streets[0];
        Entity first = traffic.AddCar(AddWayOut(traffic, street, metres: 12), metres: 5);
        Entity second = traffic.AddCar(AddWayOut(traffic, street, metres: 15), metres: 0);

        traffic.Step(2);
        Assert.Equal(first, ObstacleOf(second));
        Assert.Equal(Entity.Null, ObstacleOf(first));

        traffic.Entities.Destroy(first);
        traffic.Step(2);
        Assert.Equal(Entity.Null, ObstacleOf(second));

        Entity ObstacleOf(Entity car) => traffic.Entities.Read<TrafficObstacleComponent>(car).ObstacleEntity;
    }

    /// <param name="metres">From the start of the street to where the way out meets it.</param>
    static int AddWayOut(TrafficWorld traffic, int street, float metres)
    {
        var graph = traffic.Graph;
        Vector3 start = graph.GetStartPosition(street), along = Vector3.Normalize(graph.GetEndPosition(street) - start);
        Vector3 crossing = start + along * metres, aside = new Vector3(along.Z, 0, -along.X);
        Vector3[] points = [crossing + aside * 8, crossing + aside * 5, crossing, start];
        int path = graph.GetEmptyPaths(1)[0];
        graph.AddPath(new PathData
        {
            PathIndex = path,
            PathLength = 8 + metres,
            ConnectedPathIndex = -1,
            TrafficGroup = TrafficGroupType.Default,
        });
        graph.AddRouteNodes(path, [.. points.Select(point => new RouteNodeData
            { Position = point, SpeedLimit = 3, ForwardNodeDirection = false, TrafficGroup = TrafficGroupType.Default })]);
        graph.AddIntersection(path, new IntersectPathInfo
        { IntersectedPathIndex = street, IntersectPosition = crossing, LocalNodeIndex = 1 });
        graph.AddIntersection(street, new IntersectPathInfo { IntersectedPathIndex = path, IntersectPosition = crossing });
        Entity node = traffic.NodesOfPaths.TryToGetSourceNode(street);
        traffic.NodesOfPaths.AddPath(path, node, node);
        return path;
    }
}
