/*
 * Checks how the road manager adds, connects and removes roads, and what this does to the path
 * graph, cars, pedestrians and traffic lights. The constructor prepares a host with one
 * initialised manager, and the tests build pieces with Tile or by hand, add them, and step the
 * host until the work is done. Many tests compare the text of Describe before and after a change,
 * which lists connections by position and also asserts that the entities agree with each other.
 * EntityCount shows whether a removal has left anything behind. Managers that a test creates in
 * addition work on the same graph and entities.
 */
using System.Diagnostics;
using System.Numerics;
using Streethaul.Content;
using Streethaul.Driving;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Roads.Runtime;
using Streethaul.Sim.Traffic;
using Xunit;
using PathRecord = Streethaul.Sim.Roads.Runtime.PathData;

namespace Streethaul.Tests.Sim;

/// <summary>
/// A town of two tiles, whose streets meet at the border. In each, three streets from north to south cross two others.
/// </summary>
public sealed class RuntimeRoadsTest : IDisposable
{
    /// <summary>
    /// The x coordinate where the tiles meet: the western one spans -150 to 150, the eastern one
    /// 150 to 450.
    /// </summary>
    const int Border = 150;

    readonly Host host = new() { Random = new SeededRandom(1), IsRepeatable = true };
    readonly EntityManager entities;
    readonly PathGraphSystem.Singleton graph;
    readonly RuntimeRoadManagerCustom manager;
    readonly SharedLightStateContainer lights = new();

    public RuntimeRoadsTest()
    {
        lights.AddState(0, LightState.Green);
        lights.AddState(1, LightState.Red);
        RuntimeRoadManagerCustom? made = null;
        host.Load("Town", scene => made = scene.Create("roads").Add<RuntimeRoadManagerCustom>());
        manager = made!;
        // Set before the first step of the host, so that the manager is initialised with it.
        manager.runtimePedestrianNodes = true;
        entities = DefaultWorldHolder.Of(host).Entities;
        entities.Add(entities.Create(), new PathGraphReference());
        StepWhile(() => !manager.Init);
        // Read only once the manager reports that it is initialised. The tests keep using this one
        // value, so it has to reflect later changes to the graph.
        graph = entities.Singleton<PathGraphSystem.Singleton>();
    }

    public void Dispose() => host.Dispose();

    /// <summary>Cars that turn would wait for pedestrians who cross beside them, and the cars behind would miss their green.</summary>
    [Fact]
    public void Only_one_street_or_the_pedestrians_have_green_at_a_time()
    {
        var cycles = StreetRoads.Settings.LightStateContainer!;
        var duration = (int)cycles.GetTotalTime();
        // Turns each light group into one flag per second. A green step of duration 3 becomes
        // three times true, so the groups can be compared second by second.
        var groups = Enumerable.Range(0, cycles.LightCount).Select(group => cycles.GetStates(group)!
            .SelectMany(step =>
                Enumerable.Repeat(step.LightState is LightState.Green or LightState.Yellow, (int)step.Duration)).ToArray()).ToArray();
        // Durations are cut to whole seconds above, so this also ensures that no fraction was lost
        // and that the groups cover the same cycle.
        Assert.All(groups, group => Assert.Equal(duration, group.Length));
        Assert.All(groups, group => Assert.Contains(true, group));
        // Zero is allowed, since there may be seconds in which all groups have red.
        Assert.All(Enumerable.Range(0, duration), second => Assert.InRange(groups.Count(group => group[second]), 0, 1));
    }

    [Fact]
    public void Adding_and_removing_roads_again_leaves_the_same_entities_as_the_first_time()
    {
        List<RuntimeSegmentCustom>[] tiles = [Tile(-Border, Border), Tile(Border, 3 * Border)];
        foreach (var tile in tiles)
            Add(tile);
        var town = Describe();
        // Taken after the first addition. If later rounds did not reuse freed path and joint
        // slots, these numbers would grow.
        int paths = graph.allPaths.Count, joints = manager.Roads.Joints.SlotCount, count = EntityCount();

        var random = new Random(5);
        for (var round = 0; round < 20; round++)
        {
            // Each tile is removed with a chance of two in three, so a round may touch both, one
            // or none. ToArray fixes the choice, as the query would otherwise draw new random
            // numbers each time it is read.
            var gone = tiles.Where(_ => random.Next(3) > 0).ToArray();
            random.Shuffle(gone);
            foreach (var tile in gone)
                Remove(tile);
            // Shuffled again, so that the tiles often return in another order than they left. The
            // result must not depend on which side of the border comes first.
            random.Shuffle(gone);
            // Alternates between the smallest time budget, which spreads a batch over many frames,
            // and no limit at all.
            manager.MillisecondsPerFrame = round % 2 == 0 ? 0 : double.PositiveInfinity;
            foreach (var tile in gone)
                Add(tile);
            Assert.Equal(town, Describe());
        }
        Assert.Equal((paths, joints, count), (graph.allPaths.Count, manager.Roads.Joints.SlotCount, EntityCount()));

        foreach (var tile in tiles)
            Remove(tile);
        Assert.Equal(0, EntityCount());
        // The slots of removed paths stay in the graph as free ones, so after the last removal
        // their number equals that of all paths.
        Assert.Equal(paths, graph.removedPaths.Count);
        Assert.Equal(0, manager.Roads.Joints.Count);
        Assert.Equal(0, entities.Singleton<TrafficNodeResolverSystem.RuntimePathDataRef>().Count);

        void Remove(List<RuntimeSegmentCustom> tile)
        {
            var isOver = false;
            // Between one and eight pieces per batch, so that the borders between batches fall in
            // different places.
            manager.RemoveSegmentsBatched(tile, () => isOver = true, random.Next(1, 9));
            StepWhile(() => !isOver);
        }
    }

