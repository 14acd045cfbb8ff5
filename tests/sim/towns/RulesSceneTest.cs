/*
 * Runs the scene of traffic rules and checks that its stations show what their signs say. The
 * table of stations pairs each sign with a function that looks up objects in the loaded scene and
 * returns a watcher. The main test calls the watchers after every step, and most gather what they
 * have seen in captured variables, so a watcher belongs to one run. They read cars through the
 * default world's entity manager, not through the host. The other tests check passing after a long
 * time, the return of pedestrians, and the special cars at the start.
 */
using System.Numerics;
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Npc;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using Xunit;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Tests.Sim;

/// <summary>Each station of the scene shows its traffic rule within a few minutes.</summary>
public class RulesSceneTest
{
    const int Seconds = 240, FramesPerSecond = 50;

    readonly Host host = new() { Random = new Random(3), IsRepeatable = true };

    /// <summary>A car that waits, and the car for which it waits.</summary>
    readonly record struct Waiting(Entity Car, Entity Other, Vector3 Forward, Vector3 OtherForward, ObstacleType Reason);

    /// <summary>
    /// Watch runs once after loading; the function it returns runs after each step and tells
    /// whether the rule has been shown. At the first station the cross product tells the sides
    /// apart: a car heading along +Z that waits for one heading along -X gives Y = -1 and counts,
    /// while one heading along +X gives +1 and doesn't.
    /// </summary>
    static readonly (string Sign, Func<Scene, Func<bool>> Watch)[] stations =
    [
        (
            "Give way to the right",
            scene => HasSeen(At(scene, "Give way to the right"), w => w.Reason == ObstacleType.Intersect_5_PriorityToRight
                && Vector3.Cross(w.Forward, w.OtherForward).Y < -0.7f)),
        ("Priority road", SideRoadsWait),
        ("Pass a slow van", scene =>
        {
            var van = All<SpecialCar>(scene).First(car => car.Object.Name == "Slow van");
            // Read anew in each frame, because the van moves. While its entity has no transform to
            // read, the result is null and Passes answers false.
            return Passes(() =>
                DefaultWorldUtils.EntityManager.TryRead(van.Car, out LocalTransform place) ? (place.Position, place.Forward) : null);
        }),
        ("Pass a broken-down car", PassesBrokenDownCar),
        ("Bus stop", scene => StandsAndDrivesOn<TrafficPublicIdleComponent>(At(scene, "Bus stop"))),
        ("Park and drive on", scene => StandsAndDrivesOn<TrafficNodeLinkedComponent>(At(scene, "Park and drive on"))),
        ("Pause for a moment", scene => StandsAndDrivesOn<TrafficIdleNodeProcessComponent>(At(scene, "Pause for a moment"))),
        ("Bus lane", OnlyBusesIn),
        ("Merge in time", Merges),
        ("Turn right at the arrow", _ => TurnsWhileOthersWait()),
        ("Wait for the barrier", scene =>
        {
            var barriers = All<ParkingBarrier>(scene).ToArray();
            HashSet<ParkingBarrier> closed = [];
            var seen = false;
            return () =>
            {
                // A barrier counts only if it was seen closed first and is open later, so one that
                // stands open from the start proves nothing.
                closed.UnionWith(barriers.Where(barrier => barrier.IsClosed));
                return seen |= closed.Any(barrier => barrier.IsOpen);
            };
        }),
        ("Click a car, then a road", GoesWhereItIsSent),
    ];

