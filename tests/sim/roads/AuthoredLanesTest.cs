/*
 * Tests the lanes of a single road node: where they lie, how paths enter and leave them, how they
 * are searched, and how settings pass from one node to another. The tests get nodes from one
 * helper, which puts them all at the same place with the same direction, and plain paths from
 * another, so paths here have no course of their own. A node keeps inner lanes and external lanes
 * in separate lists, and many calls take a flag that picks the list.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Roads.Runtime;
using Xunit;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Tests.Sim;

/// <summary>The lanes of a node that was placed in a scene, away from the origin and facing east.</summary>
public class AuthoredLanesTest
{
    /// <summary>
    /// With a node at the origin that faces north, a mix-up of local and world coordinates would go
    /// unnoticed.
    /// </summary>
    static readonly Vector3 place = new(100, 0, 50);

    /// <summary>
    /// xUnit makes a new instance for each test case, so each has its own host and scene.
    /// </summary>
    readonly Host host = new() { Random = new SeededRandom(1), IsRepeatable = true };
    readonly Scene scene;

    public AuthoredLanesTest() => scene = host.Load("Lanes", _ => { });

    /// <summary>
    /// Offsets are metres to the right, seen along the node's forward direction. Of a road that isn't one-way, the lanes that lead into the
    /// road piece have negative offsets.
    /// </summary>
    [Theory]
    [InlineData(false, false, 2, 2, 2, new[] { -3f, -7 }, new[] { 3f, 7 })]
    [InlineData(false, false, 1, 3, 0, new[] { -6f }, new[] { -2f, 2, 6 })]
    [InlineData(true, false, 3, 3, 1, new[] { 4f, 0, -4 }, new float[0])]
    [InlineData(true, true, 3, 3, 1, new float[0], new[] { -4f, 0, 4 })]
    [InlineData(true, true, 1, 2, 1, new float[0], new[] { -2f, 2 })]
    public void Lanes_lie_side_by_side_from_the_middle_outwards(
        bool isOneWay,
        bool isEnd,
        int inner,
        int external,
        float divider,
        float[] innerLanes,
        float[] externalLanes)
    {
        // Lanes are 4 m wide. With two on each side and a divider of 2 m, the first lies at 2 / 2
        // + 4 / 2 = 3 and the next at 7. With one and three lanes, the whole 16 m is centred on
        // the node, from -8 to 8, so the single lane lies at -6. A one-way road ignores the
        // divider and the lane count of the unused side.
        var node = Node(node =>
        {
            node.IsOneWay = isOneWay;
            node.IsEndOfOneWay = isEnd;
            node.LaneCountType = inner == external ? LaneCountType.Same : LaneCountType.Custom;
            node.LaneCount = inner;
            node.ExternalLaneCount = external;
            node.LaneWidth = 4;
            node.DividerWidth = divider;
        });

        Assert.Equal(innerLanes, Offsets(external: false));
        Assert.Equal(externalLanes, Offsets(external: true));
        // Half a lane is added to reach its outer edge: a lane at 7 needs a width of at least 9.
        Assert.All(innerLanes.Concat(externalLanes), offset => Assert.InRange(MathF.Abs(offset) + 2, 0, node.CalculatedRouteWidth));

        // The dot product with the node's right gives metres sideways from its position. Rounding
        // to millimetres lets the results be compared with exact numbers.
        float[] Offsets(bool external) => [.. Enumerable.Range(0, node.GetLaneCount(external))
            .Select(lane => MathF.Round(Vector3.Dot(node.GetLanePosition(lane, external) - place, node.Transform.Right), 3))];
    }

    [Fact]
    public void A_lane_at_the_end_is_removed_with_its_last_path()
    {
        var node = Node(_ => { });
        var near = Lane("near");
        var far = Lane("far");

        // The node has no lanes yet. Adding to lane 3 creates lanes 0 to 3, and a path that is
        // already there is refused.
        Assert.True(node.AddPath(far, laneIndex: 3));
        Assert.False(node.AddPath(far, laneIndex: 3));
        Assert.True(node.AddPath(near, laneIndex: 0));
        Assert.Equal([1, 0, 0, 1], node.Lanes.Select(lane => lane.paths.Count));

        // Only lane 3 goes with this path. Lanes 1 and 2 stay though they are empty, since lane 0
        // before them is in use, until the last path is removed as well.
        Assert.True(node.TryToRemovePath(far));
        Assert.Equal(3, node.Lanes.Count);
        Assert.True(node.TryToRemovePath(near));
        Assert.Empty(node.Lanes);
        Assert.False(node.TryToRemovePath(near));

        Assert.All([near, far, Lane("third")], path => Assert.True(node.AddPath(path, laneIndex: 0)));
        // The callback removes the path that is being visited, so the iteration has to cope with a
        // list that shrinks and still reach all three.
        node.IterateAllPaths(path => node.TryToRemovePath(path), includeExternal: false);
        Assert.Empty(node.Lanes);
    }

    [Fact]
    public void A_path_against_a_one_way_road_is_reported()
    {
        var node = Node(node => node.IsOneWay = true);

        // A one-way node has no external lanes unless it is the end. The path is refused and an
        // error names it, while the right one adds no error.
        Assert.False(node.AddPath(Lane("wrong"), laneIndex: 0, isExternalLane: true));
        Assert.True(node.AddPath(Lane("right"), laneIndex: 0));
        Assert.Contains("'ExternalLane' type path 'wrong'", Assert.Single(host.LogLines.Errors));
    }

    [Fact]
    public void Paths_and_lanes_are_found_by_their_position()
    {
        var node = Node(node =>
        {
            node.LaneCount = 2;
            node.LaneWidth = 4;
        });
        var first = Lane("first");
        var second = Lane("second");
        var away = Lane("away");
        node.AddPath(first, laneIndex: 0);
        node.AddPath(second, laneIndex: 1);
        node.AddPath(away, laneIndex: 1, isExternalLane: true);

        // Absolute indexes run on from lane to lane. Lane 0 holds one path, so index 1 is the
        // first path of lane 1. Index 2 finds nothing, as the external path isn't counted.
        Assert.Same(second, node.GetPathByAbsoluteIndex(1));
        Assert.Null(node.GetPathByAbsoluteIndex(2));
        Assert.Same(away, node.GetPathByLocalIndex(1, 0, externalLanes: true));
        Assert.Null(node.GetPathByLocalIndex(1, 1, externalLanes: true));
        Assert.Equal((1, 0), (node.GetPathCountAtLane(1, externalLanes: true), node.GetPathCountAtLane(0, externalLanes: true)));
        Assert.Equal((1, true), node.GetClosestLane(place + node.Transform.Right * 7));
        Assert.Equal((0, false), node.GetClosestLane(place));
        // The origin is more than 100 m away, too far to belong to any lane.
        Assert.Throws<ArgumentException>(() => node.GetClosestLane(Vector3.Zero));

        var seen = new List<string>();
        // Inner lanes come first, then external ones. External lane 0 exists without a path,
        // because lane 1 was filled directly.
        node.IterateAllLanes(
            (lane, index, external) => seen.Add($"{index} {external} {lane?.paths.Count}"),
            includeExternal: true,
            includeNull: true);
        Assert.Equal(["0 False 1", "1 False 1", "0 True 0", "1 True 1"], seen);
        seen.Clear();
        node.IterateAllPathsOnLane(1, path => seen.Add(path.Object.Name), includeExternal: true);
        Assert.Equal(["second", "away"], seen);
    }

    [Fact]
    public void The_node_on_the_other_side_of_a_joint_gets_the_same_road_in_reverse()
    {
        var source = Node(node =>
        {
            node.LaneCountType = LaneCountType.Custom;
            node.LaneCount = 1;
            node.ExternalLaneCount = 3;
            node.LaneWidth = 4;
        });
        var partner = Node(_ => { });
        partner.CloneSettings(source, includeTRS: true, inverse: true);
        // The nodes face each other, so what leads in at one leads out at the other, and the
        // counts 1 and 3 change places.
        Assert.Equal((3, 1), (partner.LaneCount, partner.ExternalLaneCount));
        // The outer lane of one node must meet the outer lane of the other.
        for (var lane = 0; lane < 3; lane++)
            Assert.InRange(Vector3.Distance(source.GetLeftSidePoint(lane), partner.GetRightSidePoint(lane)), 0, 0.01f);

        // The road is built once more, from a record.
        var road = new RoadSceneUtils.NodeSettings(
            place,
            Rotations.Yaw(30),
            new RoadSceneUtils.BaseSettings { LaneCount = 2, LaneWidth = 3, DividerWidth = 1 },
            paths: null);
        var here = Node(_ => { });
        var there = Node(_ => { });
        here.CloneSettings(road, includeTRS: true, inverse: false);
        there.CloneSettings(road, includeTRS: true, inverse: true);
        // Half the divider, one full lane and half a lane: 0.5 + 3 + 1.5 = 5.
        Assert.Equal(5, Vector3.Distance(here.GetLeftSidePoint(1), place), 0.01f);
        Assert.InRange(Vector3.Distance(here.GetLeftSidePoint(1), there.GetRightSidePoint(1)), 0, 0.01f);

        var end = Node(_ => { });
        // On the far side of a one-way road the node becomes its end, which has external lanes
        // only.
        end.CloneSettings(Node(node => node.IsOneWay = true), includeTRS: false, inverse: true);
        Assert.True(end is { IsOneWay: true, IsEndOfOneWay: true, HasLeftLanes: true, HasRightLanes: false });
    }

    Path Lane(string name) => scene.Create(name).Add<Path>();

    /// <summary>
    /// Setup runs when the component is added, after the object has been placed. Nodes made here
    /// share one position, so tests of distance between two nodes start from 0.
    /// </summary>
    TrafficNode Node(Action<TrafficNode> setUp)
    {
        var o = scene.Create("Node");
        o.Transform.Place(place, Rotations.Look(Vector3.UnitX));
        return o.Add(setUp);
    }
}