    [Fact]
    public void Every_lane_can_be_reached_from_every_other_if_cars_turn_round_at_the_ends()
    {
        Add(Tile(-Border, Border, DeadEndType.UTurn));
        Add(Tile(Border, 3 * Border, DeadEndType.UTurn));
        // Nothing has been removed yet, so the list holds no free slots and its length is the
        // number of existing paths.
        Assert.Equal(graph.allPaths.Count, CountReachable(from: 0));
    }

    /// <summary>
    /// Follows the connections depth first and counts the paths found, including the start. A path
    /// is expanded only when it is new to the set, so circles in the network come to an end.
    /// </summary>
    int CountReachable(int from)
    {
        var reached = new HashSet<int>();
        var next = new Stack<int>([from]);
        while (next.TryPop(out var path))
            if (reached.Add(path))
                foreach (var follower in graph.GetConnectedPaths(path))
                    next.Push(follower);
        return reached.Count;
    }

    /// <summary>
    /// Streets end on all sides. One in the middle is missing, so two junctions have an arm that leads nowhere.
    /// </summary>
    [Fact]
    public void Cars_only_enter_streets_that_lead_on()
    {
        var tile = Tile(-Border, Border);
        // The streets cross at z -60 and 70, so the piece between these junctions on the street at
        // x 0 has its middle near z 5. The count of one ensures that exactly this piece is taken
        // out.
        Assert.Equal(1, tile.RemoveAll(piece => piece.StraightRoad && Vector3.Distance(piece.Position, new(0, 0, 5)) < 40));
        Add(tile);
        ClosedLanes.Update([new MapTileRoads { Pieces = tile, Square = new TileSquare(Vector3.Zero, float.MaxValue) }], manager);

        // A lane counts as open if its weight is above zero. Each open one must have at least one
        // path to another open lane, or a car would enter a street and get stuck.
        Entity[] open = [.. entities.Query().Present<TrafficNodeSettingsComponent>().ToArray().Where(IsOpen)];
        // Without any open lane the next check would pass without testing anything.
        Assert.NotEmpty(open);
        Assert.All(
            open,
            lane => Assert.Contains(
                entities.Read<DynamicBuffer<PathConnectionElement>>(lane).AsSpan().ToArray(),
                path => IsOpen(path.ConnectedNodeEntity)));

        bool IsOpen(Entity lane) => entities.Read<TrafficNodeSettingsComponent>(lane).Weight > 0;
    }

    /// <summary>
    /// Two streets leave a junction side by side. Cars used to turn from one into the other and back again, and blocked both.
    /// </summary>
    [Fact]
    public void No_car_turns_back_into_the_street_beside_its_own()
    {
        // The first two streets leave the origin towards positive z, 60 units apart at their far
        // ends, and the third leads the opposite way.
        Vector3[] ends = [new(-30, 0, 100), new(30, 0, 100), new(0, 0, -100)];
        var roads = StreetRoads.Build(new TrafficStreets([.. ends.Select(end => new List<Vector3> { Vector3.Zero, end })]));
        Add(roads);
        ClosedLanes.Update([new MapTileRoads { Pieces = roads }], manager);

        var junction = roads.Single(road => road.LightCrossroad);
        var closed = Assert.Single(junction.AllPaths, path => graph.GetPathData(junction.GetPathIndex(path)).TrafficGroup == 0);
        // A path that starts and ends at positive z leads from one of the neighbouring streets
        // into the other. Any path to or from the third street would have an end on the negative
        // side.
        Assert.True(closed.Waypoints[0].Z > 0 && closed.Waypoints[^1].Z > 0);
    }

