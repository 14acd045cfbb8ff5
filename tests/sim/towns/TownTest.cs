/*
 * Checks the sample town and related scenes, first as graphs of lanes and walkways and then in
 * motion. The tests on layout use the scene objects directly, while the others step the host by
 * 0.02 s a frame and query the entities. Where it matters how cars or people first appear, the
 * spawners are called by hand, so that many beginnings can be examined in a short time. Counts
 * with lower limits accompany many checks, because a loop that finds nothing to check would pass.
 */
using System.Numerics;
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Culling;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using Xunit;
using CarType = Streethaul.Sim.Traffic.EntityType;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Tests.Sim;

/// <summary>The sample town, as its scene builds it.</summary>
public class TownTest
{
    /// <summary>
    /// xUnit creates the class anew for each test, so each starts with a fresh host and the same
    /// random numbers.
    /// </summary>
    readonly Host host = new() { Random = new Random(3), IsRepeatable = true };

    /// <summary>All cars except buses and trailers, which don't count towards the number of cars in the settings.</summary>
    static Query OrdinaryCars => DefaultWorldUtils.EntityManager.Query()
        .All<TrafficTag, LocalTransform>()
        .Absent<TrafficPublicTag>()
        .Absent<TrailerEntityTag>();

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Cars_and_pedestrians_can_get_from_anywhere_to_anywhere(bool showsAllPieces)
    {
        Town town = null!;
        host.Load("Town", scene => town = showsAllPieces ? Content.RoadPiecesScene.Build(scene) : Content.TownScene.Build(scene));
        Assert.Equal([], host.LogLines.Errors);
        // Warnings count as failures here too, as they may point to pieces that don't fit
        // together.
        Assert.Equal([], host.LogLines.Of(LogLevel.Warning));

        // A lane can have several paths, for instance one for each direction at a junction, so the
        // graph is made of paths rather than lanes.
        Path[] paths = [.. town.Roads.Object.GetInChildren<TrafficNode>()
            .SelectMany(node => node.Lanes.Concat(node.ExternalLanes))
            .SelectMany(lane => lane.paths)];
        AssertAllReachable(paths, path => paths.Where(next => GoesOn(path, next)));
        // Nodes without any connection are left out, because nobody walks to or from them.
        PedestrianNode[] nodes = [.. town.Roads.Object.GetInChildren<PedestrianNode>()
            .Where(node => node.AutoConnectedPedestrianNodes.Count + node.DefaultConnectedPedestrianNodes.Count > 0)];
        AssertAllReachable(
            nodes,
            node => node.DefaultConnectedPedestrianNodes.Concat(node.AutoConnectedPedestrianNodes).Where(node.HasConnection));
    }

    [Fact]
    public void No_car_waits_at_a_light_that_cannot_be_seen()
    {
        // Three builders with the same signature, so that one loop can check all the towns.
        Func<Scene, Town>[] towns =
            [Content.TownScene.Build, Content.RoadPiecesScene.Build, scene => Content.TransitScene.Build(scene, hasSceneObjects: false)];
        foreach (var build in towns)
        {
            Town town = null!;
            host.Load("Town", scene => town = build(scene));
            Vector3[] posts = [.. town.Root.GetInChildren<TrafficLightObject>()
                .Where(post => post.Object.Name == "TrafficLight")
                .Select(post => post.Transform.Position)];
            // Nodes where cars do wait: their junction has lights, and they have a lane of their
            // own rather than only external ones.
            TrafficNode[] lit = [.. town.Roads.Object.GetInChildren<TrafficNode>()
                .Where(node => node.TrafficLightCrossroad is { HasLights: true } && node.HasAtleastOneLane(external: false))];
            Assert.NotEmpty(lit);
            // Each of them needs a post within 10 m. Those without are listed by piece and
            // position, so that a failure tells where to look.
            Assert.Equal([], lit.Where(node => !posts.Any(post => Vector3.Distance(post, node.Transform.Position) < 10))
                .Select(node => $"{node.Object.GetInParents<RoadSegment>()?.Object.Name} {node.Transform.Position:0}"));
        }
    }

