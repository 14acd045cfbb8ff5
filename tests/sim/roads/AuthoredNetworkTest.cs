/*
 * Builds a small road network and tests how its pieces are joined, baked, separated and joined
 * again. Build lays out the pieces with paths inside each one only; connecting the segments then
 * either adds external paths over the gaps or merges nodes that meet. Baking finds where paths
 * cross and warns about mistakes. Tests therefore call Build first, connect next and bake last.
 * Most checks search the object tree again or follow paths from node to node, so they see what is
 * there after pieces were rebuilt.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Sim.Roads;
using Xunit;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Tests.Sim;

/// <summary>
/// A crossroad with lights and two streets, to the north and east, placed by hand. The roads to the south and west are open ends.
/// </summary>
public class AuthoredNetworkTest
{
    /// <summary>
    /// Lengths are in metres. Arm is the distance from the middle to a node of the crossroad, and
    /// LaneMiddle that from a node to the middle of its lane.
    /// </summary>
    const float Arm = 12, StreetLength = 50, LaneMiddle = 1.9f;
    static readonly Vector3 middle = new(300, 0, -200);

    /// <summary>
    /// Each test case has its own instance of the class, and so its own host and roads.
    /// </summary>
    readonly Host host = new() { Random = new SeededRandom(1), IsRepeatable = true };
    RoadParent roads = null!;
    TrafficLightCrossroad crossroad = null!;

    /// <summary>
    /// The tree is searched each time this is read, so paths and nodes that were replaced in
    /// between don't linger.
    /// </summary>
    IEnumerable<TrafficNode> Nodes => roads.Object.GetInChildren<TrafficNode>();
    IEnumerable<Path> Paths => roads.Object.GetInChildren<Path>();

    /// <summary>The streets begin some metres away from the crossroad, or right at its edge.</summary>
    [Theory]
    [InlineData(20, false)]
    [InlineData(0, true)]
    public void Cars_keep_right_and_every_path_leads_on(float gap, bool merged)
    {
        Build(gap);
        roads.allowMergeNodes = merged;
        // Connecting twice must give the same result as once. The counts below would show doubled
        // paths.
        roads.ConnectSegments();
        roads.ConnectSegments();

        // Two joints with two nodes each make four merged nodes. Without merging, each joint gets
        // one external path in each direction, also four.
        Assert.Equal(merged ? 4 : 0, Nodes.Count(node => node.NodeIsMerged));
        Assert.Equal(merged ? 0 : 4, Paths.Count(path => path.IsExternal));
        foreach (var path in Paths)
        {
            var line = path.WaypointPositions;
            // The direction is taken from the first two waypoints here and from the last two
            // below, so a curve is measured where it meets the node.
            Assert.Equal(LaneMiddle, OffsetToRight(path.SourceTrafficNode!, line[0], line[1] - line[0]), 0.01f);
            Assert.Equal(LaneMiddle, OffsetToRight(path.ConnectedTrafficNode!, line[^1], line[^1] - line[^2]), 0.01f);
            Path[] onwards = [.. PathsAfter(path)];
            // Only a path that ends inside a piece at a node where vehicles are destroyed may lead
            // nowhere. Any other path without a successor would leave cars stranded.
            Assert.Equal(
                !path.IsExternal && path.ConnectedTrafficNode!.TrafficNodeType == TrafficNodeType.DestroyVehicle,
                onwards.Length == 0);
            Assert.All(onwards, next => Assert.InRange(Vector3.Distance(next.StartPosition, path.EndPosition), 0, 0.01f));
        }
    }

    [Fact]
    public void Paths_that_cross_list_each_other_once()
    {
        Build(gap: 20);
        roads.ConnectSegments();
        // Baking again must replace the crossings, not add to them.
        roads.BakePathData();
        roads.BakePathData();

        // Nodes are in the order of Piece: 0 north, 1 east, 2 south, 3 west.
        Path fromNorth = Straight(0), fromEast = Straight(1), fromSouth = Straight(2);
        // Opposite cars pass each other on parallel lines, 1.9 m to either side of the middle.
        Assert.DoesNotContain(fromNorth.Intersects, crossing => crossing.IntersectedPath == fromSouth);
        var meeting = Assert.Single(fromNorth.Intersects, crossing => crossing.IntersectedPath == fromEast);
        // Cars from the north drive on the west side, at x = -1.9, and cars from the east on the
        // north side, at z = 1.9. Their lines meet there.
        Assert.InRange(Vector3.Distance(middle + new Vector3(-LaneMiddle, 0, LaneMiddle), meeting.GetIntersectPoint(fromNorth)), 0, 0.01f);
        foreach (var path in Paths)
        {
            Assert.Equal(path.Intersects.Count, path.Intersects.DistinctBy(crossing => crossing.IntersectedPath).Count());
            Assert.All(
                path.Intersects,
                crossing => Assert.Contains(crossing.IntersectedPath.Intersects, back => back.IntersectedPath == path));
        }
        Assert.Equal([], host.LogLines.Errors);
        Assert.Equal([], host.LogLines.Of(LogLevel.Warning));

        // The opposite node is two further on: 0 goes to 2, and 1 goes to 3.
        Path Straight(int from) =>
            crossroad.TrafficNodes[from].TryToGetPath(0, 0, crossroad.TrafficNodes[(from + 2) % 4], externalDirection: false)!;
    }

    /// <summary>
    /// Each entry pairs a part of the warning with the change that causes it. The change gets the
    /// crossroad's north node and the street node joined to it, and runs between connecting and
    /// baking. The third one merges nodes that are 20 m apart.
    /// </summary>
    public static TheoryData<string, Action<TrafficNode, TrafficNode>> Mistakes => new()
    {
        { "has empty <b>right lanes</b>", (node, _) => node.ClearPaths(external: false, allowClearArray: true) },
        { "merge node is null", (node, _) => node.ExternalConnection = TrafficNode.ExternalConnectionType.MergeNode },
        { "merge nodes is too far away", (node, street) => node.SetMerge(street) },
        { "found not assigned path", (node, _) => node.Object.Scene.Create(PathHelper.GetPathTemplate(), node.Object) },
    };

    [Theory]
    [MemberData(nameof(Mistakes))]
    public void The_author_is_told_what_is_wrong_at_a_node(string expected, Action<TrafficNode, TrafficNode> mistake)
    {
        Build(gap: 20);
        roads.ConnectSegments();
        var north = crossroad.TrafficNodes[0];
        mistake(north, north.TryToGetConnectedExternalNode()!);

        roads.BakePathData();

        Assert.Contains(host.LogLines.Of(LogLevel.Warning), line => line.Contains($"{north.GetHeader()} {expected}"));
    }

    [Fact]
    public void A_crossroad_finds_crossings_with_a_path_that_comes_from_outside()
    {
        Build(gap: 20);
        crossroad.Transform.SetParent(null);
        crossroad.Transform.SetParent(roads.Transform); // as the last child, it searches its crossings last
        // Nodes of the crossroad refer to it, so the first node without a reference belongs to a
        // street.
        var street = Nodes.First(node => node.TrafficLightCrossroad is null);
        var across = street.Object.Scene.Create(PathHelper.GetPathTemplate(), street.Object).Get<Path>()!;
        across.SourceTrafficNode = street;
        across.ConnectedTrafficNode = crossroad.TrafficNodes[2];
        // Three points at z = 30, 0 and -30 make a straight line through the middle, beyond both
        // arms of 12 m, so it cuts through the paths inside the crossroad.
        for (float z = 30; z >= -30; z -= 30)
            across.AddNode(middle + new Vector3(0, 0, z));
        across.CreatePath(createNewWaypoints: true);
        street.AddPath(across, laneIndex: 0, isExternalLane: true, lockAutoPath: true);
        roads.BakePathData();
        // The count after the full bake is the standard for the piecewise bakes below.
        var crossed = across.Intersects.Count;

        Assert.NotEqual(0, crossed);
        AssertCrossings();
        // Baking one piece alone must neither lose nor double the crossings it shares with a path
        // of another piece, whichever piece it is.
        foreach (var piece in roads.Object.GetInChildren<RoadSegment>().ToArray())
        {
            piece.BakeData();
            AssertCrossings();
        }

        // Checks both directions: the path still has all its crossings, and each path it crosses
        // lists it exactly once.
        void AssertCrossings()
        {
            Assert.Equal(crossed, across.Intersects.Count);
            Assert.All(
                across.Intersects,
                crossing => Assert.Single(crossing.IntersectedPath.Intersects, back => back.IntersectedPath == across));
        }
    }

    [Fact]
    public void Road_pieces_that_were_separated_are_joined_again_as_they_were()
    {
        Build(gap: 20);
        roads.AddCrossroads();
        roads.connectCrosswalks = true;
        roads.connectionWaypointOffset = 5;
        roads.ConnectSegments();
        TrafficNode north = crossroad.TrafficNodes[0], street = north.TryToGetConnectedExternalNode()!;
        var path = north.GetAnyPath(external: true)!;
        // The order matters: resetting gives the path's 30 to its waypoints, and only then does
        // one waypoint get its own 10. The other way round, the 10 would be lost.
        path.PathSpeedLimit = 30;
        path.ResetSpeedLimit();
        path.WayPoints[1].SpeedLimit = 10;
        Assert.True(north.ConnectedToCrosswalk(street));

        // When pieces are connected again, each path is built anew and keeps its settings.
        roads.ForceConnectSegments();
        var again = north.GetAnyPath(external: true)!;
        // The path must be a new object, or the speed limits checked next would prove nothing
        // about copying.
        Assert.NotSame(path, again);
        Assert.Equal([30, 10, 30], again.WayPoints.Take(3).Select(waypoint => waypoint.SpeedLimit));

        // Only paths that start at the crossroad are removed. Connecting again has to add these
        // two and still end with four, not six.
        roads.DisconnectAutoPaths();
        Assert.All(crossroad.TrafficNodes, node => Assert.False(node.HasAtleastOneLane(external: true)));
        Assert.Equal(2, Paths.Count(path => path.IsExternal)); // the two that lead to the crossroad
        roads.ForceConnectSegments();
        Assert.Equal(4, Paths.Count(path => path.IsExternal));

        roads.DisconnectAutoPedestrian();
        Assert.False(north.ConnectedToCrosswalk(street));
        var count = Paths.Count();
        // A path without a target node counts as unattached, so just this one is deleted.
        north.GetAnyPath(external: true)!.ConnectedTrafficNode = null;
        roads.ClearUnattachedPaths(reportResult: true);
        Assert.Equal(count - 1, Paths.Count());
        Assert.Contains("RoadParent. Deleted 1 paths", host.LogLines.Of(LogLevel.Info));
    }

    [Fact]
    public void A_crossroad_is_joined_by_a_path_to_a_street_that_was_moved_up_a_hill()
    {
        // Without a gap the nodes lie on each other and are merged, which needs no external path
        // between them.
        Build(gap: 0);
        roads.allowMergeNodes = true;
        roads.ConnectSegments();
        TrafficNode north = crossroad.TrafficNodes[0], street = north.MergeNode!;
        Assert.Empty(north.ExternalLanes);

        // The node's parent is the whole street piece. It moves 3 m up and 20 m north, which pulls
        // the merged nodes apart.
        street.Transform.Parent!.Position += new Vector3(0, 3, 20);
        // No host step follows the move, so the physics world is brought up to date by hand before
        // connecting.
        PhysicsWorld.Of(host).Sync();
        // Must undo the merge and lay an external path instead, which climbs the 3 m between the
        // nodes.
        north.ForceConnectSegments();

        var up = north.GetAnyPath(external: true)!;
        Assert.False(north.NodeIsMerged);
        Assert.Same(street, up.ConnectedTrafficNode);
        Assert.Equal(3, up.EndPosition.Y - up.StartPosition.Y, 0.01f);
    }

    /// <summary>The merged nodes share one crosswalk over the road, though each has a pair of pedestrian nodes.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_crosswalks_of_merged_nodes_are_moved_together(bool fromCrossroad)
    {
        Build(gap: 0);
        roads.allowMergeNodes = true;
        roads.ConnectSegments();
        var north = crossroad.TrafficNodes[0];
        TrafficNodeCrosswalk here = north.TrafficNodeCrosswalk!, there = north.MergeNode!.TrafficNodeCrosswalk!;
        (fromCrossroad ? here : there).CrossWalkOffset = new Vector3(1, 0, 3);
        (fromCrossroad ? here : there).SetCrosswalkPosition();

        // Both calls are made on the crossroad's side: one passes its position to the merged node,
        // the other fetches the position from there.
        if (fromCrossroad)
            here.SyncPositionToMerge();
        else
            here.SyncPositionFromMerge();

        // The crossroad's node stands 12 m north and faces north, so an offset of 3 gives 15. The
        // street's node faces south, and the same offset gives 9.
        Assert.Equal(fromCrossroad ? 15 : 9, here.pedestrianNode1!.Transform.Position.Z - middle.Z, 0.01f);
        // The two nodes face opposite ways, so the first pedestrian node of one lies on the second
        // of the other.
        Assert.Equal(0, Vector3.Distance(here.pedestrianNode1.Transform.Position, there.pedestrianNode2!.Transform.Position), 0.01f);
        Assert.Equal(0, Vector3.Distance(here.pedestrianNode2!.Transform.Position, there.pedestrianNode1!.Transform.Position), 0.01f);
    }

    [Fact]
    public void Paths_that_end_at_a_node_are_found_on_both_sides()
    {
        Build(gap: 20);
        roads.ConnectSegments();
        TrafficNode north = crossroad.TrafficNodes[0], street = north.TryToGetConnectedExternalNode()!;
        // By default only paths from other pieces are found. With crossroad paths allowed, those
        // from the east, south and west nodes follow.
        Assert.Equal([street], north.GetAllConnectedOuterPaths().Select(path => path.SourceTrafficNode));
        Assert.Equal(
            [street, .. crossroad.TrafficNodes.Skip(1)],
            north.GetAllConnectedOuterPaths(allowCrossroadPath: true).Select(path => path.SourceTrafficNode));
        // A forced search must agree with the result above, and notice below that the path was
        // destroyed.
        Assert.Equal([street], north.GetAllConnectedOuterPaths(forceSearch: true).Select(path => path.SourceTrafficNode));

        Assert.True(street.DestroyPath(sourceLaneIndex: 0, targetLaneIndex: 0, north, externalDirection: true));
        Assert.Empty(north.GetAllConnectedOuterPaths(forceSearch: true));
    }

    /// <summary>Metres to the right of the node, seen in the direction of travel.</summary>
    static float OffsetToRight(TrafficNode node, Vector3 place, Vector3 travel) =>
        Vector3.Dot(place - node.Transform.Position, Vector3.Normalize(Vector3.Cross(Vector3.UnitY, travel)));

    /// <summary>
    /// Finds where a car can go after a path. After an external path it takes the inner paths of
    /// the node it reached. After an inner path it takes the external ones over the gap, or, at a
    /// merged node, the inner paths of the partner.
    /// </summary>
    static IEnumerable<Path> PathsAfter(Path path)
    {
        var node = path.ConnectedTrafficNode!;
        var crossesOver = !path.IsExternal && !node.NodeIsMerged;
        if (!path.IsExternal && node.NodeIsMerged)
            node = node.MergeNode!;
        foreach (var (next, _, external) in node.GetPaths(includeExternal: true))
            if (external == crossesOver)
                yield return next;
    }

    // ---- the town ----

    void Build(float gap)
    {
        // The parent has to exist first, since Piece creates its objects under it.
        host.Load("Roads", scene => roads = scene.Create("Roads").Add<RoadParent>());
        crossroad = Piece("Crossroad", [0, 1, 2, 3], _ => Arm).Add<TrafficLightCrossroad>(added =>
        {
            added.SharedStateContainer = new SharedLightStateContainer();
            added.TrafficLightHandlerTemplate = CrossroadLights.HandlerTemplate;
        });
        crossroad.Initialize([.. crossroad.Object.GetInChildren<TrafficNode>()]);
        // Nodes learn their crossroad and the handlers are set up before lights are added.
        foreach (var node in crossroad.TrafficNodes)
            node.TrafficLightCrossroad = crossroad;
        crossroad.SetSettings(crossroad.SharedStateContainer!, syncHandlers: true);
        // Opposite nodes share a group: north and south use 0, east and west use 1.
        for (var i = 0; i < 4; i++)
            Assert.True(crossroad.AddLight(crossroad.TrafficNodes[i], i % 2));
        // South and west have no street, so cars end there.
        crossroad.TrafficNodes[2].TrafficNodeType = crossroad.TrafficNodes[3].TrafficNodeType = TrafficNodeType.DestroyVehicle;

        for (var side = 0; side < 2; side++)
        {
            // With a gap of 20 the street's nodes lie 32 and 82 m from the middle, with no gap 12
            // and 62 m. The last one is the far end, where cars are destroyed.
            var near = Arm + gap;
            var street = Piece("Street", [side, side], end => end == 0 ? near : near + StreetLength);
            street.GetInChildren<TrafficNode>().Last().TrafficNodeType = TrafficNodeType.DestroyVehicle;
        }
    }

    /// <summary>Sides are 0 north, 1 east, 2 south, 3 west. Of two nodes on one side, the nearer one faces the middle.</summary>
    SceneObject Piece(string name, int[] sides, Func<int, float> distance)
    {
        var piece = roads.Object.Scene.Create(name, roads.Object);
        piece.Transform.Position = middle;
        piece.Add<RoadSegment>();
        TrafficNode[] nodes = [.. sides.Select((side, i) =>
        {
            // A quarter turn for each side leads from north to east, south and west.
            var outwards = Vector3.Transform(Vector3.UnitZ, Quaternion.CreateFromAxisAngle(Vector3.UnitY, side * MathF.PI / 2));
            var node = piece.Scene.Create(TrafficNodeTemplate.Default, piece);
            // Nodes face out of their piece. For the near end of a street that means towards the
            // crossroad, so it is turned round.
            node.Transform.Place(middle + outwards * distance(i), Rotations.Look(sides.Length == 2 && i == 0 ? -outwards : outwards));
            return node.Get<TrafficNode>()!;
        })];
        // Every ordered pair gets a path: 4 * 3 = 12 for the crossroad, and one in each direction
        // for a street.
        foreach (var from in nodes)
            foreach (var to in nodes)
                if (from != to)
                    Lay(from, to);
        return piece;
    }

    /// <summary>
    /// Lays one path through a piece, from the lane that leads in at one node to the lane that
    /// leads out at another, and adds it to the first node's lane 0.
    /// </summary>
    static void Lay(TrafficNode from, TrafficNode to)
    {
        var path = from.Object.Scene.Create(PathHelper.GetPathTemplate(), from.Object).Get<Path>()!;
        path.SourceTrafficNode = from;
        path.ConnectedTrafficNode = to;
        path.ConnectedLaneIndex = 0;
        // Nodes face outwards, so a car enters the piece against the node's forward direction.
        Vector3 start = from.GetRightSidePoint(0), end = to.GetLeftSidePoint(0), ahead = -from.Transform.Forward;
        path.AddNode(start);
        // Nodes at a right angle give a dot product near 0 and need a curve. Opposite nodes give
        // -1 or 1 and get a straight line.
        if (MathF.Abs(Vector3.Dot(ahead, to.Transform.Forward)) < 0.5f)
        {
            path.PathCurveType = PathCurveType.BezierCube;
            path.WayPointsCountPerCurve = 8;
            // This bends the curve at the corner where the two lanes' lines meet. From north to
            // east, seen from the middle, the start is x = -1.9, z = 12 and the end x = 12, z =
            // -1.9. Going 13.9 m ahead leads to x = -1.9, z = -1.9.
            path.AddNode(start + ahead * Vector3.Dot(end - start, ahead));
        }
        path.AddNode(end);
        // Waypoints are made from the nodes added so far, so this comes after the last one.
        path.CreatePath(createNewWaypoints: true);
        from.AddPath(path, laneIndex: 0);
    }
}