    [Theory]
    [InlineData(2, double.PositiveInfinity)] // between two batches
    [InlineData(0, 0)] // in the middle of a batch
    public void Roads_that_are_removed_while_they_are_added_leave_nothing_behind(int batch, double millisecondsPerFrame)
    {
        var tile = Tile(-Border, Border);
        var isOver = false;
        manager.MillisecondsPerFrame = millisecondsPerFrame;
        manager.AddSegmentsBatched(tile, _ => isOver = true, batch);
        // Stops at the first entities, so the removal below hits an addition that has begun but is
        // not complete, which the next line confirms.
        StepWhile(() => EntityCount() == 0);
        Assert.True(manager.InProgress);
        manager.RemoveSegments(tile);
        Assert.False(manager.InProgress);
        Assert.Equal(0, EntityCount());
        // The callback of the interrupted addition must still come, or its caller would wait
        // forever. The count is checked again afterwards, as these steps must not add the
        // remaining pieces.
        StepWhile(() => !isOver);
        Assert.Equal(0, EntityCount());
    }

    [Fact]
    public void A_road_without_waypoints_is_reported_and_the_others_are_added()
    {
        var tile = Tile(-Border, Border);
        // One path without points is enough to make the whole first piece fail.
        tile[0].AllPaths[0].Waypoints.Clear();
        var completed = 0;
        manager.OnComplete += () => completed++;
        var adding = manager.AddSegmentsBatchedAsync(tile, _ => Assert.Fail("One of them is missing."), 1);
        StepWhile(() => !adding.IsCompleted);
        Assert.True(adding.IsFaulted);
        // With one piece per batch, OnComplete is raised once for each piece that succeeds and not
        // for the broken one. TakenPaths is set only on pieces that have been added, so it counts
        // the same pieces.
        Assert.Equal((tile.Count - 1, tile.Count - 1), (completed, tile.Count(segment => segment.TakenPaths is not null)));
        Assert.ThrowsAny<Exception>(() => manager.AddSegmentsSync([tile[0]]));
    }

    [Fact]
    public void All_roads_are_added_and_removed_once_even_if_listeners_fail()
    {
        var tile = Tile(-Border, Border);
        manager.OnComplete += static () => throw new InvalidOperationException("broken on purpose");
        manager.OnRemoved += static _ => throw new InvalidOperationException("broken on purpose");
        // The exceptions of listeners end up in the task, but they must not stop the remaining
        // batches.
        var adding = manager.AddSegmentsBatchedAsync(tile, static _ => throw new InvalidOperationException("broken on purpose"), 5);
        StepWhile(() => !adding.IsCompleted);
        Assert.True(adding.IsFaulted);
        var town = Describe();
        // Every piece is already there and is passed twice as well. Neither may create a second
        // set of paths.
        manager.AddSegmentsSync([.. tile, .. tile]);
        Assert.Equal(town, Describe());

        var isOver = false;
        manager.RemoveSegmentsBatched(tile, () => isOver = true, 5);
        StepWhile(() => !isOver);
        Assert.Equal(0, EntityCount());
    }

    /// <summary>The broken streets are built together with intact ones, and partly overlap them.</summary>
    [Fact]
    public void Broken_streets_do_not_harm_others_and_leave_nothing_behind()
    {
        Add(Tile(-Border, Border));
        var town = Describe();
        for (var seed = 0; seed < 60; seed++)
            foreach (var settings in (RawRoadSettings[])[Settings(DeadEndType.Default), StreetRoads.Settings])
            {
                // The damaged streets lie in the area of the eastern tile and touch the intact
                // western one at the border. Sixty seeds with two settings give 120 different
                // cases.
                var broken = RawRoadBuild.Run(settings, DamagedStreets.From(Lines(Border, 3 * Border), seed));
                Add(broken);
                // Called for the assertions inside it, as the text differs for each seed.
                Describe();
                manager.RemoveSegments(broken);
                Assert.Equal(town, Describe());
            }
        Assert.Equal([], host.LogLines.Errors);
    }

