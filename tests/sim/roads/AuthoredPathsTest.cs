/*
 * Builds paths from control nodes in a fresh scene and checks where their waypoints end up after
 * building, rebuilding, splitting, joining and straightening. Lay is the usual way in: it sets the
 * curve type, waypoint count and speed limit, adds the nodes and calls CreatePath, which turns
 * nodes into waypoints. At places points on a line from start along Z and Distances reads
 * waypoints back on the same scale, so expected values are plain metres. After nodes are moved or
 * added by hand, CreatePath has to run again before the waypoints are read.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Roads.Runtime;
using Xunit;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Tests.Sim;

/// <summary>Paths that were placed in a scene, and how their waypoints change when a path is bent, split or joined.</summary>
public class AuthoredPathsTest
{
    static readonly Vector3 start = new(100, 0, 50);

    /// <summary>
    /// xUnit makes a new instance of the class for each test case, so no path is left over from
    /// another case.
    /// </summary>
    readonly Scene scene = new Host().Load("Paths", _ => { });

    /// <summary>The control nodes lie 10 m apart. The expected values are the waypoints' distances from the start, in metres.</summary>
    [Theory]
    [InlineData(PathCurveType.StraightLine, 2, 2, new[] { 0f, 10 })]
    [InlineData(PathCurveType.StraightLine, 3, 3, new[] { 0f, 5, 10, 15, 20 })]
    [InlineData(PathCurveType.BezierCube, 3, 2, new[] { 0f, 20 })]
    [InlineData(PathCurveType.BezierCube, 2, 10, new[] { 0f, 10 })]
    [InlineData(PathCurveType.BezierCube, 4, 3, new[] { 0f, 10, 20, 30 })]
    [InlineData(PathCurveType.BezierCube, 5, 3, new[] { 0f, 10, 20, 30, 40 })]
    [InlineData(PathCurveType.BezierQuad, 4, 4, new[] { 0f, 10, 20, 30 })]
    [InlineData(PathCurveType.StraightLine, 3, 1, new float[0])]
    public void Waypoints_follow_the_control_nodes(PathCurveType curve, int nodes, int perCurve, float[] expected)
    {
        // On straight lines the count per curve includes both ends, and a shared end appears once:
        // three nodes with 3 per curve give 2 * 2 + 1 = 5 waypoints.
        var path = Lay(curve, perCurve, [.. Enumerable.Range(0, nodes).Select(i => i * 10f)]);

        Assert.Equal(expected, Distances(path));
    }

    [Fact]
    public void Speed_limits_stay_when_a_path_is_built_again()
    {
        var path = Lay(PathCurveType.StraightLine, 2, [0, 10, 20]);
        path.WayPoints[1].SpeedLimit = 30;
        var moved = path.WayPoints[1];

        // The middle node goes from 10 m to 11 m. The rebuild must move the existing waypoint
        // object there, not replace it, or its limit of 30 would be lost.
        path.Nodes[1].Position += new Vector3(0, 0, 1);
        path.CreatePath();
        Assert.Same(moved, path.WayPoints[1]);
        Assert.Equal(11, Vector3.Distance(start, moved.Transform.Position), 0.1f);

        path.WayPointsCountPerCurve = 3;
        path.CreatePath();
        // Limits stay with the index, not the place: the waypoint with 30 was on the middle node
        // and is now halfway along the first stretch, while the added ones take the path's 50.
        Assert.Equal([50, 30, 50, 50, 50], path.WayPoints.Select(waypoint => waypoint.SpeedLimit));
    }

    /// <summary>
    /// A road is split where another one crosses it. The new node belongs before or after the nearest one. If that is an end of the road or
    /// lies within a metre, it is moved instead.
    /// </summary>
    [Theory]
    [InlineData(8f, new[] { 0f, 8, 10, 20 })]
    [InlineData(12f, new[] { 0f, 10, 12, 20 })]
    [InlineData(10.5f, new[] { 0f, 10.5f, 20 })]
    [InlineData(1.5f, new[] { 1.5f, 10, 20 })]
    public void A_node_is_inserted_in_order_along_the_path(float place, float[] expected)
    {
        var path = Lay(PathCurveType.StraightLine, 2, [0, 10, 20]);

        // The point is also half a metre to the side. At 10.5 it is 0.71 m from the node at 10,
        // within the precision of 1, so that node moves; at 1.5 the nearest node is the start,
        // which moves although it is farther away than that.
        var node = PathHelper.GetOrInsertPoint(path, At(place) + Vector3.UnitX * 0.5f, out var index, nodePrecision: 1);

        Assert.Same(node, path.Nodes[index]);
        Assert.Equal(expected, path.Nodes.Select(n => MathF.Round(n.Position.Z - start.Z, 2)));
    }

    [Fact]
    public void The_nearest_point_of_a_bent_path_can_be_its_corner()
    {
        var path = Lay(PathCurveType.StraightLine, 2, [0]);
        path.AddNode(At(10));
        path.AddNode(At(10) + Vector3.UnitX * 10);
        path.CreatePath();

        // The point is 2 m past the end of the first stretch and 2 m short of the second, so the
        // nearest place on either one is the corner they share.
        Assert.Equal(At(10), PathHelper.GetAttachPoint(path, At(12) - Vector3.UnitX * 2, out var stretch));
        Assert.Equal(1, stretch);
        // The path is 20 m long, so 0.75 means 15 m, which is 5 m past the corner. The index
        // handed back is that of the waypoint ahead.
        Assert.Equal(At(10) + Vector3.UnitX * 5, PathHelper.GetPosition(path, 0.75f, out var next, out _));
        Assert.Equal(2, next);
    }

    [Fact]
    public void A_straight_path_joins_the_lanes_of_two_pieces()
    {
        var from = Node(At(0), Vector3.UnitZ);
        var to = Node(At(25), -Vector3.UnitZ);
        var path = PathHelper.CreateConnectedStraightPath(
            scene.Create(PathHelper.GetPathTemplate()).Get<Path>()!,
            from,
            to,
            1, 1,
            wayPointStepOffset: 10);

        // Steps of 10 m leave a rest of 5 m, so the last waypoint is the end itself and not a full
        // step.
        Assert.Equal([0, 10, 20, 25], Distances(path));
        Assert.True(path.IsExternal);
        // Lane 1 of lanes 4 m wide has its middle at 1.5 * 4 = 6 m from the node's middle.
        Assert.All(path.WayPoints, waypoint => Assert.Equal(start.X + 6, waypoint.Transform.Position.X, 0.01f));

        // When its end nodes have moved, the path is attached to their lanes again.
        from.Transform.Position += Vector3.UnitX;
        to.Transform.Position += Vector3.UnitX;
        path.AutoAttachToTrafficNodes();
        Assert.Equal(start.X + 7, path.StartPosition.X, 0.01f);
        Assert.Equal(start.X + 7, path.EndPosition.X, 0.01f);
    }

    [Fact]
    public void A_turn_is_a_curve_inside_its_corner()
    {
        TrafficNode from = Node(At(0), -Vector3.UnitZ), to = Node(At(10) + Vector3.UnitX * 10, Vector3.UnitX);
        Vector3 begin = At(0), corner = At(10), end = At(10) + Vector3.UnitX * 10;

        var turn = RoadSceneUtils.CreatePathBezierCube(from, to, begin, corner, end);
        turn.CreatePath(createNewWaypoints: true);

        Assert.Equal((begin, end), (turn.StartPosition, turn.EndPosition));
        // The direct line is 14.1 m and the way round the corner is 20 m, so the range excludes
        // both.
        Assert.InRange(turn.GetPathLength(), 15, 18);
        var corners = RoadSceneUtils.CreatePath(scene, [begin, corner, end]);
        Assert.Equal([begin, corner, end], corners.WaypointPositions);
        Assert.All(
            turn.WaypointPositions,
            point => Assert.InRange(Vector3.Distance(PathHelper.GetAttachPoint(corners, point), point), 0, 2.6f));
    }

    /// <summary>The road bends by a right angle after ten metres. Points beyond the bend must keep the same spacing.</summary>
    [Theory]
    [InlineData(3, new[] { 0f, 3, 6, 9, 12, 15, 18 }, new[] { 0, 0, 0, 0, 1, 1, 1 })]
    [InlineData(5, new[] { 0f, 5, 10, 15 }, new[] { 0, 0, 1, 1 })]
    [InlineData(50, new[] { 0f }, new[] { 0 })]
    public void Points_along_a_road_are_evenly_spaced(float interval, float[] expected, int[] stretches)
    {
        var bend = At(10);
        List<float> distances = [];
        List<int> indexes = [];
        // The rest of a step is carried over the bend: with 3 m, the point at 9 is followed by one
        // 2 m past the bend. With 5 m, the point on the bend counts to the second stretch, and the
        // end at 20 m is not reported.
        RoadUtils.IterateAlongRoad([At(0), bend, bend + Vector3.UnitX * 10], interval, (place, index) =>
        {
            // Each leg runs along one axis, so x plus z is the distance travelled.
            distances.Add(MathF.Round(place.X - start.X + place.Z - start.Z, 3));
            indexes.Add(index);
        }, notifyLastIndex: false);
        Assert.Equal(expected, distances);
        Assert.Equal(stretches, indexes);
    }

    [Fact]
    public void A_path_is_bent_at_the_point_that_is_clicked_and_made_straight_again()
    {
        var path = Lay(PathCurveType.StraightLine, 2, [0, 10, 30]);
        path.WayPoints[1].SpeedLimit = 20;
        var bend = path.InsertNodeOnLineAtCustomPosition(At(18) + Vector3.UnitX)!;
        Assert.Equal("Node3", bend.Object.Name);
        Assert.Equal([0, 10, 18, 30], Distances(path));
        // The new waypoint takes the 20 of the waypoint before it, not the 50 of the one after it.
        Assert.Equal([50, 20, 20, 50], path.WayPoints.Select(waypoint => waypoint.SpeedLimit));
        Assert.Equal(2, path.GetTargetWaypointIndexByPoint(At(12)));
        // The expected middle is the waypoint at 10 m, not half the length, which would be 15 m.
        Assert.Equal(10, path.GetMiddlePosition().Z - start.Z, 0.01f);

        path.ClearOnPathNodesAndWaypoints();
        Assert.Equal([0, 30], Distances(path));
        Assert.Equal(2, path.Nodes.Count);
        // On a Bezier path no node is inserted and the result is null.
        Assert.Null(Lay(PathCurveType.BezierCube, 5, [0, 10, 30]).InsertNodeOnLineAtCustomPosition(At(18)));
    }

    static Vector3 At(float distance) => start + Vector3.UnitZ * distance;

    /// <summary>
    /// Only Z is read, so a shift to the side does not show here.
    /// </summary>
    static IEnumerable<float> Distances(Path path) => path.WaypointPositions.Select(point => MathF.Round(point.Z - start.Z, 2));

    TrafficNode Node(Vector3 place, Vector3 forward)
    {
        var o = scene.Create("Node");
        o.Transform.Place(place, Rotations.Look(forward));
        return o.Add<TrafficNode>(node =>
        {
            node.LaneCount = 2;
            node.LaneWidth = 4;
            node.TrafficLightCrossroad = o.Add<TrafficLightCrossroad>();
        });
    }

    /// <summary>
    /// The limit is set before CreatePath, since new waypoints take theirs from the path.
    /// </summary>
    Path Lay(PathCurveType curve, int perCurve, float[] nodes)
    {
        var path = scene.Create(PathHelper.GetPathTemplate()).Get<Path>()!;
        path.PathCurveType = curve;
        path.WayPointsCountPerCurve = perCurve;
        path.PathSpeedLimit = 50;
        foreach (var distance in nodes)
            path.AddNode(At(distance));
        path.CreatePath();
        return path;
    }
}