    /// <summary>Whether cars continue from the first path on the second, on the next piece or out of a parking place.</summary>
    static bool GoesOn(Path path, Path next)
    {
        // Such a path joins another one at a point along it, so the successor is stored directly
        // and the ends needn't meet.
        if (path.PathConnectionType == PathConnectionType.PathPoint)
            return next == path.ConnectedPath;
        // Otherwise node and lane must match, and the ends must also lie within 0.1 m, so that
        // pieces which are linked but don't touch count as a break.
        return path.ConnectedTrafficNode == next.SourceTrafficNode && path.ConnectedLaneIndex == next.SourceLaneIndex
            && Vector3.Distance(path.EndPosition, next.StartPosition) < 0.1f;
    }

    /// <summary>
    /// Shows that every place can be reached from every other with two searches instead of one per
    /// place: if the first place leads to all, and all lead back to it, any trip can go by way of
    /// it. With only A to B, the search forward finds both, but the one backward finds A alone and
    /// reports B. The list must not be empty, and next may return only places in it.
    /// </summary>
    static void AssertAllReachable<T>(T[] places, Func<T, IEnumerable<T>> next) where T : Component
    {
        var onwards = places.ToDictionary(place => place, place => next(place).ToArray());
        // The same connections turned round; every place gets a list, even if nothing leads to it.
        var back = places.ToDictionary(place => place, _ => new List<T>());
        foreach (var (place, others) in onwards)
            foreach (var other in others)
                back[other].Add(place);
        Assert.Equal([], Unreached(place => onwards[place]));
        Assert.Equal([], Unreached(place => back[place]));

        string[] Unreached(Func<T, IEnumerable<T>> step)
        {
            // A breadth-first search from the first place. Add returns false for places already
            // found, which ends the search on loops.
            HashSet<T> reached = [places[0]];
            var open = new Queue<T>(reached);
            while (open.TryDequeue(out var place))
                foreach (var other in step(place))
                    if (reached.Add(other))
                        open.Enqueue(other);
            return [.. places.Except(reached).Select(place =>
                $"{place.Object.GetInParents<RoadSegment>()?.Object.Name} {place.Object.Name} {place.Transform.Position:0}")];
        }
    }

    [Fact]
    public void Cars_and_pedestrians_fill_the_streets()
    {
        host.Load("town", Content.TownScene.Fill);
        // One minute, so that the numbers are those of a town in full swing and not of its first
        // moments.
        for (var frame = 0; frame < 50 * 60; frame++)
            host.Step(0.02f);

        Assert.Equal([], host.LogLines.Errors);
        Assert.InRange(OrdinaryCars.All<SceneObjectRef>().Count, 25, 30);
        Assert.InRange(DefaultWorldUtils.EntityManager.Query().All<PedestrianMovementSettings>().Count, 80, 170);
    }

