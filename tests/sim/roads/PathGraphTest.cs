/*
 * Tests the graph of lanes on which cars drive: positions along a path, links between paths, reuse
 * of indexes, and the grid that finds the closest path. xUnit constructs the class anew for each
 * case, so every test starts with the same three parallel paths and may change the graph freely.
 * Two tests go without that graph: one lets an entity world build its own from authored data, the
 * other fills a grid directly.
 */
using System.Numerics;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Xunit;

namespace Streethaul.Tests.Sim;

public class PathGraphTest
{
    /// <summary>
    /// Three lanes side by side lead east, round a corner and south. Their global
    /// indexes are not in order, as after streets were removed and added.
    /// </summary>
    static readonly int[] lanes = [2, 0, 1];

    readonly PathGraphSystem.Singleton graph = new();

    public PathGraphTest()
    {
        // Paths 0, 1 and 2 get the lane positions 1, 2 and 0, so a test fails if code takes a
        // path's index for its place on the road.
        for (var path = 0; path < 3; path++)
        {
            graph.AddPath(new PathData
            {
                PathIndex = path,
                SourceLaneIndex = Array.IndexOf(lanes, path),
                TrafficGroup = TrafficGroupType.Default
            });
            // All three paths have the same waypoints. Their order from left to right comes from
            // the lane index and the parallel lists alone, not from positions.
            graph.AddRouteNodes(path, Waypoint(10, 0), Waypoint(30, 0), Waypoint(30, -20));
        }
        // Each lane lists only its direct neighbours, so the outer lanes are reached from each
        // other through the middle one.
        graph.AddParallelPaths(lanes[0], [lanes[1]], hasOppositeLane: false);
        graph.AddParallelPaths(lanes[1], [lanes[0], lanes[2]], hasOppositeLane: false);
        graph.AddParallelPaths(lanes[2], [lanes[1]], hasOppositeLane: false);
    }

    static RouteNodeData Waypoint(float x, float z) => new() { Position = new Vector3(x, 0, z), TrafficGroup = TrafficGroupType.Default };

    /// <summary>
    /// The path runs 20 m east to its corner at (30, 0), then 20 m south. From (20, 0), a distance
    /// of 13 uses 10 m up to the corner and 3 m after it, which gives (30, -3). A distance of 90
    /// exceeds the 30 m that are left and stops at the last waypoint, index 2.
    /// </summary>
    [Theory]
    [InlineData(15, 3, 0, 15, 0, 0)] // beside the first segment
    [InlineData(33, 4, 0, 30, 0, 1)] // outside the corner, beside no segment
    [InlineData(2, 0, 0, 10, 0, 0)] // before the start
    [InlineData(31, -50, 0, 30, -20, 2)] // beyond the end
    [InlineData(20, 0, 5, 25, 0, 0)] // on the same segment, before the corner
    [InlineData(20, 0, 13, 30, -3, 1)] // round the corner
    [InlineData(20, 0, 90, 30, -20, 2)]
    public void A_point_further_along_a_path_stays_on_the_road(float fromX, float fromZ, float distance, float x, float z, int segment)
    {
        graph.GetPositionOnRoad(0, new Vector3(fromX, 0, fromZ), distance, out var position, out _, out var index, out _);
        graph.GetClosestPoint(0, new Vector3(fromX, 0, fromZ), out var closestSegment);
        Assert.Equal(new Vector3(x, 0, z), position);
        // The closest segment belongs to the starting point, so it is compared only where the
        // distance is 0. Otherwise the segment reached after moving along the path counts.
        Assert.Equal(segment, distance > 0 ? index : closestSegment);
    }

    [Fact]
    public void A_path_has_a_direction_even_where_several_waypoints_lie_at_one_place()
    {
        graph.AddPath(new PathData { PathIndex = 3 });
        // The first waypoint has no length to the second, and takes its direction from the next
        // one that lies elsewhere. The last two have nothing ahead of them and keep the direction
        // of the segment that leads to them.
        graph.AddRouteNodes(3, Waypoint(0, 0), Waypoint(0, 0), Waypoint(9, 0), Waypoint(9, 5), Waypoint(9, 5));
        Assert.Equal(
            [Vector3.UnitX, Vector3.UnitX, Vector3.UnitZ, Vector3.UnitZ, Vector3.UnitZ],
            Enumerable.Range(0, 5).Select(waypoint => graph.GetDirection(3, waypoint)));
    }

    /// <summary>The roads move when the world's origin follows the player.</summary>
    [Theory]
    [InlineData(15, 3, 1)]
    [InlineData(31, -5, 2)]
    [InlineData(33, 4, -1)] // outside the corner
    public void After_the_roads_have_moved_a_car_heads_for_the_same_waypoint(float x, float z, int expected)
    {
        Vector3 offset = new(1000, 0, -500), crossing = new(20, 0, 0);
        graph.AddIntersection(0, new IntersectPathInfo { IntersectPosition = crossing });

        graph.UpdateAllPathPositions(offset);

        // The result is the waypoint at the end of the segment beside the point: 1 before the
        // corner, 2 after it. A point beside no segment gives -1.
        Assert.Equal(expected, graph.GetTargetWaypointIndexByPoint(0, new Vector3(x, 0, z) + offset));
        Assert.Equal(crossing + offset, graph.GetIntersectedPaths(0)[0].IntersectPosition);
    }