    [Fact]
    public void Cars_are_removed_with_their_road_and_cars_that_headed_there_choose_another()
    {
        var west = Tile(-Border, Border);
        var east = Tile(Border, 3 * Border);
        Add(west);
        Add(east);
        // Looks for a path that ends at the border, so that the path after it belongs to the other
        // tile.
        var path = west.SelectMany(segment => segment.TakenPaths!).First(path => Crosses(path, east));
        var next = graph.GetConnectedPaths(path)[0];
        // One car drives on the path that will vanish and has no next one, which -1 stands for.
        // The other is still in the west but has chosen that path as its next.
        Entity onIt = Car(next, -1), behind = Car(path, next);
        manager.RemoveSegments(east);
        // An enabled tag marks a car that is to be taken away. The car behind stays and only loses
        // its destination, so that it can choose again.
        Assert.True(entities.IsEnabled<PooledEventTag>(onIt));
        Assert.False(entities.IsEnabled<PooledEventTag>(behind));
        Assert.Equal(-1, entities.Read<TrafficDestinationComponent>(behind).NextGlobalPathIndex);
        Assert.Empty(graph.GetConnectedPaths(path).ToArray());

        // Only the first follower is compared, because the test goes on with that one. The pattern
        // also rejects paths that lead nowhere.
        bool Crosses(int path, List<RuntimeSegmentCustom> tile) =>
            graph.GetConnectedPaths(path) is [var follower, ..] && tile.Exists(segment => segment.TakenPaths!.Contains(follower));

        Entity Car(int path, int next)
        {
            var car = entities.Create();
            entities.Add(car, new TrafficPathComponent { CurrentGlobalPathIndex = path });
            entities.Add(car, new TrafficDestinationComponent { NextGlobalPathIndex = next });
            PoolEntityUtils.AddPoolComponents(entities, car);
            return car;
        }
    }

    /// <summary>The streets that met at the crossroad stay, but no crosswalk leads over them any more.</summary>
    [Fact]
    public void No_pedestrian_stays_on_the_crosswalk_of_a_removed_crossroad()
    {
        var tile = Tile(-Border, Border);
        Add(tile);
        var nodes = entities.Query().Present<DynamicBuffer<NodeConnectionDataElement>>();
        // One person for each direction of each link, together with both ends, as the link may be
        // gone when the result is checked.
        var walkers = new List<(Entity Person, Entity From, Entity To)>();
        foreach (var from in nodes.ToArray())
            foreach (var to in LinksTo(from))
                walkers.Add((AddWalker(from, to), from, to));
        manager.RemoveSegments([tile.First(segment => segment.LightCrossroad)]);
        // A person may stay only if the node they came from still exists and still leads to their
        // destination. Existence is checked first, because the links of a removed node can't be
        // read.
        foreach (var (person, from, to) in walkers)
            Assert.Equal(entities.Exists(from) && LinksTo(from).Contains(to), !entities.IsEnabled<PooledEventTag>(person));
        // Ensures that the case in question occurs: both nodes remain, only the crosswalk between
        // them is gone. Otherwise the loop above might only have seen people whose nodes vanished.
        Assert.Contains(
            walkers,
            walker => entities.Exists(walker.From) && entities.Exists(walker.To) && entities.IsEnabled<PooledEventTag>(walker.Person));

        Entity AddWalker(Entity from, Entity to)
        {
            var person = entities.Create();
            entities.Add(person, new DestinationComponent { PreviuosDestinationNode = from, DestinationNode = to });
            PoolEntityUtils.AddPoolComponents(entities, person);
            return person;
        }
    }

    [Fact]
    public void Saved_roads_are_connected_as_before_without_a_search_for_neighbours()
    {
        var tile = Tile(-Border, Border);
        Add(tile);
        var paths = Paths();
        var asset = new RoadNetworkAsset();
        asset.Pack(tile);
        // Both managers share one graph, so the first roads must be gone before the stored ones
        // are added, or Describe would list both.
        manager.RemoveSegments(tile);
        // The search for neighbours is switched off before the first step. Equal paths afterwards
        // can then only come from what was stored.
        var other = manager.Object.Scene.Create("stored roads").Add<RuntimeRoadManagerCustom>(made => made.autoConnectNodes = false);
        StepWhile(() => !other.Init);
        other.AddSegmentsSync(asset.Unpack());
        Assert.Equal(paths, Paths());

        // Keeps the lines about car paths only. They hold positions instead of indexes, so the
        // stored roads may use other slots.
        string[] Paths() => [.. Describe().Split('\n').Where(line => line.Contains(" drive "))];
    }

    [Fact]
    public void Pieces_that_share_no_node_are_joined_by_paths()
    {
        var (other, tile) = AddApart();
        // AddApart has already removed a tile, so the list may contain free slots, which have a
        // PathIndex of -1 and are left out. Cars turn at the dead ends, so one start must reach
        // all others.
        Assert.Equal(graph.allPaths.Count(path => path.PathIndex != -1), CountReachable(tile[0].TakenPaths![0]));
        Describe();

        // With half of the pieces gone, paths that led into them from the other half must be gone
        // too. The check below follows the remaining connections to their end nodes.
        other.RemoveSegments(tile[..(tile.Count / 2)]);
        Describe();
        Entity[] ends = [.. entities.Query()
            .Present<TrafficNodeComponent>().ToArray()
            .SelectMany(lane => entities.Read<DynamicBuffer<PathConnectionElement>>(lane).AsSpan().ToArray())
            .Select(path => path.ConnectedNodeEntity)];
        Assert.All(ends, end => Assert.True(entities.Exists(end)));
        // The whole tile is passed although its first half has been removed before, so pieces that
        // are no longer there must be skipped.
        other.RemoveSegments(tile);
        Assert.Equal(0, EntityCount());
        Assert.Equal(graph.allPaths.Count, graph.removedPaths.Count);
    }