    /// <param name="missing">The sign of a station that doesn't work with this scene's settings.</param>
    /// <param name="seed">Set where too few cars would pass the stations with the default seed.</param>
    [Theory]
    [InlineData("traffic-rules")]
    [InlineData("traffic-rules", "", 2)]
    [InlineData("traffic-rules-distance")]
    [InlineData("traffic-rules-bounds")]
    [InlineData("traffic-rules-nearest-first", "Give way to the right")]
    [InlineData("traffic-rules-graph", "Pass a broken-down car", 12)]
    [InlineData("traffic-rules-casts")]
    public void Every_station_shows_its_rule(string name, string missing = "", int? seed = null)
    {
        // The seed must be set before loading. Without one, the generator from the field stays in
        // use.
        if (seed is { } chosen)
            host.Random = new SeededRandom(chosen);
        Scene loaded = null!;
        host.Load("Rules", scene =>
        {
            loaded = scene;
            Scenes.All[name](scene);
        });
        // The missing station is left out, not expected to fail. Watch has to run after Load,
        // because it searches the scene for signs and objects.
        var open = stations.Where(station => station.Sign != missing)
            .ToDictionary(station => station.Sign, station => station.Watch(loaded));
        var shown = open.Keys.ToDictionary(sign => sign, _ => false);
        // Ends early once all stations are true in the same frame, else after 240 * 50 = 12000
        // frames. Results are overwritten each time, so a watcher that turns false again, as for
        // the priority road or the bus lane, makes its station count as not shown.
        for (var frame = 0; frame < Seconds * FramesPerSecond && shown.ContainsValue(false); frame++)
        {
            host.Step(1f / FramesPerSecond);
            foreach (var (sign, watch) in open)
                shown[sign] = watch();
        }
        Assert.Equal([], host.LogLines.Errors);
        Assert.Equal([], shown.Where(station => !station.Value).Select(station => station.Key));
    }

    /// <summary>
    /// A few cars that meet beside the broken-down car used to block the street for good. At ten frames a second, no car ever got round it.
    /// </summary>
    [Theory]
    [InlineData(30)]
    [InlineData(10)]
    public void Cars_still_get_round_the_broken_down_car_after_two_minutes(int framesPerSecond)
    {
        var slowFrame = 1f / framesPerSecond;
        Scene loaded = null!;
        host.Random = new SeededRandom(2);
        host.Load("Rules", scene =>
        {
            loaded = scene;
            RulesScene.Fill(scene);
        });
        host.StepFor(120, slowFrame);
        // Made only after the two minutes, so cars that passed earlier don't count: two cars must
        // be seen behind the wreck and then ahead of it from now on.
        var passes = PassesBrokenDownCar(loaded);
        var hasPassed = false;
        for (float time = 0; time < Seconds && !hasPassed; time += slowFrame)
        {
            host.Step(slowFrame);
            hasPassed = passes();
        }
        Assert.True(hasPassed);
    }

    /// <summary>The camera sees every street here, so pedestrians used to return only through the few doors.</summary>
    [Fact]
    public void A_town_that_is_wholly_in_view_fills_with_pedestrians_again()
    {
        host.Load("Rules", static scene => RulesScene.Fill(scene));
        host.StepFor(5);
        var people = host.EntityWorld!.Entities.Query().Present<PedestrianMovementSettings>();
        var before = people.ToArray();
        host.EntityWorld.GetOrCreate<PedestrianCleanerSystem>().Clear();
        host.StepFor(30);
        // None of the old pedestrians may be left, so the count below consists of new ones. With
        // 200 before, 190 to 220 are accepted.
        Assert.DoesNotContain(before, host.EntityWorld.Entities.Exists);
        // People who were on a bus have got off since.
        Assert.InRange(people.Count, before.Length * 0.95f, before.Length * 1.1f);
    }

    /// <summary>
    /// Steps until the last StartCover has gone from the scene. By then every special car must have
    /// its entity, and both buses must exist.
    /// </summary>
    [Fact]
    public void Nobody_sees_a_taxi_a_van_or_a_bus_of_the_scene_appear()
    {
        Scene loaded = null!;
        host.Load("Rules", scene =>
        {
            loaded = scene;
            RulesScene.Fill(scene);
        });
        while (All<StartCover>(loaded).Any())
            host.Step(1f / FramesPerSecond);
        Assert.Equal([], All<SpecialCar>(loaded).Where(static car => car.Car == Entity.Null).Select(static car => car.Object.Name));
        Assert.Equal(2, host.EntityWorld!.Entities.Query().All<TrafficPublicTag>().Count);
    }