    [Fact]
    public void A_car_joins_a_path_outside_its_corner_where_its_own_path_crosses_it()
    {
        // The point lies outside the corner, where a search by position finds no waypoint. The
        // recorded crossing with the old path supplies index 1 instead.
        graph.AddIntersection(0, new IntersectPathInfo { IntersectedPathIndex = lanes[0], LocalNodeIndex = 1 });
        Assert.Equal(1, PathEntry.WaypointBefore(graph, new(33, 0, 4), oldPath: lanes[0], joinedPath: 0));
    }

    [Fact]
    public void The_lanes_of_a_road_are_found_from_left_to_right()
    {
        Assert.Equal([lanes[0], lanes[1], lanes[2]], graph.GetAllParallelLanes(lanes[1], includeCurrent: true));
        // Left neighbours come first, the nearest before the farther, and then the lane itself.
        // Asked from the rightmost lane, the order is therefore middle, left, right.
        Assert.Equal([lanes[1], lanes[0], lanes[2]], graph.GetAllParallelLanes(lanes[2], includeCurrent: true));
        Assert.False(graph.HasParallelLane(lanes[0], isLeft: true));
        Assert.True(graph.HasParallelLane(lanes[0], isLeft: false));
    }

    [Fact]
    public void A_removed_path_is_forgotten_by_its_neighbours_and_its_index_is_used_again()
    {
        Connect(0, 1);
        Connect(1, 2);
        Assert.True(graph.RemovePath(1));
        // The second removal returns false, because the index is already free.
        Assert.False(graph.RemovePath(1));
        Assert.Empty(graph.GetConnectedPaths(0).ToArray());
        Assert.Equal(0, graph.GetPathData(2).ConnectedPathDataByCount);
        // The freed index 1 is handed out first, followed by new ones after the highest index in
        // use, 2.
        Assert.Equal([1, 3, 4], graph.GetEmptyPaths(3));

        void Connect(int path, int next)
        {
            // Each link is stored at both ends, and both entries are needed for the removal to be
            // checked on either neighbour.
            graph.AddConnectedPath(path, next);
            graph.AddConnectedByPath(next, path);
        }
    }

    [Fact]
    public void Authored_roads_become_the_graph_of_the_world()
    {
        using var world = new EntityWorld(typeof(EntityWorld).Assembly, typeof(PathGraphSystem).Assembly);
        var waypoints = new[] { Waypoint(0, 0), Waypoint(9, 0) };
        var first = new PathBlobData { NextConnectedPathsIndexes = [1], RouteNodes = waypoints };
        var second = new PathBlobData { ParallelPathsIndexes = [0], Options = PathOptions.HasOppositeLane, RouteNodes = waypoints };
        world.Entities.Add(world.Entities.Create(), new PathGraphReference { Graph = new PathBlobDataGraph { Paths = [first, second] } });
        world.Update(0.02f);
        var found = world.Entities.Singleton<PathGraphSystem.Singleton>();
        Assert.False(world.Entities.HasSingleton<PathGraphReference>());
        // The authored data name only the next paths. The links back are derived when the graph is
        // built.
        Assert.Equal([0], found.GetConnectedByPaths(1).ToArray());
        // With HasOppositeLane set, the listed path 0 counts as the opposite one, and so is
        // missing from the parallel paths below.
        Assert.Equal(0, found.GetOppositePath(1));
        Assert.Empty(found.GetParallelPaths(1, includeOpposite: false).ToArray());

        world.Entities.Add(world.Entities.Create(), new PathHashMapSystem.Settings { CellSize = 20 });
        world.CreateAndAddSystemUnmanaged<PathHashMapSystem>();
        world.GetOrCreate<TrafficNodeResolverSystem>().Enabled = true;
        world.Update(0.02f);
        Assert.Equal(2, world.Entities.Singleton<TrafficNodeResolverSystem.RuntimePathDataRef>().Count);

        // A second reference replaces the graph instead of adding to it, so only one path is left.
        world.Entities.Add(world.Entities.Create(), new PathGraphReference { Graph = new PathBlobDataGraph { Paths = [second] } });
        world.Update(0.02f);
        Assert.Single(world.Entities.Singleton<PathGraphSystem.Singleton>().allPaths);
        world.Update(0.02f);
        var cells = world.Entities.Singleton<PathHashMapSystem.Singleton>().HashMap;
        // No cell may still hold a point of the former path 1, whose index no longer exists.
        Assert.All(cells.Values.SelectMany(static points => points), static point => Assert.Equal(0, point.Path));
    }

    [Fact]
    public void The_closest_path_is_found_until_it_is_removed()
    {
        var cells = new PathHashMapSystem.Singleton(cellSize: 20, offset: 5);
        cells.AddPath(0, [Waypoint(0, 0), Waypoint(100, 0)]);
        cells.AddPath(1, [Waypoint(0, 12), Waypoint(100, 12)]);
        // The point is 7 m from path 0 and 5 m from path 1, so path 1 wins until it is removed.
        Assert.Equal(1, cells.GetClosestPath(new Vector3(52, 0, 7), iterateAllOnFail: false));
        cells.RemovePath(1);
        Assert.Equal(0, cells.GetClosestPath(new Vector3(52, 0, 7), iterateAllOnFail: false));
        // Path 0 is 90 m away, outside the cells that are searched, so it is found only when all
        // paths are allowed.
        Assert.Equal(-1, cells.GetClosestPath(new Vector3(52, 0, 90), iterateAllOnFail: false));
        Assert.Equal(0, cells.GetClosestPath(new Vector3(52, 0, 90), iterateAllOnFail: true));
        cells.RemovePath(0);
        // Removing the last path must remove its cells too, not leave them empty.
        Assert.Empty(cells.HashMap);
    }
}