    [Fact]
    public void A_road_that_is_removed_again_takes_only_its_own_cars_away()
    {
        var (apart, tile) = AddApart();
        List<RuntimeSegmentCustom> road = [tile.First(segment => segment.StraightRoad)];
        apart.RemoveSegments(road);
        // Added while the road is missing, so it can take over the path indexes that the road had.
        // The road then gets others, and a removal that still used its old indexes would take the
        // cars of these streets.
        var farAway = Tile(5 * Border, 7 * Border);
        apart.AddSegmentsSync(farAway);
        apart.AddSegmentsSync(road);
        Entity[] cars = [.. farAway.SelectMany(segment => segment.TakenPaths!).Select(Car)];
        apart.RemoveSegments(road);
        Assert.All(cars, car => Assert.False(entities.IsEnabled<PooledEventTag>(car)));

        Entity Car(int path)
        {
            var car = entities.Create();
            entities.Add(car, new TrafficPathComponent { CurrentGlobalPathIndex = path });
            entities.Add(car, new TrafficDestinationComponent { NextGlobalPathIndex = -1 });
            PoolEntityUtils.AddPoolComponents(entities, car);
            return car;
        }
    }

    /// <summary>People used to walk from the second piece to the first one only, and not at all after both were added again.</summary>
    [Theory, InlineData(0), InlineData(1)]
    public void A_walkway_between_two_pieces_leads_both_ways(int batch)
    {
        var tile = Tile(-Border, Border);
        // Two kinds of link are tested between the first and the last piece: a custom connection,
        // and a walkway chain whose loose end is joined to the loose start of another.
        PedestrianNodeData from = tile[0].PedestrianNodes[0], to = tile[^1].PedestrianNodes[0];
        from.AddCustomConnection(to);
        var last = tile[0].PedestrianNodes.First(node => node.Next is null);
        var first = tile[^1].PedestrianNodes.First(node => node.Previous is null);
        last.ConnectNext(first);
        // The first round removes a tile that was never added, which must still call back. The
        // second removes and adds it again, which the links must survive.
        for (var round = 0; round < 2; round++)
        {
            var isRemoved = false;
            manager.RemoveSegmentsBatched(tile, () => isRemoved = true, 5);
            StepWhile(() => !isRemoved);
            manager.AddSegmentsBatched(tile, null, batch);
            StepWhile(() => manager.InProgress);
            // The entities are read from the nodes anew in each round, since adding a piece again
            // gives its nodes new ones.
            Assert.All([(from, to), (to, from), (last, first), (first, last)], pair =>
                Assert.Contains(pair.Item2.Entity, LinksTo(pair.Item1.Entity)));
        }
        // Kept before the removal, because the node may not hold its entity any longer afterwards.
        var removed = first.Entity;
        manager.RemoveSegments([tile[^1]]);
        Assert.DoesNotContain(removed, LinksTo(last.Entity));
    }

    /// <summary>A removal used to add the rest of the others' batch in one long frame.</summary>
    [Fact]
    public void Roads_are_removed_only_when_others_have_been_added()
    {
        List<RuntimeSegmentCustom> west = Tile(-Border, Border), east = Tile(Border, 3 * Border);
        Add(west);
        manager.MillisecondsPerFrame = 0; // one piece a frame
        manager.AddSegmentsBatched(east, null, 0);
        var isRemoved = false;
        // Requested before any step has run, so none of the eastern pieces is there yet and the
        // removal has to wait for all of them.
        manager.RemoveSegmentsBatched(west, () => isRemoved = true, 5);
        for (var before = 0; !isRemoved;)
        {
            host.Step(0.02f);
            var now = east.Count(segment => segment.TakenPaths is not null);
            // At most one more piece per step. If the removal finished the pending addition in one
            // go, the number would jump.
            Assert.InRange(now - before, 0, 1);
            before = now;
        }
        Assert.All(west, segment => Assert.Null(segment.TakenPaths));
        Assert.All(east, segment => Assert.NotNull(segment.TakenPaths));
    }