    static Vector3 At(Scene scene, string sign) => All<WorldText>(scene).First(text => text.Text == sign).Transform.Position;

    /// <summary>
    /// Evaluated lazily: each enumeration walks the scene again, which is why a loop may ask
    /// repeatedly whether a component is still there.
    /// </summary>
    static IEnumerable<T> All<T>(Scene scene) where T : Component => scene.Roots.SelectMany(root => root.GetInChildren<T>());

    /// <summary>
    /// The reasons are bit flags, so a car gives way if either of the two bits is set, whatever
    /// else is.
    /// </summary>
    static bool GivesWay(Waiting waiting) =>
        (waiting.Reason & (ObstacleType.Intersect_3_OtherHasPriority | ObstacleType.Intersect_6_OtherHasPriority_Outside)) != 0;

    /// <summary>Whether a car near the sign has waited in this manner so far.</summary>
    static Func<bool> HasSeen(Vector3 sign, Func<Waiting, bool> isMeant)
    {
        var seen = false;
        return () => seen = seen || WaitingNear(sign).Any(isMeant);
    }

    /// <summary>
    /// Covers cars within 50 m of the sign. A car whose obstacle has no readable transform is
    /// skipped, since the direction of both is needed.
    /// </summary>
    static IEnumerable<Waiting> WaitingNear(Vector3 sign)
    {
        var entities = DefaultWorldUtils.EntityManager;
        foreach (var car in entities.Query().All<TrafficTag, TrafficObstacleComponent, LocalTransform>().ToArray())
        {
            var place = entities.Read<LocalTransform>(car);
            var obstacle = entities.Read<TrafficObstacleComponent>(car);
            if (Vector3.Distance(place.Position, sign) < 50 && entities.TryRead(obstacle.ObstacleEntity, out LocalTransform other))
                yield return new(car, obstacle.ObstacleEntity, place.Forward, other.Forward, obstacle.ObstacleType);
        }
    }

    /// <summary>Whether a car from a side road has given way to the main road so far, and none on the main road to a side road.</summary>
    static Func<bool> SideRoadsWait(Scene scene)
    {
        var sign = At(scene, "Priority road");
        var starts = new Dictionary<Entity, (int Path, Vector3 Forward)>();
        bool sideWaited = false, mainWaited = false;
        return () =>
        {
            foreach (var (car, at) in Cars())
            {
                // The direction is stored when a car is first seen on a path and replaced only
                // when its path changes, so turning along the path doesn't alter it. This must be
                // done for all cars before the waiting ones are judged, or the lookup in
                // IsOnMainRoad could fail.
                var path = Entities.Read<TrafficPathComponent>(car).CurrentGlobalPathIndex;
                if (!starts.TryGetValue(car, out var start) || start.Path != path)
                    starts[car] = (path, at.Forward);
            }
            foreach (var waiting in WaitingNear(sign).Where(GivesWay))
            {
                // The obstacle may be something other than a car, and then has no stored
                // direction.
                if (!starts.ContainsKey(waiting.Other))
                    continue;
                sideWaited |= !IsOnMainRoad(waiting.Car) && IsOnMainRoad(waiting.Other);
                mainWaited |= IsOnMainRoad(waiting.Car) && !IsOnMainRoad(waiting.Other);
            }
            // mainWaited is never reset: a single car on the main road that gives way to a side
            // road spoils the station for the rest of the run.
            return sideWaited && !mainWaited;
        };

        // Cars that turn don't face along the road from which they come, so the direction in which they started counts.
        bool IsOnMainRoad(Entity car) => MathF.Abs(starts[car].Forward.X) > 0.7f;
    }

