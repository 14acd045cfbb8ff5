/*
 * Starts a small simulated town with a fixed seed, changes its road tiles while traffic uses them,
 * and checks that cars, pedestrians, lights and the path graph stay consistent. A test usually
 * places tiles, calls Fill to bring the player there and make traffic spawn, and then lets time
 * pass with Run. Because the queries give only the entities of the moment, tests copy them into
 * arrays before a road changes and look afterwards at which of them still exist. Whether a car
 * belongs to a tile is decided by the path it follows, through IsOn, and CheckRoads walks the
 * whole graph for references to things that are gone.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Samples.Demos;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>Roads are added and removed while cars and pedestrians use them.</summary>
public sealed class TileTrafficTest : IDisposable
{
    /// <summary>
    /// Eight cars are few enough to follow one by one. Lane changes are switched on because the
    /// test with the narrowing road depends on them.
    /// </summary>
    readonly TestTownScene town = new()
    {
        Cars = 8,
        Features = static features => features.ChangeLaneSupport = true,
        Roads = static authored =>
        {
            authored.Scene.Create("roads").Add<RuntimeRoadManager>();
            authored.Scene.Create("lights")
                .Add<TrafficLightHybridService>(l => l.citySettingsInitializer = authored.Get<CitySettingsSimulationInitializer>());
        },
    };
    readonly Query cars, people;

    static EntityManager Entities => TestTownScene.Entities;
    static RuntimeRoadManager Manager => RuntimeRoadManager.Instance!;
    static Scene Scene => Manager.Object.Scene;

    public TileTrafficTest()
    {
        // The town has to run before the queries are made, since they are built from its entity
        // manager.
        town.Start(seed: 1);
        cars = Entities.Query().All<TrafficTag, LocalTransform>();
        people = Entities.Query().Present<PedestrianMovementSettings>().All<LocalTransform>();
    }

    public void Dispose() => town.Host.Dispose();

    [Fact]
    public void Cars_and_pedestrians_cross_every_new_joint()
    {
        RoadTiles.PlaceBlocks(Scene);
        Fill(new Vector3(21, 0, 21));
        // Holds the cell where each entity was last seen. The crossings form a set of directed
        // moves, so a joint that is crossed ten times in one direction still counts once.
        var cells = new Dictionary<Entity, (int, int)>();
        var crossings = new HashSet<(bool IsCar, (int, int) From, (int, int) To)>();
        // Places are sampled once a second. An entity that skipped a cell between two samples
        // would add a pair that is no joint, and the exact count below would fail.
        for (var second = 0; second < 120; second++)
        {
            Run(1);
            foreach (var car in cars.ToArray())
                Follow(car, true);
            foreach (var person in people.ToArray())
                Follow(person, false);
        }
        // There are twelve joints, each with two directions.
        Assert.Equal((24, 24), (crossings.Count(crossing => crossing.IsCar), crossings.Count(crossing => !crossing.IsCar)));
        Assert.Equal([], town.Host.LogLines.Errors);

        void Follow(Entity entity, bool isCar)
        {
            // Dividing by the tile size gives cell units, and rounding picks the nearest whole
            // cell: 20.6 and 21.4 both give 21.
            var place = Entities.Read<LocalTransform>(entity).Position / RoadTiles.Size;
            var cell = ((int)MathF.Round(place.X), (int)MathF.Round(place.Z));
            // An entity that is seen for the first time has no earlier cell, so it is only stored
            // and counts as no crossing.
            if (cells.TryGetValue(entity, out var last) && last != cell)
                crossings.Add((isCar, last, cell));
            cells[entity] = cell;
        }
    }

    [Fact]
    public void A_new_crossroad_has_working_lights_and_only_its_own_traffic_is_removed_with_it()
    {
        // Single also checks that the tile at index 4 holds exactly one crossroad.
        var cross = RoadTiles.PlaceBlocks(Scene)[4];
        Fill(new Vector3(21, 0, 21));
        TrafficNode[] ends = [.. cross.crossroadData.Keys.Single().TrafficNodes];
        // Goes from each end of the crossroad to its node entity, and from there to the light
        // which that node refers to. Several ends may share one light.
        var lights = ends.Select(end =>
            Entities.Read<TrafficNodeComponent>(Manager.TryToGetEntity(end, rightDirection: true, 0)).LightEntity).ToArray();
        Assert.Equal(2, lights.Distinct().Count());
        // Distinct and Order make the result independent of which light is green at the moment. A
        // third state, or the same state on both lights, fails.
        Assert.Equal(
            [LightState.Green, LightState.Red],
            lights.Select(light => Entities.Read<LightHandlerComponent>(light).State).Distinct().Order());

        // Waits for a car whose path belongs to the crossroad, as otherwise the list of those to
        // be removed could hold no car.
        while (!cars.ToArray().Any(IsOnCross))
            Run(1);
        // People from 9 to 15 away are in neither list. Someone at 12 is too near the border to
        // say for sure whether he goes with the tile.
        Entity[] others = [.. cars.ToArray().Where(car => !IsOnCross(car)), .. people.ToArray().Where(person => DistanceTo(person) > 15)];
        Entity[] onIt = [.. cars.ToArray().Where(IsOnCross), .. people.ToArray().Where(person => DistanceTo(person) < 9)];
        cross.RemoveSegment();
        Run(0.1f);
        Assert.All(onIt, one => Assert.False(Entities.Exists(one)));
        Assert.All(others, one => Assert.True(Entities.Exists(one)));

        bool IsOnCross(Entity car) => IsOn(cross, car);

        float DistanceTo(Entity person)
        {
            // The larger of the two offsets measures in a square, like the tile, and ignores
            // height. A person at (8, 0, 8) from the centre has distance 8, though the straight
            // line is about 11.3.
            var offset = Vector3.Abs(Entities.Read<LocalTransform>(person).Position - cross.Transform.Position);
            return MathF.Max(offset.X, offset.Z);
        }
    }

    /// <summary>Cars on the next tiles looked for their way on while it was gone, and were taken away.</summary>
    [Fact]
    public void Only_the_traffic_of_a_tile_is_removed_when_another_takes_its_place()
    {
        var tiles = RoadTiles.PlaceBlocks(Scene);
        Fill(new Vector3(21, 0, 21));
        // Only with a ref does the assignment below reach the stored component; without it, it
        // would change a local copy.
        ref var navigation = ref Entities.Write<TrafficDestinationConfigReference>(
            Entities.Query().All<TrafficDestinationConfigReference>().Single()).Config;
        // A car that finds no way on is now destroyed, so losing its route shows up as a missing
        // entity.
        navigation = navigation with { NoDestinationReact = NoDestinationReactType.DestroyVehicle };
        var lost = 0;
        for (var change = 0; change < 400; change++)
        {
            // Each round over all tiles takes away the traffic on them, so new traffic is called
            // once per round.
            if (change % tiles.Length == 0)
                Manager.ForceTrafficSpawn();
            Run(0.5f);
            var tile = tiles[change % tiles.Length];
            // Taken before the change and without the cars on the tile itself, because those are
            // expected to go.
            Entity[] others = [.. cars.ToArray().Where(car => !IsOn(tile, car))];
            // No frame is stepped between the two calls, so the simulation next runs with the new
            // tile already in place.
            tile.RemoveSegment();
            tile.PlaceSegment();
            Run(0.1f);
            lost += others.Count(car => !Entities.Exists(car));
        }
        Assert.Equal(0, lost);
    }

    /// <summary>They kept the light of the junction that was gone, and drove on at red.</summary>
    [Fact]
    public void Cars_that_wait_at_a_junction_obey_the_lights_of_the_one_that_takes_its_place()
    {
        var cross = RoadTiles.PlaceBlocks(Scene)[4];
        Fill(new Vector3(21, 0, 21));
        var stillRed = 0;
        for (var change = 0; change < 30; change++)
        {
            Run(4);
            // These cars stand before the junction: they wait for a light, but their path isn't
            // one of the crossroad's own.
            Entity[] waiting = [.. cars.ToArray().Where(car => Waits(car) && !IsOn(cross, car))];
            cross.RemoveSegment();
            cross.PlaceSegment();
            Run(1);
            // Cars whose new light isn't red may have driven on rightly, so only those at red are
            // checked.
            foreach (var car in waiting.Where(static car => LightOf(car) == LightState.Red))
            {
                Assert.True(Waits(car));
                stillRed++;
            }
        }
        // Without a lower bound the test would also pass if no car ever met a red light after a
        // change.
        Assert.InRange(stillRed, 10, int.MaxValue);

        static bool Waits(Entity car) => Entities.Read<TrafficStateComponent>(car).TrafficState == TrafficState.IsWaitingForGreenLight;

        // Gives null if the node or its light can't be read. As null doesn't equal Red, the loop
        // above leaves such a car out.
        static LightState? LightOf(Entity car) =>
            Entities.TryRead(Entities.Read<TrafficDestinationComponent>(car).CurrentNode, out TrafficNodeComponent node)
            && Entities.TryRead(node.LightEntity, out LightHandlerComponent light) ? light.State : null;
    }

    [Fact]
    public void Cars_change_out_of_lanes_that_end_where_a_road_gets_narrower()
    {
        // The tiles form one strip from z = 4 down to z = 0 with a dead end on both sides. A car
        // can reach both ends only by passing the place between z = 2 and z = 1 where the avenue
        // becomes a straight road.
        RuntimeSegment wideEnd = RoadTiles.Set(Scene, RoadTiles.WideEnd, 0, 4), end = RoadTiles.Set(Scene, RoadTiles.End, 0, 0, 180);
        foreach (var tile in new[]
        {
            wideEnd,
            RoadTiles.Set(Scene, RoadTiles.Avenue, 0, 3),
            RoadTiles.Set(Scene, RoadTiles.Avenue, 0, 2),
            RoadTiles.Set(Scene, RoadTiles.Straight, 0, 1),
            end
        })
            tile.PlaceSegment();
        Fill(new Vector3(20, 0, 22));
        var turned = new HashSet<(Entity, RuntimeSegment)>();
        for (var second = 0; second < 240; second++)
        {
            Run(1);
            foreach (var car in cars.ToArray())
                foreach (var tile in new[] { wideEnd, end })
                    if (IsOn(tile, car))
                        turned.Add((car, tile));
        }
        // Each car must have been on both end tiles, so eight cars need sixteen pairs. A car stuck
        // in a lane that ends lacks one.
        Assert.Equal(2 * cars.Count, turned.Count);
    }

    [Fact]
    public void Roads_that_are_added_and_removed_at_random_never_leave_a_gap()
    {
        const int width = 5;
        Template[] kinds =
        [
            RoadTiles.Straight, RoadTiles.Turn, RoadTiles.TCross, RoadTiles.Cross,
            RoadTiles.End, RoadTiles.Avenue, RoadTiles.OneWay, RoadTiles.Park
        ];
        town.Player.Position = new Vector3(22, 0, 22) * RoadTiles.Size;
        var random = new Random(7);
        var tiles = new RuntimeSegment?[width * width];
        for (var change = 0; change < 500; change++)
        {
            // Cells are numbered row by row: 13 gives x = 13 % 5 = 3 and z = 13 / 5 = 2.
            var cell = random.Next(tiles.Length);
            if (tiles[cell] is not null)
                Remove(cell);
            // Often a new tile replaces the removed one at once.
            if (tiles[cell] is null && random.Next(3) > 0)
            {
                tiles[cell] = RoadTiles.Set(Scene, random.GetItems(kinds, 1)[0], cell % width, cell / width, 90 * random.Next(4));
                tiles[cell]!.PlaceSegment();
            }
            // Between 0 and 39 frames pass. With 0 the roads are checked straight after the
            // change, so they must be consistent before any frame has run.
            for (var frames = random.Next(40); frames > 0; frames--)
                town.Host.Step(0.02f);
            if (change % 50 == 0)
                Manager.ForceTrafficSpawn();
            CheckRoads();
        }
        for (var cell = 0; cell < tiles.Length; cell++)
            if (tiles[cell] is not null)
                Remove(cell);
        Run(1);
        // Removed paths keep their entries in allPaths, so an empty town shows as two equal counts
        // and not as zero.
        Assert.Equal(Graph.allPaths.Count, Graph.removedPaths.Count);
        Assert.Equal((0, 0, 0), (Count<TrafficNodeComponent>(), Count<NodeSettingsComponent>(), Count<LightHandlerComponent>()));
        Assert.Equal((0, 0), (cars.Count, people.Count));
        Assert.Equal([], town.Host.LogLines.Errors);

        void Remove(int cell)
        {
            // The segment leaves the road network before its object is destroyed, and the null
            // marks the cell as free for the loops above.
            tiles[cell]!.RemoveSegment();
            tiles[cell]!.Object.SetActive(false);
            tiles[cell]!.Object.Destroy();
            tiles[cell] = null;
        }

        static int Count<T>() => Entities.Query().Present<T>().Count;
    }

    static bool IsOn(RuntimeSegment tile, Entity car) =>
        tile.PathIsTaken(Entities.Read<TrafficPathComponent>(car).CurrentGlobalPathIndex);

    static PathGraphSystem.Singleton Graph => Entities.Singleton<PathGraphSystem.Singleton>();

    /// <summary>Checks that every path leads to paths and nodes that exist.</summary>
    static void CheckRoads()
    {
        foreach (var lane in Entities.Query().Present<DynamicBuffer<PathConnectionElement>>().ToArray())
            foreach (var path in Entities.Read<DynamicBuffer<PathConnectionElement>>(lane))
            {
                Assert.True(Graph.Exist(path.GlobalPathIndex));
                Assert.True(Entities.Exists(path.ConnectedNodeEntity));
                // The paths that follow may belong to a neighbouring tile, so this finds links
                // that a removed tile left behind in others.
                foreach (var next in Graph.GetConnectedPaths(path.GlobalPathIndex))
                    Assert.True(Graph.Exist(next));
            }
        foreach (var place in Entities.Query().Present<NodeSettingsComponent>().ToArray())
            foreach (var other in PedestrianNodeEntityUtils.GetConnectedEntities(Entities, place))
                Assert.True(Entities.Exists(other));
    }

    /// <summary>Makes cars and pedestrians spawn around the cell.</summary>
    void Fill(Vector3 cell)
    {
        // The simulation gets one second with the new player position and the new roads before
        // traffic is called.
        town.Player.Position = cell * RoadTiles.Size;
        Run(1);
        Manager.ForceTrafficSpawn();
    }

    void Run(float seconds)
    {
        // One second is 50 frames of 0.02 s, and a part of a frame counts as a whole one: 0.1 s
        // gives 5 frames, 0.05 s gives 3.
        for (var frame = 0; frame < seconds * 50; frame++)
            town.Host.Step(0.02f);
    }
}