    [Fact]
    public void A_node_off_the_road_is_linked_to_the_walkways_nearby_while_they_exist()
    {
        var tile = Tile(-Border, Border);
        // Created before there are any roads, so its links can only come from the addition that
        // follows.
        var square = manager.CreateCustomRuntimeNode(new Vector3(15, 0, 20));
        Add(tile);
        var links = LinkCount();
        Assert.NotEqual(0, links);
        manager.RemoveSegments(tile);
        // The node itself stays when the roads go, and must not keep links to nodes that no longer
        // exist.
        Assert.Equal(0, LinkCount());
        Add(tile);
        Assert.Equal(links, LinkCount());
        manager.RemoveCustomRuntimeNode(square);
        Describe();

        int LinkCount() => entities.Read<DynamicBuffer<NodeConnectionDataElement>>(square.Entity).Length;
    }

    [Fact]
    public void A_node_beside_roads_is_linked_when_the_game_asks_for_it()
    {
        var adding = manager.AddSegmentsBatchedAsync(Tile(-Border, Border), null, 5);
        StepWhile(() => !adding.IsCompleted);
        PedestrianNodeData kiosk = new() { Position = new Vector3(15, 0, 20) }, bench = new() { Position = new Vector3(18, 0, 20) };
        manager.CreateCustomRuntimeNodes([kiosk, bench]);
        manager.AddCustomNodeConnection(kiosk, bench);
        // The roads are already there, but a new node is not linked to them by itself. Its only
        // neighbour is the one that was connected by hand.
        Assert.Equal([bench.Entity], LinksOf(kiosk));

        manager.LinkRuntimeToRoadSystem(kiosk);
        // The bench and one or two nodes of the walkways nearby.
        Assert.InRange(LinksOf(kiosk).Length, 2, 3);
        Assert.All(LinksOf(kiosk), neighbour => Assert.Contains(kiosk.Entity, LinksTo(neighbour)));
        Assert.True(manager.RemoveCustomNodeConnection(kiosk, bench));
        // The bench was linked to nothing but the kiosk, so removing that connection from the
        // kiosk's side must empty its list as well.
        Assert.Empty(LinksOf(bench));
        Describe();

        Entity[] LinksOf(PedestrianNodeData node) => LinksTo(node.Entity);
    }

    /// <summary>The game passes lanes in any order, without their source and target nodes.</summary>
    [Fact]
    public void Lanes_that_the_game_draws_itself_lead_from_piece_to_piece()
    {
        // The second piece starts at z 50, where this one ends. Each has four lanes, which gives
        // the eight paths expected below.
        var first = Piece(from: 0);
        Add([first, Piece(from: 50)]);
        Assert.Equal(8, graph.allPaths.Count(path => path.PathIndex != -1 && graph.Exist(path.PathIndex)));
        for (var path = 0; path < graph.allPaths.Count; path++)
        {
            if (!graph.Exist(path))
                continue;
            var end = graph.GetEndPosition(path);
            var followers = graph.GetConnectedPaths(path).ToArray();
            // Lanes at positive x run towards higher z, the others back. At z 50 two lanes of each
            // piece end and must find one follower, while those that end at z 0 or 100 have none.
            Assert.Equal(MathF.Abs(end.Z - 50) < 1 ? 1 : 0, followers.Length);
            Assert.All(followers, next => Assert.InRange(Vector3.Distance(end, graph.GetStartPosition(next)), 0, 0.1f));
        }
        Describe();
        Assert.Equal(2 * 5 - 1, Count<NodeSettingsComponent>()); // one node is shared where the walkways meet
        // The point is closest to the lane at x -5.25, the outer one of its side and therefore
        // lane 1. It runs from z 50 to 0, so the result is its start at the second node.
        first.GetClosestLaneOnSegment(
            new Vector3(-5, 0, 45),
            out var node,
            out var lane,
            out var external,
            out var place);
        Assert.Equal((first.Nodes[1], 1, false, new Vector3(-5.25f, 0, 50)), (node, lane, external, place));

        static RuntimeSegmentCustom Piece(float from)
        {
            var piece = new RuntimeSegmentCustom();
            // The lanes are mixed on purpose: outer and inner ones and both directions alternate,
            // so the piece has to assign them to its nodes by their waypoints.
            piece.AddNodesRaw(
                [End(from, -Vector3.UnitZ), End(from + 50, Vector3.UnitZ)],
                [Lane(5.25f), Lane(-1.75f), Lane(1.75f), Lane(-5.25f)]);
            piece.AddPedestrianNodes([At(9, 0), At(9, 25), At(9, 50)], crosswalk: false, width: 2, height: 2, NodeShapeType.Circle);
            piece.AddPedestrianNodes([At(9, 10), At(-9, 10)], crosswalk: true, width: 2, height: 2, NodeShapeType.Circle);
            return piece;

            Vector3 At(float x, float z) => new(x, 0, from + z);
            // Positive x runs from the first node to the second, negative x the other way, as in
            // right-hand traffic with z pointing ahead on the right side.
            RoadSceneUtils.PathData Lane(float x) => new() { Waypoints = x > 0 ? [At(x, 0), At(x, 50)] : [At(x, 50), At(x, 0)] };
        }

        // The rotation looks away from the piece, so the two ends of a piece face in opposite
        // directions.
        static RoadSceneUtils.NodeSettings End(float z, Vector3 outwards) =>
            new(
                new Vector3(0, 0, z),
                Rotations.Look(outwards),
                new RoadSceneUtils.BaseSettings { LaneCount = 2, LaneWidth = 3.5f },
                paths: null);
    }