    /// <summary>Whether a car had this component so far, and has driven away since.</summary>
    static Func<bool> StandsAndDrivesOn<T>(Vector3 sign)
    {
        var stood = new Dictionary<Entity, Vector3>();
        var seen = false;
        return () =>
        {
            foreach (var (car, at) in Cars())
                if (Near(sign, at.Position) && Entities.Has<T>(car) && Entities.Read<SpeedComponent>(car).Value < 0.1f)
                    stood[car] = at.Position;
            // Compares with the place where the car last stood. If it stood at X = 0, it counts at
            // X = 20, but not at 10, where it may only be moving up, nor beyond 40.
            return seen |= stood.Any(car =>
                Entities.TryRead(car.Key, out LocalTransform at) && Vector3.Distance(at.Position, car.Value) is > 15 and < 40);
        };
    }

    /// <summary>Other cars may start on the bus lane, and leave it within its first metres.</summary>
    static Func<bool> OnlyBusesIn(Scene scene)
    {
        const float beginning = 40;
        var lane = All<MeshRenderer>(scene).First(o => o.Object.Name == "Bus lane").Mesh!.Bounds;
        HashSet<Entity> buses = [], others = [], wrong = [];
        return () =>
        {
            foreach (var (car, at) in Cars())
            {
                // Traffic on this lane heads along -X, so the lane begins at Max.X. If it reached
                // from X = 0 to 200, cars would be judged from 0 to 160 only.
                if (at.Position.X < lane.Min.X || at.Position.X > lane.Max.X - beginning || at.Forward.X > -0.7f)
                    continue;
                var isBus = Entities.Has<TrafficPublicTag>(car);
                var side = at.Position.Z - lane.Center.Z;
                if (MathF.Abs(side) < 1)
                    (isBus ? buses : wrong).Add(car);
                // The lane beside it, whose middle lies 3.5 m towards -Z. Cars seen there show
                // that there was other traffic which kept out of the bus lane.
                if (MathF.Abs(side + 3.5f) < 1)
                    others.Add(car);
            }
            return buses.Count > 0 && others.Count > 2 && wrong.Count == 0;
        };
    }

    static Func<bool> Merges(Scene scene)
    {
        var ending = All<Path>(scene).First(path =>
            path is { PathConnectionType: PathConnectionType.PathPoint, SourceTrafficNode.TrafficNodeType: TrafficNodeType.Default });
        // Cars are caught in two windows, one 15 m after the start of the path that ends and one
        // 10 m past its end. Each is 6 m long, so at 50 frames a second a car would need more than
        // 300 m/s to jump over it. It must be seen in the first before the second counts.
        var start = ending.StartPosition + 15 * Vector3.UnitX;
        var end = ending.EndPosition + 10 * Vector3.UnitX;
        HashSet<Entity> came = [], merged = [];
        return () =>
        {
            foreach (var (car, at) in Cars())
            {
                if (MathF.Abs(at.Position.X - start.X) < 3 && MathF.Abs(at.Position.Z - start.Z) < 1)
                    came.Add(car);
                if (MathF.Abs(at.Position.X - end.X) < 3 && MathF.Abs(at.Position.Z - end.Z) < 1 && came.Contains(car))
                    merged.Add(car);
            }
            return merged.Count > 1;
        };
    }

    /// <summary>Whether a car has turned so far while the main light of its road had been red for some time.</summary>
    static Func<bool> TurnsWhileOthersWait()
    {
        // Goes up once for each path with a light of its own, so it counts frames only as long as
        // the scene has a single such path.
        var redFrames = 0;
        var seen = false;
        return () =>
        {
            foreach (var lane in Entities.Query().All<TrafficNodeComponent, LocalTransform>().ToArray())
                foreach (var path in Entities.Buffer<PathConnectionElement>(lane).AsSpan().ToArray())
                {
                    if (path.CustomLightEntity == Entity.Null)
                        continue;
                    redFrames = Entities.Read<LightHandlerComponent>(
                        Entities.Read<TrafficNodeComponent>(lane).LightEntity).State == LightState.Red
                        ? redFrames + 1
                        : 0;
                    var line = Entities.Read<LocalTransform>(lane).Position;
                    // More than 300 red frames in a row are needed, just over 6 s, which gives a
                    // car that crossed the line before the change time to get out of the range of
                    // 8 to 25 m.
                    seen |= redFrames > 6 * FramesPerSecond && Cars().Any(car =>
                        Entities.Read<TrafficPathComponent>(car.Car).CurrentGlobalPathIndex == path.GlobalPathIndex
                            && Vector3.Distance(car.At.Position, line) is > 8 and < 25);
                }
            return seen;
        };
    }

