/*
 * Bakes small roads and checks the path graph that comes out. The tests lay pieces in a line along
 * X with AddPiece and Join; Bake turns them into entities, and Describe turns the graph into
 * sorted text that can be compared. The bus line test does without Bake and works on the live
 * paths of a LitCross. xUnit creates the class anew for each test, so each has a host of its own,
 * which Dispose closes.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Xunit;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Tests.Sim;

/// <summary>The path graph that is baked from small road pieces. A path is named by its start and end, in metres along the road.</summary>
public sealed class RoadBakingTest : IDisposable
{
    readonly Host host = new() { Random = new SeededRandom(1), IsRepeatable = true };

    public void Dispose() => host.Dispose();

    [Fact]
    public void Merged_pieces_become_one_road_for_cars_and_pedestrians()
    {
        var baked = Bake(root =>
        {
            var (west, westJoint) = AddPiece(root, 10, 60);
            var (eastJoint, east) = AddPiece(root, 60, 110);
            // Set from one side only, and nothing but this merge links the two pieces. The lane
            // from 10 to 60 must still lead on to the one from 60 to 110.
            westJoint.SetMerge(eastJoint);
            // Both joints get a crosswalk at the same place, which makes four pedestrian nodes.
            // Baking has to leave two.
            foreach (var joint in (TrafficNode[])[westJoint, eastJoint])
                AddCrosswalk(joint);
            Join(west, westJoint);
            Join(westJoint, west);
            Join(eastJoint, east);
            Join(east, eastJoint);
        });
        Assert.Equal(
            [
                "10-60 to 60-110, beside 60-10",
                "110-60 to 60-10, beside 60-110",
                "60-10 to nothing, beside 10-60",
                "60-110 to nothing, beside 110-60"
            ],
            Describe(baked));
        var people = baked.Query().All<NodeSettingsComponent>().ToArray();
        Assert.Equal(2, people.Length);
        Assert.Equal(
            people[1],
            Assert.Single(baked.Read<DynamicBuffer<NodeConnectionDataElement>>(people[0]).AsSpan().ToArray()).ConnectedEntity);
        Assert.True(baked.Read<NodeLightSettingsComponent>(people[0]).IsCrosswalk(baked.Read<NodeLightSettingsComponent>(people[1])));
    }

    /// <summary>The external lanes of merged pieces are destroyed, since the lanes of the next piece replace them.</summary>
    [Fact]
    public void The_way_out_of_a_car_park_may_lead_into_a_merged_piece()
    {
        var baked = Bake(root =>
        {
            var (west, westJoint) = AddPiece(root, 10, 60);
            var (eastJoint, east) = AddPiece(root, 60, 110);
            westJoint.SetMerge(eastJoint);
            Join(west, westJoint);
            Join(eastJoint, east);
            var park = root.Add<TrafficAreaAuthoring>();
            park.AddNode(westJoint, TrafficAreaNodeType.Exit);
            park.SetNodePlace(TrafficAreaNodeType.Exit, TrafficAreaAuthoring.NodePlaceType.ForceLeftLane);
        });
        // The exit must sit on an entity that is still a traffic node, not on a lane lost in the
        // merge.
        Assert.True(baked.Has<TrafficNodeSettingsComponent>(Assert.Single(baked.Query().All<TrafficAreaNode>().ToArray())));
    }

    /// <summary>No lane may lead to where the removed piece was.</summary>
    [Theory]
    [InlineData(true, "110-60 to nothing", "60-110 to nothing")]
    [InlineData(false, "10-60 to nothing", "60-10 to nothing")]
    public void A_road_ends_where_a_merged_piece_was_removed(bool isFirst, params string[] expected)
    {
        var baked = Bake(root =>
        {
            var (west, westJoint) = AddPiece(root, 10, 60);
            var (eastJoint, east) = AddPiece(root, 60, 110);
            westJoint.SetMerge(eastJoint);
            Join(west, westJoint);
            Join(westJoint, west);
            Join(eastJoint, east);
            Join(east, eastJoint);
            // SetMerge was called on the west joint, yet either joint has to forget the other when
            // its piece goes, so both cases are tried.
            var (removed, left) = isFirst ? (westJoint, eastJoint) : (eastJoint, westJoint);
            removed.TrafficLightCrossroad!.Object.DestroyNow();
            Assert.False(left.MergeNodeMode);
            Assert.Null(left.MergeNode);
        });
        Assert.Equal(expected, Describe(baked).Select(static path => path.Split(',')[0]));
    }

    [Fact]
    public void One_way_streets_and_slip_roads_lead_on()
    {
        var baked = Bake(root =>
        {
            var (start, end) = AddPiece(root, 10, 60);
            var (next, last) = AddPiece(root, 80, 130);
            start.IsOneWay = end.IsOneWay = next.IsOneWay = last.IsOneWay = true;
            end.IsEndOfOneWay = last.IsEndOfOneWay = true;
            var street = Join(start, end);
            // The pieces do not touch, so this external path bridges the gap from 60 to 80 and
            // appears in the graph as a path of its own.
            Join(end, next, external: true);
            Join(next, last);

            var side = AddNode(start.TrafficLightCrossroad!, 30, -1);
            side.IsOneWay = true;
            // The slip road ends on the street at 57, three metres before the street does, and so
            // has no target node. The path that follows the street has to follow it too, hence
            // 30-57 to 60-80.
            var slip = AddPath(side, null, external: false, new(30, 0, 8), new(57, 0, 0));
            slip.PathConnectionType = PathConnectionType.PathPoint;
            slip.ConnectedPath = street;
            slip.FindConnectedLaneForPathPoint();
            slip.AddIntersectPoint(new Path.IntersectPointInfo { IntersectedPath = street, IntersectPoint = new Vector3(57, 0, 0) });
        });
        Assert.Equal(["10-60 to 60-80", "30-57 to 60-80", "60-80 to 80-130", "80-130 to nothing"], Describe(baked));
    }

    [Fact]
    public void Places_behind_a_missing_waypoint_are_still_found_on_their_path()
    {
        var spawn = Vector3.Zero;
        var baked = Bake(root =>
        {
            var (start, end) = AddPiece(root, 10, 60);
            var road = Join(start, end);
            // Join made the waypoints before the count was changed, so they are made anew to have
            // an index 3.
            road.WayPointsCountPerCurve = 5;
            road.CreatePath(createNewWaypoints: true);
            road.WayPoints[3].SpawnNode = true;
            spawn = road.WayPoints[3].Transform.Position;
            road.AddIntersectPoint(new Path.IntersectPointInfo { IntersectedPath = Join(end, start), LocalNodeIndex = 3 });
            // Removed last, after the spawn place and the index 3 were taken. A gap in front of
            // them can shift the numbers in the baked route, so the checks below compare positions
            // and not indexes.
            road.WayPoints[1].Object.DestroyNow();
        });
        var paths = baked.Singleton<PathGraphReference>().Graph!.Paths;
        // A part that starts at the beginning of its path has index 0. Single expects exactly one
        // that starts further on, the spawn place.
        var place = baked.Query().All<TrafficNodeComponent>().ToArray()
            .SelectMany(node => baked.Read<DynamicBuffer<PathConnectionElement>>(node).AsSpan().ToArray())
            .Single(part => part.StartLocalNodeIndex != 0);
        var nodes = paths[place.GlobalPathIndex].RouteNodes;
        Assert.Equal(spawn, nodes[place.StartLocalNodeIndex].Position);
        Assert.Equal(spawn, nodes[Assert.Single(paths[place.GlobalPathIndex].IntersectedPaths).LocalNodeIndex].Position);
    }

    /// <summary>Two turns that begin side by side count as one lane change of a bus line.</summary>
    [Fact]
    public void A_bus_line_loses_a_lane_change_with_its_path()
    {
        var root = host.Load("Cross", static _ => { }).Create("root");
        var cross = new LitCross(root);
        // The first three paths of this lane are the turns from the north edge, because LitCross
        // lays them before the streets.
        var turns = cross.Edges[0].Lanes[0].paths;
        var elsewhere = cross.Edges[2].Lanes[0].paths[0];
        var line = root.Add<TrafficRoute>();
        line.AddPath(turns[0]);
        line.AddPath(turns[1]);
        Assert.Equal([TrafficRoute.NodeType.StartTransition, TrafficRoute.NodeType.EndTransition], turns.Take(2).Select(line.GetNodeType));

        line.RemovePath(turns[1]);
        Assert.Equal([turns[0]], line.Routes);
        Assert.Empty(line.RouteChangeLaneTransitions);
        // While the line has a route, a path outside it is not shown. After ClearRoute the same
        // path is shown, as the last check expects.
        Assert.Equal([true, false], new[] { turns[0], elsewhere }.Select(line.ShouldShowPath));

        line.AddPath(turns[1]);
        line.AddPath(turns[2]);
        Assert.Equal(2, line.RouteChangeLaneTransitions.Count);
        // Removing turns[0] alone must clear both entries, although the other two turns were not
        // removed.
        line.RemovePath(turns[0]);
        Assert.Empty(line.RouteChangeLaneTransitions);

        line.ClearRoute();
        Assert.Empty(line.Routes);
        Assert.True(line.ShouldShowPath(elsewhere));
    }

    /// <summary>
    /// The graph component is on the root before author runs, and the nodes are baked before the
    /// hierarchy. Load runs its callback before it returns, so assertions inside author work as
    /// well. An error in the log fails the test here, before any graph is compared.
    /// </summary>
    EntityManager Bake(Action<SceneObject> author)
    {
        EntityManager baked = null!;
        host.Load("Road", scene =>
        {
            var root = scene.Create("root");
            root.Add<PathGraphEntityAuthoring>();
            author(root);
            foreach (var node in root.GetInChildren<TrafficNode>())
                node.Bake();
            using var baking = new SceneBaking(typeof(InitializerBase).Assembly);
            baking.Bake(root);
            baked = baking.Finish();
        });
        Assert.Equal([], host.LogLines.Errors);
        return baked;
    }

    /// <summary>Each path with the paths that follow it and the paths beside it.</summary>
    static string[] Describe(EntityManager baked)
    {
        // The indexes held by a path point into this same array. Ordinal order makes the text
        // independent of the order of paths in the graph.
        var paths = baked.Singleton<PathGraphReference>().Graph!.Paths;
        return [.. paths.Select(path =>
        {
            var next = path.NextConnectedPathsIndexes.Length == 0
                ? "nothing"
                : string.Join(" or ", path.NextConnectedPathsIndexes.Select(index => Name(paths[index])));
            var beside = string.Concat(path.ParallelPathsIndexes.Select(index => $", beside {Name(paths[index])}"));
            return $"{Name(path)} to {next}{beside}";
        }).Order(StringComparer.Ordinal)];

        // The direction of travel shows in the name: 110-60 drives west. Places are rounded to
        // whole metres.
        static string Name(PathBlobData path) => $"{path.RouteNodes[0].Position.X:0}-{path.RouteNodes[^1].Position.X:0}";
    }

    /// <summary>Adds a piece of road from west to east.</summary>
    static (TrafficNode West, TrafficNode East) AddPiece(SceneObject root, float west, float east)
    {
        // Both nodes look out of the piece, the west one along -X and the east one along +X.
        var piece = root.Scene.Create("piece", root).Add<TrafficLightCrossroad>(crossroad => crossroad.HasLights = false);
        return (AddNode(piece, west, -1), AddNode(piece, east, 1));
    }

    static TrafficNode AddNode(TrafficLightCrossroad piece, float place, int side)
    {
        var node = piece.Object.Scene.Create("node", piece.Object).Add<TrafficNode>();
        node.TrafficLightCrossroad = piece;
        node.Transform.Place(new Vector3(place, 0, 0), Rotations.Look(Vector3.UnitX * side));
        piece.AddNode(node);
        return node;
    }

    static void AddCrosswalk(TrafficNode node)
    {
        var crosswalk = node.TrafficNodeCrosswalk = node.Object.Add<TrafficNodeCrosswalk>();
        crosswalk.pedestrianNode1 = AddEnd();
        crosswalk.pedestrianNode2 = AddEnd();
        crosswalk.pedestrianNode1.AddConnection(crosswalk.pedestrianNode2);
        crosswalk.SetCrosswalkPosition(node);

        PedestrianNode AddEnd()
        {
            var end = PedestrianNodeUtils.InstantiateTemplate(
                node.Object.Scene,
                PedestrianNodeUtils.NodeTemplate,
                node.Transform.Position,
                node.Transform);
            end.ConnectedTrafficNode = node;
            return end;
        }
    }

    /// <summary>
    /// The flag picks the side of a node. A path within a piece passes false at its start and true
    /// at its end; an external one does the opposite.
    /// </summary>
    static Path Join(TrafficNode from, TrafficNode to, bool external = false) =>
        AddPath(from, to, external, from.GetLanePosition(0, external), to.GetLanePosition(0, !external));

    static Path AddPath(TrafficNode from, TrafficNode? to, bool external, Vector3 start, Vector3 end)
    {
        var path = from.Object.Scene.Create(PathHelper.GetPathTemplate(), from.Object).Get<Path>()!;
        path.SourceTrafficNode = from;
        path.ConnectedTrafficNode = to;
        path.ConnectedLaneIndex = 0;
        path.AddNode(start);
        path.AddNode(end);
        // A refused path fails the test at once instead of showing up later as a gap in the graph.
        Assert.True(from.AddPath(path, 0, reparent: false, isExternalLane: external));
        path.CreatePath(createNewWaypoints: true);
        return path;
    }
}
