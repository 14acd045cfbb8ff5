/*
 * Builds a network of twelve streets, two of which share asphalt, and checks that the lanes left
 * open keep apart and still lead to one another. The street lines become road segments and are
 * added to a traffic world. The test then reads lanes from the world's path graph and closures
 * from the nodes at their ends. The distance check and the search for reachable lanes both use
 * that graph, so the roads must be added first.
 */
using System.Numerics;
using Streethaul.Content;
using Streethaul.Driving;
using Streethaul.Entities;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Roads.Runtime;
using Xunit;

namespace Streethaul.Tests.Sim;

public class SharedAsphaltTest
{
    /// <summary>On the ground, in metres. The second street begins at the same crossing as the first, and runs within its asphalt for half of its way.</summary>
    static readonly (int X, int Z)[][] streets =
    [
        [(0, 0), (200, 0)],
        [(0, 0), (8, 4), (120, 4), (150, 40), (150, 100)],
        [(150, 100), (250, 100)],
        [(250, 100), (250, 200)],
        [(250, 200), (150, 200)],
        [(150, 200), (150, 100)],
        [(0, 0), (0, -100)],
        [(0, -100), (200, -100)],
        [(200, -100), (200, 0)],
        [(200, 0), (300, 0)],
        [(300, 0), (300, -100)],
        [(300, -100), (200, -100)],
    ];

    [Fact]
    public void Where_one_street_lies_on_another_cars_dont_meet_and_still_get_everywhere()
    {
        using var traffic = new TrafficWorld();
        var graph = traffic.Graph;
        var nodes = traffic.NodesOfPaths;
        Add(traffic, StreetRoads.Build(new TrafficStreets([.. streets.Select(LineOf)])));
        int[] open = [.. Enumerable.Range(0, graph.allPaths.Count).Where(path => IsStreet(path) && !IsClosed(nodes.TryToGetSourceNode(path)))];

        // Twelve streets with two lanes each make 24, so 23 open ones mean that exactly one lane
        // is closed.
        Assert.Equal(2 * streets.Length - 1, open.Length);
        Assert.All(open, lane => Assert.All(open, other => Assert.True(lane == other || Distance(lane, other) > 2)));
        Assert.All(open, from => Assert.Empty(open.Except(ReachableFrom(from))));

        bool IsStreet(int path) => graph.GetPathData(path).PathLength > 50;
        bool IsClosed(Entity lane) => traffic.Entities.Read<TrafficNodeSettingsComponent>(lane).IsClosed;

        // Takes one point a metre along the lane and keeps the smallest gap to the other. This
        // isn't symmetric, so the test asks for each pair in both orders.
        float Distance(int lane, int other) =>
            Enumerable.Range(0, (int)graph.GetPathData(lane).PathLength).Select(metres => graph.GetPositionOnRoad(lane, metres))
                .Min(place => Vector3.Distance(place, graph.GetClosestPoint(other, place)));

        // Add returns false for a path seen before, so each is pushed once and rings of streets
        // don't loop forever.
        HashSet<int> ReachableFrom(int from)
        {
            HashSet<int> reached = [from];
            var next = new Stack<int>([from]);
            while (next.TryPop(out int path))
                foreach (int way in graph.GetConnectedPaths(path))
                    if (!IsClosed(nodes.TryToGetConnectedNode(way)) && reached.Add(way)) next.Push(way);
            return reached;
        }
    }

    static List<Vector3> LineOf((int X, int Z)[] street) => [.. street.Select(point => new Vector3(500 + point.X, 0, 500 + point.Z))];

    static void Add(TrafficWorld traffic, List<RuntimeSegmentCustom> roads)
    {
        // Preparation and adding share these open ends, and the batch must be prepared before it
        // is added.
        var openEnds = new OpenRoadEnds();
        var batch = new RoadBatch(roads);
        new RoadPreparation(openEnds).Prepare(batch);
        new RuntimeRoads(traffic.Entities, traffic.Graph, traffic.NodesOfPaths, pathHashMap: null, openEnds).Add(batch);
    }
}
