/*
 * Builds roads from raw lines, and single crossroads from hand-placed arms, and checks the
 * resulting nodes, car paths and walkways. Build runs the whole process from lines to connected
 * roads, while Crossroad skips the lines and generates one junction from the arms it is given.
 * Both return segments whose nodes each own a range of paths, and AssertWhole checks that these
 * ranges and the ends of the paths agree. The geometry helpers at the end work on X and Z only.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Roads.Runtime;
using Xunit;

namespace Streethaul.Tests.Sim;

public class RawRoadBuildTest
{
    static readonly RawRoadSettings settings = new() { ObjectPoolSize = 0 };

    /// <summary>Name of the town, its lines, and the result: the number of arms of each crossroad, and the number of open ends.</summary>
    public static TheoryData<string, Vector3[][], string> Towns => new()
    {
        { "Lines that cross without a common point", [Line(0, 50, 200, 50), Line(70, 0, 70, 100)], "crossroads 4, open ends 4" },
        { "A grid of long lines that cross three others each", Grid(3), "crossroads 4 4 4 4 4 4 4 4 4, open ends 12" },
        { "A junction at the world's origin", [Line(-80, 0, 80, 0), Line(0, -80, 0, 80)], "crossroads 4, open ends 4" },
        { "Ends that meet at the world's origin", [Line(0, 0, 80, 0), Line(0, 0, 0, 80), Line(0, 0, -80, 0)], "crossroads 3, open ends 3" },
        { "A line that ends just before another one", [Line(10, 10, 210, 10), Line(110, 10.5f, 110, 100)], "crossroads 3, open ends 3" },
        { "A street that goes on as another", [Line(10, 10, 110, 10), Line(110, 10, 210, 10)], "crossroads , open ends 2" },
        { "A street alone, and a line without length", [Line(10, 10, 110, 10), [new(50, 0, 50)]], "crossroads , open ends 2" },
        { "Two junctions too close for a street between them",
            [Line(10, 10, 210, 10), Line(100, 10, 100, 110), Line(105, 10, 105, -90)], "crossroads 4, open ends 4" },
    };

    [Theory, MemberData(nameof(Towns))]
    public void Streets_meet_where_their_lines_meet(string town, Vector3[][] lines, string expected)
    {
        // The name only labels the case in the test results. This gives the parameter a use.
        Assert.NotEmpty(town);
        var roads = Build(settings, lines);
        // Streets are left out and the sizes sorted, so the text doesn't depend on the order in
        // which roads are built. Without any crossroad the list is empty, which gives "crossroads
        // , open ends 2".
        var sizes = roads.Where(road => road.LightCrossroad).Select(road => road.NodeCount).Order();
        Assert.Equal(expected, $"crossroads {string.Join(' ', sizes)}, open ends {OpenEnds(roads).Count()}");
        foreach (var road in roads)
            AssertWhole(road);
    }

    [Fact]
    public void Cars_keep_right_and_reach_every_street_of_a_cross()
    {
        var cross = Build(settings, [Line(-80, 0, 80, 0), Line(0, -80, 0, 80)]).Single(road => road.LightCrossroad);
        foreach (var from in cross.Nodes)
        {
            var targets = new List<int>();
            foreach (var path in cross.GetNodePaths(from))
            {
                targets.Add(path.ConnectedNodeIndex);
                // A path has to start on the right as seen from the node it leaves. At its target
                // the view is reversed, because the car drives out through that node.
                Assert.True(from.IsRight(path.StartPosition, inverse: false));
                Assert.True(cross.Nodes[path.ConnectedNodeIndex].IsRight(path.EndPosition, inverse: true));
            }
            // Each arm leads to the three others and not back to itself, so no car turns round at
            // the cross.
            Assert.Equal([.. Enumerable.Range(0, 4).Where(i => i != from.LocalNodeIndex)], targets.Order());
        }
        // The four arms share two light indexes, two arms each.
        Assert.Equal([2, 2], cross.Nodes.CountBy(node => node.LightIndex).Select(group => group.Value));
    }

    /// <summary>
    /// A street without junctions has one path from each end to the other. With UTurn, each node
    /// gets a second path.
    /// </summary>
    [Theory]
    [InlineData(DeadEndType.Default, TrafficNodeType.Default, 1)]
    [InlineData(DeadEndType.DestroyVehicle, TrafficNodeType.DestroyVehicle, 1)]
    [InlineData(DeadEndType.UTurn, TrafficNodeType.Default, 2)]
    public void Cars_at_a_dead_end_behave_as_set(DeadEndType deadEnds, TrafficNodeType type, int paths)
    {
        var street = Build(settings with { DeadEndType = deadEnds }, [Line(10, 10, 110, 10)]).Single();
        Assert.All(street.Nodes, node => Assert.Equal((type, paths), (node.NodeType, node.PathCount)));
        AssertWhole(street);
    }

    /// <summary>If all roads leave to one side, there is no corner behind them. A walkway led straight over the lanes there.</summary>
    [Theory]
    [InlineData(3, 2, new[] { 0, 90, 180 })]
    [InlineData(2, 2, new[] { 0, 100, 140 })]
    [InlineData(2, 2, new[] { 0, 40, 260 })]
    [InlineData(2, 1, new[] { 0, 120, 140 })]
    [InlineData(2, 2, new[] { 0, 40, 80 })]
    [InlineData(2, 2, new[] { 0, 45, 90 })]
    [InlineData(3, 2, new[] { 0, 60, 120 })]
    public void Walkways_round_the_corners_of_a_junction_cross_no_lane(int corners, int lanes, int[] directions)
    {
        // The arms stand further out the more lanes they have: 15 m from the middle with one lane
        // in each direction, 18 m with two.
        var crossroad = Crossroad(directions.Select(degrees =>
            Arm(Vector3.Transform(new(0, 0, 12 + 3 * lanes), Rotations.Yaw(degrees)), degrees, lanes)));
        // A corner counts where the node's right crosswalk node is linked to a next one. Two
        // corners for three arms mean that one side has no walkway.
        Assert.Equal(corners, crossroad.Nodes.Count(static node => node.CrosswalkNodeRight!.Next is not null));
        AssertCrossesNoLane(crossroad);
    }

    /// <summary>The cars of a one-way street, or those on a further lane, don't drive along both pavements.</summary>
    [Theory]
    [InlineData(90, true, 1, 1)]
    [InlineData(-90, true, 2, 2)]
    [InlineData(90, false, 2, 1)]
    [InlineData(-90, false, 1, 3)]
    public void A_street_that_bends_has_a_pavement_on_both_sides(float bend, bool isOneWay, int lanes, int lanesBehind)
    {
        var middle = new Vector3(300, 0, 100);
        // A bend of 90 puts the second arm at 90 degrees, and one of -90 at 270. Neither is 0,
        // which lets AddArm tell the two ends of the street apart.
        var street = Crossroad([AddArm(0, lanes), AddArm(180 - bend, lanesBehind)]);
        Assert.All(street.Nodes, static node => Assert.NotNull(node.CrosswalkNodeRight!.Next));
        AssertCrossesNoLane(street);

        RoadSceneUtils.NodeSettings AddArm(float degrees, int laneCount)
        {
            var arm = Arm(middle + Vector3.Transform(new(0, 0, 20), Rotations.Yaw(degrees)), degrees, laneCount);
            // These settings replace the lane counts for both directions that Arm has set. The
            // first arm is the start of the one-way street, the second its end.
            if (isOneWay)
                arm.Settings = new RoadSceneUtils.BaseSettings { LaneCount = laneCount, IsOneWay = true, IsEndOfOneWay = degrees != 0 };
            return arm;
        }
    }

    static void AssertCrossesNoLane(RuntimeSegmentCustom crossroad)
    {
        // Each pair of successive waypoints is one straight piece of a car's path.
        var lines = crossroad.AllPaths.SelectMany(static path => path.Waypoints.Zip(path.Waypoints.Skip(1))).ToList();
        // Walkways start at the crosswalk nodes of the arms and at the free pedestrian nodes
        // between them. A node without a next one starts no walkway and is passed over.
        foreach (var start in crossroad.Nodes.Select(static node => node.CrosswalkNodeRight!).Concat(crossroad.PedestrianNodes))
            if (start.Next is { } end)
                Assert.DoesNotContain(lines, line => Cross(start.Position, end.Position, line.First, line.Second));
    }

    /// <summary>
    /// The two halves of a doubled street may approach each other a little, and no car can turn from one into the other. There is a corner
    /// between them all the same.
    /// </summary>
    [Fact]
    public void A_walkway_leads_round_the_end_between_two_streets_side_by_side()
    {
        // The first two arms lie 12 m apart sideways and are turned 4 degrees towards or away from
        // each other, while the third faces them from the other side.
        var crossroad = Crossroad([Arm(new(6, 0, 18), -2), Arm(new(-6, 0, 30), 2), Arm(new(0, 0, -18), 180)]);
        Assert.All(crossroad.Nodes, static node => Assert.NotNull(node.CrosswalkNodeRight!.Next));
    }

    static RuntimeSegmentCustom Crossroad(IEnumerable<RoadSceneUtils.NodeSettings> arms) =>
        new RuntimeGenerationUtils().GenerateAutoCrossroad([.. arms], null, new());

    static RoadSceneUtils.NodeSettings Arm(Vector3 position, float degrees, int lanes = 1) => new()
    {
        Position = position,
        Rotation = Rotations.Yaw(degrees),
        Settings = new RoadSceneUtils.BaseSettings { CustomLaneCount = new LaneCounts(lanes, lanes) },
    };

    /// <summary>
    /// Two lines cross if the ends of each lie on different sides of the other. For (0, 0) to (2,
    /// 0) and (1, -1) to (1, 1), the sides are -2 and 2, then 2 and -2, so both products are -4 and
    /// the result is true. Lines that only touch, or lie on each other, give 0 and don't count.
    /// </summary>
    static bool Cross(Vector3 a, Vector3 b, Vector3 c, Vector3 d)
    {
        static float Side(Vector3 a, Vector3 b, Vector3 c) => (b.X - a.X) * (c.Z - a.Z) - (b.Z - a.Z) * (c.X - a.X);
        return Side(a, b, c) * Side(a, b, d) < 0 && Side(c, d, a) * Side(c, d, b) < 0;
    }

    /// <summary>Cars come from the first of the three roads, but none can leave by it.</summary>
    [Fact]
    public void No_path_leads_into_a_road_without_lanes_in_that_direction()
    {
        var arms = Enumerable.Range(0, 3).Select(i => new RoadSceneUtils.NodeSettings
        {
            Position = Vector3.Transform(new(0, 0, 10), Rotations.Yaw(90 * i)),
            Rotation = Rotations.Yaw(90 * i),
            Settings = new RoadSceneUtils.BaseSettings { CustomLaneCount = i == 0 ? new LaneCounts(1, 0) : default },
        });
        var crossroad = new RuntimeGenerationUtils().GenerateAutoCrossroad([.. arms], null, new());
        // Two paths end at each of the other roads, and none at index 0, which has no lane to
        // receive them.
        Assert.Equal([1, 1, 2, 2], crossroad.AllPaths.Select(path => path.ConnectedNodeIndex).Order());
    }

    /// <summary>Records of removed roads are reused, and must not carry old values into the next tile.</summary>
    [Fact]
    public void Roads_in_reused_records_are_like_new_ones()
    {
        var pool = new RuntimeGenerationPool(400, 4000, 200, 60);
        // Built without a pool, so these values can't come from reused records.
        var expected = Describe(Build(settings, Grid(3)));
        // The first round fills the pool when its roads are recycled, and later rounds can draw on
        // these used records.
        for (var round = 0; round < 3; round++)
        {
            var roads = Build(settings, Grid(3), pool);
            Assert.Equal(expected, Describe(roads));
            foreach (var road in roads)
                pool.RecycleSegment(road, onlyInternalObjects: false);
        }

        // The text holds copies of the values, so it stays valid after the records are recycled. A
        // stale value is noticed only if its property is written here.
        static string Describe(List<RuntimeSegmentCustom> roads) => string.Join(
            "\n",
            roads.Select(road =>
                $"{road.CrossroadID} {road.Position} {string.Join(' ', road.AllPaths.Select(path => $"{path.SpeedLimit} {path.Priority} {string.Join(' ', path.Waypoints)}"))}"
                + $" {string.Join(' ', road.PedestrianNodes.Select(node => $"{node.Position} {node.ChanceToSpawn} {node.ConnectedNodeIndex} {node.Next?.Position}"))}"));
    }

    static List<RuntimeSegmentCustom> Build(RawRoadSettings settings, Vector3[][] lines, RuntimeGenerationPool? pool = null) =>
        RawRoadBuild.Run(settings, [.. lines.Select(line => new RoadSceneUtils.RawPathData([.. line]))], pool);

    static Vector3[] Line(float x1, float z1, float x2, float z2) => [new(x1, 0, z1), new(x2, 0, z2)];

    /// <summary>
    /// Lines run both ways at multiples of 60 m and reach 60 m past the outermost crossings. A
    /// count of 3 gives six lines from 0 to 240, with 9 crossings and 12 open ends.
    /// </summary>
    static Vector3[][] Grid(int count) =>
        [.. Enumerable.Range(1, count)
            .SelectMany(i => (Vector3[][])[Line(0, i * 60, (count + 1) * 60, i * 60), Line(i * 60, 0, i * 60, (count + 1) * 60)])];

    static IEnumerable<TrafficNodeData> OpenEnds(List<RuntimeSegmentCustom> roads)
    {
        var nodes = roads.SelectMany(road => road.Nodes).ToList();
        // An end is open if no node of another road lies within 1 cm of it. Nodes of the same road
        // are ignored, so a road can't close its own end.
        return nodes.Where(node =>
            !nodes.Exists(other => other.Owner != node.Owner && Vector3.Distance(other.Position, node.Position) < 0.01f));
    }

    /// <summary>Checks that each path lies in its node's range, and ends on a lane of the node to which it is connected.</summary>
    static void AssertWhole(RuntimeSegmentCustom road)
    {
        // This counts on across all nodes, so each node's range has to begin where the one before
        // it ended, without gaps or overlaps.
        var next = 0;
        foreach (var node in road.Nodes)
        {
            Assert.Equal(next, node.MinLocalPathIndex);
            foreach (var path in road.GetNodePaths(node))
            {
                Assert.Equal(next++, path.LocalPathIndex);
                var target = road.Nodes[path.ConnectedNodeIndex];
                // A path that turns back ends at the node where it began, and its lane is looked
                // up on the right side there. At any other node it is on the left.
                var end = target == node
                    ? target.GetRightSidePoint(path.ConnectedLaneIndex)
                    : target.GetLeftSidePoint(path.ConnectedLaneIndex);
                Assert.InRange(Vector3.Distance(path.EndPosition, end), 0, 0.01f);
            }
            // The upper bound is exclusive: a first node with three paths has the range 0 to 3.
            Assert.Equal(next, node.MaxLocalPathIndex);
        }
        // Paths that belong to no node's range would make the total larger than the count.
        Assert.Equal(next, road.AllPaths.Count);
    }
}