    [Fact]
    public void Cars_turn_round_where_a_street_ends_in_a_turning_place()
    {
        var street = new RuntimeSegmentCustom();
        street.AddNodesRaw(
            [End(0, -1), End(50, 1)],
            [Lane(new(1.75f, 0, 0), new(1.75f, 0, 50)), Lane(new(-1.75f, 0, 50), new(-1.75f, 0, 0))]);
        var builder = new RuntimeGenerationUtils();
        // A crossroad with a single node is a turning place. Its node faces the street, opposite
        // to the street's own end at the same position.
        RuntimeSegmentCustom south = builder.GenerateAutoCrossroad([End(0, 1)], lights, new()),
            north = builder.GenerateAutoCrossroad([End(50, -1)], lights, new());
        var turn = new List<PathRecord>();
        north.Nodes[0].GetSourcePathsNonAlloc(0, turn);
        north.Nodes[0].GetAllPathsConnectedToNonAlloc(0, turn);
        // Both calls append to the list. The same path appears twice because it begins and ends at
        // the only node.
        Assert.Equal([north.AllPaths[0], north.AllPaths[0]], turn);

        Add([street, south, north]);
        // Two lanes and two turns form one circle, so all four are reached from any of them.
        Assert.Equal(4, CountReachable(street.TakenPaths![0]));
        Describe();

        static RoadSceneUtils.PathData Lane(Vector3 from, Vector3 to) => new() { Waypoints = [from, to] };
        static RoadSceneUtils.NodeSettings End(float z, float outwards) =>
            new(
                new Vector3(0, 0, z),
                Rotations.Look(new Vector3(0, 0, outwards)),
                new RoadSceneUtils.BaseSettings { LaneWidth = 3.5f },
                paths: null);
    }

    RawRoadSettings Settings(DeadEndType deadEndType) =>
        new() { LightStateContainer = lights, LaneWidth = 3.5f, DeadEndType = deadEndType };

    /// <summary>
    /// Copies the targets out of the buffer, so the result remains valid when entities change
    /// later. The node must exist.
    /// </summary>
    Entity[] LinksTo(Entity node) =>
        [.. entities.Read<DynamicBuffer<NodeConnectionDataElement>>(node).AsSpan().ToArray().Select(link => link.ConnectedEntity)];

    /// <summary>Adds a tile whose pieces share no node. Paths lead from each piece into the next.</summary>
    (RuntimeRoadManagerCustom Manager, List<RuntimeSegmentCustom> Tile) AddApart()
    {
        var tile = Tile(-Border, Border, DeadEndType.UTurn);
        Add(tile);
        var asset = new RoadNetworkAsset();
        asset.Pack(tile);
        // Packed first and removed then, so that only the unpacked copy is in the graph when the
        // tile is added apart.
        manager.RemoveSegments(tile);
        // Without merging, two pieces that meet keep a node each instead of sharing one.
        var apart = manager.Object.Scene.Create("roads apart").Add<RuntimeRoadManagerCustom>(made => made.MergeNeighbour = false);
        StepWhile(() => !apart.Init);
        tile = asset.Unpack();
        // Bridges each pair of neighbouring nodes with a path from the lane that arrives at one to
        // the lane that leaves the other. Both nodes of a pair get their own, so traffic can pass
        // both ways.
        foreach (var node in tile.SelectMany(segment => segment.Nodes))
            if (node.ConnectedExternalNode is { } next)
                node.Owner!.AddPath(node, new PathRecord { Waypoints = [node.GetLeftSidePoint(0), next.GetRightSidePoint(0)] });
        apart.AddSegmentsSync(tile);
        return (apart, tile);
    }

    List<RuntimeSegmentCustom> Tile(int west, int east, DeadEndType deadEndType = DeadEndType.Default) =>
        RawRoadBuild.Run(Settings(deadEndType), Lines(west, east));

