/*
 * Places and removes road tiles while the host runs and checks that traffic paths and walkways are
 * joined and separated correctly. The constructor loads a bare scene with a RuntimeRoadManager and
 * steps until it is ready, since the path graph is fetched only then. Tests set up tiles with
 * RoadTiles, then either count what can be reached by following links or describe the links as
 * sorted texts. The properties at the end ask the graph and the entities again at each use, so
 * they show the state after the latest change.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Samples.Demos;
using Streethaul.Sim.Traffic;
using Xunit;

namespace Streethaul.Tests.Sim;

public sealed class RuntimeRoadManagerTest : IDisposable
{
    readonly Host host = new() { Random = new SeededRandom(1), IsRepeatable = true };
    readonly EntityManager entities;
    readonly PathGraphSystem.Singleton graph;
    readonly RuntimeRoadManager manager;
    readonly Scene scene;

    public RuntimeRoadManagerTest()
    {
        RuntimeRoadManager? made = null;
        host.Load("Lawn", scene => made = scene.Create("roads").Add<RuntimeRoadManager>());
        manager = made!;
        scene = manager.Object.Scene;
        entities = DefaultWorldHolder.Of(host).Entities;
        // Created before the first step, so that the manager finds it while it initialises.
        entities.Add(entities.Create(), new PathGraphReference());
        // Waits for at most 100 frames, or two seconds of simulated time.
        for (var frame = 0; frame < 100 && !manager.Init; frame++)
            host.Step(0.02f);
        graph = entities.Singleton<PathGraphSystem.Singleton>();
    }

    public void Dispose() => host.Dispose();

    [Fact]
    public void Every_street_and_pavement_of_four_blocks_can_be_reached_from_every_other()
    {
        RoadTiles.PlaceBlocks(scene);
        // The sum is 12 paths in the crossroad, 6 in each of four T-crossings and 2 in each of
        // four turns: 12 + 24 + 8.
        Assert.Equal(44, PathCount);
        Assert.Equal(PathCount, ReachablePaths);
        Assert.Equal(Places.Length, ReachablePlaces);
        Assert.Equal([], host.LogLines.Errors);
    }

    [Fact]
    public void Four_crossroads_in_one_tile_are_connected_to_the_roads_around_them()
    {
        var chunk = RoadTiles.Set(scene, RoadTiles.Chunk, 0, 0);
        chunk.PlaceSegment();
        // Closes each of the eight open ends around the square with a turning place, so that a car
        // can always come back.
        foreach (var (x, z, yaw) in new[]
        {
            (0, 2, 0), (1, 2, 0), (2, 1, 90), (2, 0, 90), (1, -1, 180), (0, -1, 180), (-1, 0, 270), (-1, 1, 270)
        })
            RoadTiles.Set(scene, RoadTiles.End, x, z, yaw).PlaceSegment();
        // Twelve paths for each crossroad and one for each turning place make 56. Once the chunk
        // is gone, just the 8 are left.
        Assert.Equal(4 * 12 + 8, PathCount);
        Assert.Equal(PathCount, ReachablePaths);
        Assert.Equal(Places.Length, ReachablePlaces);

        chunk.RemoveSegment();
        host.Step(0.02f);
        Assert.Equal(8, PathCount);
    }

    [Fact]
    public void A_pavement_leads_into_a_park_for_as_long_as_the_park_exists()
    {
        RoadTiles.Set(scene, RoadTiles.Straight, 0, 0).PlaceSegment();
        // Taken before the park exists, to show later that its removal leaves no link behind.
        var street = DescribeWalkways();
        var park = RoadTiles.Set(scene, RoadTiles.Park, 1, 0);
        park.PlaceSegment();
        // Only one of the two pavements leads into the park.
        Assert.Equal(Places.Length / 2 + 1, ReachablePlaces);
        park.RemoveSegment();
        Assert.Equal(street, DescribeWalkways());
    }

    [Fact]
    public void Roads_are_joined_in_the_same_way_in_any_order()
    {
        RuntimeSegment[] tiles =
        [
            .. RoadTiles.PlaceBlocks(scene),
            RoadTiles.Set(scene, RoadTiles.End, 0, 3), RoadTiles.Set(scene, RoadTiles.Avenue, 3, 1, 90),
            RoadTiles.Set(scene, RoadTiles.WideEnd, 4, 1, 90),
            RoadTiles.Set(scene, RoadTiles.Straight, 1, 3),
            RoadTiles.Set(scene, RoadTiles.OneWay, 1, 4), RoadTiles.Set(scene, RoadTiles.Avenue, 1, 5),
            RoadTiles.Set(scene, RoadTiles.Park, 2, 3),
        ];
        foreach (var tile in tiles)
            tile.PlaceSegment();
        // The result of placing the tiles in their listed order is the reference for all later
        // rounds.
        string[] roads = DescribeRoads(tiles), walkways = DescribeWalkways();
        var random = new Random(5);
        for (var round = 0; round < 20; round++)
        {
            // Stored as an array, because the random choice would come out differently if it were
            // made again for the second loop.
            RuntimeSegment[] gone = [.. tiles.Where(_ => random.Next(2) == 0)];
            foreach (var tile in gone)
                tile.RemoveSegment();
            // The tiles return in another order than they left, so neighbours are joined from
            // either side.
            random.Shuffle(gone);
            foreach (var tile in gone)
                tile.PlaceSegment();
            host.Step(0.02f);
            Assert.Equal(roads, DescribeRoads(tiles));
            Assert.Equal(walkways, DescribeWalkways());
        }
    }

    /// <summary>Each path with the paths that follow it, named by their tiles.</summary>
    string[] DescribeRoads(RuntimeSegment[] tiles)
    {
        // Paths are named by tile and by position within it, as in 4/0, because a tile may get
        // other global indices when it is placed again. Followers are sorted, since the order in
        // which they were joined must not count.
        return
        [
            .. from tile in tiles
               from path in tile.TakenPaths!
               let next = string.Join(" ", graph.GetConnectedPaths(path).ToArray().Select(Name).Order())
               select $"{Name(path)}{(graph.GetPathData(path).TrafficGroup == 0 ? " (closed)" : "")}: {next}",
        ];

        string Name(int path)
        {
            // A path that belongs to none of the tiles gives -1 and makes the next line throw, so
            // a link to a removed path can't go unnoticed.
            int tile = Array.FindIndex(tiles, tile => tile.PathIsTaken(path));
            return $"{tile}/{tiles[tile].TakenPaths!.IndexOf(path)}";
        }
    }

    string[] DescribeWalkways()
    {
        // Sorted as a whole, because places are created anew with their tiles and may come in
        // another order.
        return
        [
            .. (from place in Places
                from other in PedestrianNodeEntityUtils.GetConnectedEntities(entities, place)
                select $"{Name(place)} to {Name(other)}").Order(),
        ];

        string Name(Entity place) => $"{entities.Read<LocalTransform>(place).Position:0}";
    }

    Entity[] Places => entities.Query().All<NodeSettingsComponent>().ToArray();
    /// <summary>
    /// Starts at the last place of the query, so at least one place must exist.
    /// </summary>
    int ReachablePlaces => CountReachable(Places[^1], place => PedestrianNodeEntityUtils.GetConnectedEntities(entities, place));
    /// <summary>
    /// Starts at path 0, which must not have been removed at that time.
    /// </summary>
    int ReachablePaths => CountReachable(0, path => graph.GetConnectedPaths(path).ToArray());
    /// <summary>
    /// Removed paths keep their entry in allPaths and are listed a second time as removed, so they
    /// are subtracted.
    /// </summary>
    int PathCount => graph.allPaths.Count - graph.removedPaths.Count;

    static int CountReachable<T>(T start, Func<T, IEnumerable<T>> linksFrom) where T : notnull
    {
        // Add returns false for a place that was already reached. This ends the search on roads
        // that lead in circles and counts each place once, the start included.
        var reached = new HashSet<T>();
        var next = new Stack<T>([start]);
        while (next.TryPop(out var place))
            if (reached.Add(place))
                foreach (var other in linksFrom(place))
                    next.Push(other);
        return reached.Count;
    }
}