    /// <summary>The selected car stands until it is sent to a place, and then waits there.</summary>
    static Func<bool> GoesWhereItIsSent(Scene scene)
    {
        var selector = All<TrafficPathSelector>(scene).Single();
        var sign = At(scene, "Click a car, then a road");
        var sent = Entity.Null;
        var arrived = false;
        return () =>
        {
            if (arrived)
                return true;
            // Tried again in each frame until a car is found: with no match, FirstOrDefault gives
            // a default tuple, whose entity is Entity.Null.
            if (sent == Entity.Null
                && DefaultWorldUtils.DefaultWorld.Time.ElapsedTime > 5
                && Cars().FirstOrDefault(car =>
                    MathF.Abs(car.At.Position.X - sign.X) < 20 && sign.Z - car.At.Position.Z is > 8 and < 20).Car is var car
                && car != Entity.Null)
            {
                // The car has to be selected first, as SetFollowPath takes only the target and not
                // the car.
                selector.SelectEntity(sent = car);
                selector.SetFollowPath(sign + new Vector3(100, 0, -14));
            }
            arrived = sent != Entity.Null && selector.entityCustomPathService.GetStatus(sent) == PathStatus.Complete;
            if (arrived)
                selector.UnselectEntity(entityDestroyed: false);
            return arrived;
        };
    }

    static EntityManager Entities => DefaultWorldUtils.EntityManager;

    static IEnumerable<(Entity Car, LocalTransform At)> Cars() =>
        Entities.Query().All<TrafficTag, LocalTransform>().ToArray().Select(car => (car, Entities.Read<LocalTransform>(car)));

    /// <summary>
    /// Signs hang above the street, so their height is dropped to leave it out of the distance.
    /// </summary>
    static bool Near(Vector3 sign, Vector3 place) => Vector3.Distance(sign with { Y = 0 }, place) < 40;

    static Func<bool> PassesBrokenDownCar(Scene scene)
    {
        var wreck = All<HybridEntityRuntimeAuthoring>(scene).First(o => o.Object.Name == "Broken-down car").Transform;
        return Passes(() => (wreck.Position, wreck.Forward));
    }

    /// <summary>Whether two cars so far were close behind the obstacle, and later ahead of it.</summary>
    static Func<bool> Passes(Func<(Vector3 Place, Vector3 Forward)?> obstacle)
    {
        HashSet<Entity> behind = [], passed = [];
        return () =>
        {
            if (obstacle() is not var (place, forward))
                return false;
            var entities = DefaultWorldUtils.EntityManager;
            foreach (var car in entities.Query().All<TrafficTag, LocalTransform>().ToArray())
            {
                var at = entities.Read<LocalTransform>(car);
                // Signed distance along the obstacle's direction. If it stands at X = 100 and
                // faces +X, a car at 93 gives -7 and is behind, and at 106 gives 6 and has passed.
                var ahead = Vector3.Dot(at.Position - place, forward);
                // Facing within about 45 degrees of the obstacle's direction is required, so
                // oncoming cars don't count.
                if (Vector3.Distance(at.Position, place) > 20 || Vector3.Dot(at.Forward, forward) < 0.7f)
                    continue;
                if (ahead < -5)
                    behind.Add(car);
                if (ahead > 5 && behind.Contains(car))
                    passed.Add(car);
            }
            return passed.Count >= 2;
        };
    }
}