    /// <summary>
    /// For -150 to 150 this gives streets at x -100, 0 and 100 that cross two at z -60 and 70. The
    /// latter reach exactly to the borders, where those of the next tile continue them.
    /// </summary>
    static List<RoadSceneUtils.RawPathData> Lines(int west, int east)
    {
        var lines = new List<RoadSceneUtils.RawPathData>();
        for (var x = west + 50; x < east; x += 100)
            lines.Add(Line(new Vector3(x, 0, -120), new Vector3(x, 0, 130)));
        foreach (var z in (int[])[-60, 70])
            lines.Add(Line(new Vector3(west, 0, z), new Vector3(east, 0, z)));
        return lines;

        // The extra point at 40 percent lies between the crossings, for example at z -20 on a
        // street from -120 to 130, so a line has more than its two ends.
        static RoadSceneUtils.RawPathData Line(Vector3 from, Vector3 to) => new([from, Vector3.Lerp(from, to, 0.4f), to]);
    }

    /// <summary>
    /// Adds in batches of five and returns only when the manager has finished, so callers can read
    /// the result at once.
    /// </summary>
    void Add(List<RuntimeSegmentCustom> tile)
    {
        manager.AddSegmentsBatched(tile, null, 5);
        StepWhile(() => manager.InProgress);
    }

    void StepWhile(Func<bool> condition)
    {
        var watch = Stopwatch.StartNew();
        while (condition())
        {
            Assert.True(watch.Elapsed.TotalSeconds < 60, "The condition was not met within a minute.");
            host.Step(0.02f);
        }
    }

    /// <summary>
    /// Counts only what roads and walkways create. Cars and people that a test makes itself carry
    /// none of these components and don't disturb a comparison with zero.
    /// </summary>
    int EntityCount() => Count<TrafficNodeComponent>() + Count<NodeSettingsComponent>() + Count<LightHandlerComponent>();

    int Count<T>() => entities.Query().Present<T>().Count;

    /// <summary>All connections for cars and pedestrians, by position, so that different indexes don't matter.</summary>
    string Describe()
    {
        var lines = new List<string>();
        // Goes through all slots, as free ones can lie between those in use.
        for (var path = 0; path < graph.allPaths.Count; path++)
            if (graph.Exist(path))
                lines.Add(
                    $"{Place(graph.GetStartPosition(path))} drive {Place(graph.GetEndPosition(path))} {graph.GetPathData(path).IntersectedCount}, then "
                    + Places(graph.GetConnectedPaths(path).ToArray().Select(graph.GetEndPosition)));
        foreach (var chunk in entities.Query().Present<TrafficNodeComponent>())
            foreach (var i in chunk)
            {
                var node = chunk.Read<TrafficNodeComponent>()[i];
                var settings = chunk.Read<TrafficNodeSettingsComponent>()[i];
                // A lane may have no light, but it must not refer to one that has been removed.
                Assert.True(node.LightEntity == Entity.Null || entities.Exists(node.LightEntity));
                lines.Add(
                    $"{Place(chunk.Read<LocalTransform>()[i].Position)} {node.LightEntity != Entity.Null} {node.CrossRoadIndex >= 0} {settings.AllowedRouteRandomizeSpawning}"
                    + $" {chunk.Read<DynamicBuffer<PathConnectionElement>>()[i].Length}");
            }
        foreach (var chunk in entities.Query().Present<NodeSettingsComponent>())
            foreach (var i in chunk)
            {
                var links = chunk.Read<DynamicBuffer<NodeConnectionDataElement>>()[i].AsSpan().ToArray();
                // The sum is stored apart from the links, so it would be wrong here if a link were
                // added or removed without updating it.
                Assert.Equal(links.Length, chunk.Read<NodeSettingsComponent>()[i].SumWeight);
                lines.Add(
                    $"{Place(chunk.Read<LocalTransform>()[i].Position)} {entities.Exists(chunk.Read<NodeLightSettingsComponent>()[i].LightEntity)} walk "
                    + Places(links.Select(link => entities.Read<LocalTransform>(link.ConnectedEntity).Position)));
            }
        // Slots and chunks are filled in an order that depends on earlier removals. Sorting makes
        // equal networks give equal text.
        lines.Sort(StringComparer.Ordinal);
        return string.Join("\n", lines);
    }

    static string Places(IEnumerable<Vector3> points) => string.Join(" ", points.Select(Place).Order(StringComparer.Ordinal));

    /// <summary>The position in decimetres. The 0.13 keeps values away from .5, where tiny errors would change the rounding.</summary>
    static string Place(Vector3 point) => $"({MathF.Round(point.X * 10 + 0.13f)}, {MathF.Round(point.Z * 10 + 0.13f)})";
}