    /// <summary>The first cars used to stand on the crosswalks of junctions, at lights until these turned green.</summary>
    [Fact]
    public void Cars_that_appear_at_a_junction_stand_before_its_crosswalk()
    {
        // A front may be 0.1 m past the line. Cars more than half a lane to the side of a light
        // belong to another lane.
        const float tolerance = 0.1f, halfLane = 1.75f; // metres
        host.Load("Crossroads", CrossroadsScene.Fill);
        // Waits up to 10 s for the first cars, as the simulation needs some frames to start.
        for (var frame = 0; frame < 500 && OrdinaryCars.Count == 0; frame++)
            host.Step(0.02f);

        var entities = DefaultWorldUtils.EntityManager;
        // Positions and directions of the nodes that have a light. They don't move, so they are
        // read once.
        LocalTransform[] lights = [.. entities.Query().All<TrafficNodeComponent, LocalTransform>().ToArray()
            .Where(node => entities.Read<TrafficNodeComponent>(node).LightEntity != Entity.Null)
            .Select(node => entities.Read<LocalTransform>(node))];
        var spawner = DefaultWorldUtils.DefaultWorld.Find<TrafficSpawnerSystem>()!;
        var graph = entities.Singleton<PathGraphSystem.Singleton>();
        int atLights = 0, atOthers = 0;
        // One filling puts only a few cars at a junction, so the streets are cleared and filled
        // ten times.
        for (var town = 0; town < 10; town++)
        {
            DefaultWorldUtils.DefaultWorld.Find<TrafficCleanerSystem>()!.Clear();
            // Two frames let the removal take effect before new cars are placed.
            host.Step(0.02f);
            host.Step(0.02f);
            spawner.InitialSpawn();
            var cars = OrdinaryCars.ToArray();
            Assert.InRange(cars.Length, 25, 30);
            foreach (var car in cars)
                foreach (var light in lights)
                {
                    var place = entities.Read<LocalTransform>(car);
                    var length = entities.Read<BoundsComponent>(car).Size.Z;
                    // From the light to the car's front bumper: its position is in its middle, so
                    // half its length is added.
                    var front = place.Position + place.Forward * (length / 2) - light.Position;
                    // Positive when the front is past the light. A car of 4 m whose middle is 3 m
                    // before it gives -1 and is fine; at 1.5 m before it, the 0.5 would be too
                    // much.
                    var beyond = Vector3.Dot(front, light.Forward);
                    // Only cars in this light's lane and within one length of it are judged;
                    // others are on their way elsewhere.
                    if (MathF.Abs(Vector3.Dot(front, light.Right)) > halfLane || MathF.Abs(beyond) > length)
                        continue;
                    Assert.InRange(beyond, -length, tolerance);
                    atLights++;
                }
            foreach (var car in cars)
            {
                var place = entities.Read<LocalTransform>(car);
                var length = entities.Read<BoundsComponent>(car).Size.Z;
                var path = entities.Read<TrafficPathComponent>(car).CurrentGlobalPathIndex;
                // The same measure for junctions in general, taken from the start of the car's
                // path instead of from a light.
                var beyond = Vector3.Dot(place.Position - graph.GetStartPosition(path), place.Forward) + length / 2;
                var node = entities.Read<TrafficDestinationComponent>(car).PreviousNode;
                // Counts only cars on a path into a junction, coming from a node with a crosswalk,
                // that haven't driven on by more than their length.
                if (!graph.GetPathData(path).HasOption(PathOptions.EnterOfCrossroad)
                    || !entities.Read<TrafficNodeSettingsComponent>(node).HasCrosswalk
                    || beyond > length)
                    continue;
                Assert.InRange(beyond, -length, tolerance);
                atOthers++;
            }
            // The tag marks cars that are still being set up; after half a second none may be
            // left.
            host.StepFor(0.5f);
            Assert.Empty(entities.Query().All<TrafficInitTag>().ToArray()); // long vehicles used to stand there for good
        }
        // Proves that both checks above were really reached, at least once per filling on average.
        Assert.InRange(atLights, 10, 200);
        Assert.InRange(atOthers, 10, 200);
    }

    /// <summary>Where crosswalks lie close together, the first cars used to stand on them.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void No_car_begins_on_a_crosswalk(bool hasTwoJunctionsInARow)
    {
        host.Load("Crossroads", hasTwoJunctionsInARow ? FillCloseJunctions : CrossroadsScene.Fill);
        for (var frame = 0; frame < 500 && OrdinaryCars.Count == 0; frame++)
            host.Step(0.02f);
        var entities = DefaultWorldUtils.EntityManager;
        // Crosswalks stay where they are, so one search serves all twenty fillings.
        var crosswalks = FindCrosswalks(entities);
        Assert.InRange(crosswalks.Count, 8, 80);
        var begun = 0;
        for (var town = 0; town < 20; town++)
        {
            DefaultWorldUtils.DefaultWorld.Find<TrafficCleanerSystem>()!.Clear();
            host.Step(0.02f);
            host.Step(0.02f);
            DefaultWorldUtils.DefaultWorld.Find<TrafficSpawnerSystem>()!.InitialSpawn();
            begun += OrdinaryCars.Count;
            foreach (var car in OrdinaryCars.ToArray())
            {
                var place = entities.Read<LocalTransform>(car);
                var extents = entities.Read<BoundsComponent>(car).Extents;
                // A turned box of the car's size, because long vehicles can reach over a crosswalk
                // though their middle is far from it.
                var body = new ObstacleLayout(place.Position, place.Rotation, extents, calcLimits: true);
                Assert.DoesNotContain(crosswalks, crosswalk => ObstacleLayoutHelper.Intersects(body, crosswalk, fullCalc: true));
            }
        }
        // Two close junctions have little room for cars, so one per filling on average is enough
        // there; the larger scene has to place 25 to 30 each time.
        Assert.InRange(begun, hasTwoJunctionsInARow ? 20 : 20 * 25, 20 * 30);

        static void FillCloseJunctions(Scene scene)
        {
            var town = new Town(scene);
            town.Crossroad(0, 0);
            // With 31 m between the middles, the crosswalks of the two junctions come close to
            // each other.
            town.Crossroad(31, 0);
            town.Finish(hasHouses: false);
            TownCity.Add(town, Content.TownScene.AddCamera(scene));
        }
    }

    /// <summary>
    /// Turns each connection that is a crosswalk into a flat box. One that is linked from both ends
    /// appears twice, which makes no difference to a test for overlap.
    /// </summary>
    static List<ObstacleLayout> FindCrosswalks(EntityManager entities)
    {
        const float width = 2; // metres
        List<ObstacleLayout> crosswalks = [];
        foreach (var node in entities.Query().All<NodeLightSettingsComponent, LocalToWorld>().ToArray())
            foreach (ref readonly var link in entities.Buffer<NodeConnectionDataElement>(node))
            {
                var other = link.ConnectedEntity;
                if (!entities.Read<NodeLightSettingsComponent>(node).IsCrosswalk(entities.Read<NodeLightSettingsComponent>(other)))
                    continue;
                Vector3 from = entities.Read<LocalToWorld>(node).Position, to = entities.Read<LocalToWorld>(other).Position;
                // The box is as long as the way across, and its Z axis is turned along it. The
                // layout takes half sizes: nodes 8 m apart give (1, 0.5, 4).
                var size = new Vector3(width, 1, Vector3.Distance(from, to));
                crosswalks.Add(new((from + to) / 2, Rotations.Look(to - from), size / 2, calcLimits: true));
            }
        return crosswalks;
    }

    [Fact]
    public void Groups_that_talk_keep_away_from_each_other_and_from_doors_and_benches()
    {
        host.Load("Town", Content.TownScene.Fill);
        // Doors, benches and other special nodes; groups may stand near ordinary ones.
        Vector3[] places = [.. host.FindAll<PedestrianNode>()
            .Where(node => node.PedestrianNodeType != PedestrianNodeType.Default)
            .Select(node => node.Transform.Position)];
        host.StepFor(3);
        // With so many people, there are dozens of groups that talk.
        DefaultWorldUtils.DefaultWorld.GetOrCreate<PedestrianEntitySpawnerSystem>().Spawn(isInitialSpawn: true, 1000);
        var entities = DefaultWorldUtils.EntityManager;
        Vector3[] talkers = [.. entities.Query()
            .All<TalkComponent, LocalTransform>().ToArray()
            .Select(talker => entities.Read<LocalTransform>(talker).Position)];
        Assert.NotEmpty(talkers);
        Assert.DoesNotContain(talkers, talker => places.Any(place => Vector3.Distance(place, talker) < 0.9f));
        // Each talker also finds himself, at distance 0, so a count above 1 means that somebody
        // else is too close.
        Assert.DoesNotContain(talkers, talker => talkers.Count(other => Vector3.Distance(other, talker) < 0.3f) > 1);
    }

    /// <summary>All of them used to appear on one spot.</summary>
    [Fact]
    public void People_who_come_out_of_a_house_at_the_same_time_walk_in_a_line()
    {
        host.Load("Town", Content.TownScene.Fill);
        host.StepFor(3);
        var entities = DefaultWorldUtils.EntityManager;
        var people = entities.Query().All<DestinationComponent, LocalTransform>().Absent<TalkComponent>();
        // Noted before spawning, so that Except below leaves only the newcomers.
        var before = people.ToArray();
        var spawner = DefaultWorldUtils.DefaultWorld.GetOrCreate<PedestrianEntitySpawnerSystem>();
        spawner.Spawn(isInitialSpawn: true, 150);
        // No step runs between the two calls, so the second can't rely on the first group having
        // walked on.
        spawner.Spawn(isInitialSpawn: true, 150); // the second ones come in the same frame
        // Groups the newcomers by the node they come from, and keeps houses that let out more than
        // one, as only those can have people on the same spot.
        var families = people.ToArray().Except(before)
            .ToLookup(person => entities.Read<DestinationComponent>(person).PreviuosDestinationNode)
            .Where(one => entities.Read<NodeSettingsComponent>(one.Key).NodeType == PedestrianNodeType.House && one.Count() > 1)
            .Select(one => one.Select(person => entities.Read<LocalTransform>(person).Position).ToArray())
            .ToArray();
        Assert.NotEmpty(families);
        foreach (var places in families)
            Assert.DoesNotContain(places, place => places.Count(other => Vector3.Distance(other, place) < 0.4f) > 1);
    }

    /// <summary>
    /// Each of the two kinds of cars with every value of CullMethod, so a value added to the enum
    /// is tested without a change here.
    /// </summary>
    public static TheoryData<CarType, CullMethod> Simulations =>
        new MatrixTheoryData<CarType, CullMethod>(
            [CarType.HybridEntityScenePhysics, CarType.HybridEntitySimplePhysics],
            Enum.GetValues<CullMethod>());

    [Theory, MemberData(nameof(Simulations))]
    public void The_town_runs_with_every_kind_of_simulation_and_culling(CarType cars, CullMethod culling)
    {
        host.Load("town", scene => Content.TownScene.Fill(scene, cars, culling));
        var start = host.FindAll<SimulationBootstrap>().Single();
        for (var frame = 0; frame < 50 * 3; frame++)
            host.Step(0.02f);
        // The start-up has to be complete after 3 s; otherwise the numbers below would describe a
        // town that is still loading.
        Assert.Equal(1, start.Progress);
        Assert.Equal([], host.LogLines.Errors);

        var entities = DefaultWorldUtils.EntityManager;
        var ordinary = OrdinaryCars.ToArray();
        Assert.InRange(ordinary.Length, 25, 30);
        Assert.InRange(ordinary.Count(car => entities.Read<SpeedComponent>(car).Value > 1), 15, 30);

        // Includes buses, unlike the query above, since culling concerns them too.
        var all = entities.Query().All<TrafficTag, LocalTransform>().Absent<TrailerSubEntity>().ToArray();
        host.FindAll<Camera>().First().Transform.Place(new(490, 24, 560), Rotations.Yaw(-90)); // the town is behind the camera
        for (var frame = 0; frame < 5; frame++)
            host.Step(0.02f);
        // Only these two methods depend on what the camera sees. With the others, cars have to
        // count as in view even now.
        var needsPicture = culling is CullMethod.CameraView or CullMethod.MultiplayerCameraView;
        var models = host.FindAll<VehicleDataHolder>().Single().VehicleDataCollection!;
        // Wrong are cars still in view of a camera that has turned away, and cars out of view
        // though the method doesn't look at the picture. One comparison covers both cases.
        var wrong = all.Where(car => entities.IsEnabled<InViewOfCameraTag>(car) == needsPicture);
        Assert.Equal([], wrong.Select(car => models.GetName(entities.Read<CarModelComponent>(car).Value)));
    }

    [Fact]
    public void Cars_use_every_lane_of_every_kind_of_road_and_park_and_leave_again()
    {
        host.Load("pieces", Content.RoadPiecesScene.Fill);
        HashSet<int> driven = [];
        HashSet<Entity> parked = [], left = [];
        var entities = DefaultWorldUtils.EntityManager;
        var cars = entities.Query().All<TrafficTag, TrafficPathComponent, TrafficStateComponent>();
        // Six minutes, so that even rarely chosen lanes get their turn and cars can both park and
        // leave.
        for (var frame = 0; frame < 50 * 360; frame++)
        {
            host.Step(0.02f);
            // Looks at the cars five times a second, which is enough to notice a lane and saves
            // time.
            if (frame % 10 != 0)
                continue;
            foreach (var car in cars.ToArray())
            {
                driven.Add(entities.Read<TrafficPathComponent>(car).CurrentGlobalPathIndex);
                // A car is added to left only if it was seen parking before, so cars that never
                // parked don't count.
                if (entities.Read<TrafficStateComponent>(car).HasIdleState(TrafficIdleState.Parking))
                    parked.Add(car);
                else if (parked.Contains(car))
                    left.Add(car);
            }
        }
        var graph = entities.Singleton<PathGraphSystem.Singleton>();
        // The indices have gaps, so those without a path are left out.
        int[] lanes = [.. Enumerable.Range(0, graph.allPaths.Count).Where(graph.Exist)];
        // Allows one lane in twenty to stay unused: 10 of 200.
        Assert.InRange(lanes.Except(driven).Count(), 0, lanes.Length / 20);
        Assert.InRange(left.Count, 5, 40);
        Assert.Equal([], host.LogLines.Errors);
    }

    /// <summary>The barriers of the car park open before each car and close behind it.</summary>
    [Fact]
    public void Barriers_open_for_every_car()
    {
        host.Load("town", Content.TownScene.Fill);
        // The first 20 s let the traffic get going before the barriers are watched.
        for (var frame = 0; frame < 50 * 20; frame++)
            host.Step(0.02f);
        ParkingBarrier[] barriers = [.. host.FindAll<ParkingBarrier>()];
        var cars = DefaultWorldUtils.EntityManager.Query().All<TrafficTag, LocalTransform>();
        var passed = new HashSet<Entity>();
        var closed = 0;
        for (var frame = 0; frame < 50 * 90; frame++)
        {
            host.Step(0.02f);
            // Adds one per closed barrier and frame. Two barriers closed for all 4500 frames would
            // give 9000, so the upper limit of 8500 demands some time open, and the lower one of
            // 1000 that they do close.
            closed += barriers.Count(barrier => barrier.IsClosed);
            foreach (var car in cars.ToArray())
                foreach (var barrier in barriers)
                {
                    var from = barrier.Transform.ToLocal(DefaultWorldUtils.EntityManager.Read<LocalTransform>(car).Position);
                    // The area beneath the bar, in the barrier's own axes: 0.5 to 3.5 m to its
                    // side and from 3 m before to 4 m behind along Z. Cars elsewhere are of no
                    // interest.
                    if (from is not { X: > 0.5f and < 3.5f, Z: > -3 and < 4 })
                        continue;
                    Assert.True(barrier.IsOpen, $"A car is at {from:0.0} of a barrier that isn't open.");
                    // A set, because a car stays in the area for many frames but counts once.
                    passed.Add(car);
                }
        }
        Assert.Equal([], host.LogLines.Errors);
        Assert.InRange(passed.Count, 3, 60);
        Assert.InRange(closed, 50 * 20, 50 * 2 * 85);
    }
}
