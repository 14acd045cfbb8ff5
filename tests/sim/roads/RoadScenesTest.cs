/*
 * Runs whole scenes in simulated time and watches the cars and road entities in them. Load sets a
 * scene up and lets it run for a second; the tests then step the host themselves or wait with
 * RunUntil. Cars are looked up anew after each step, since they come and go with the roads.
 */
using System.Numerics;
using Streethaul.App;
using Streethaul.Content;
using Streethaul.Driving;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Roads.Runtime;
using Streethaul.Sim.Traffic;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>The demo scenes with junctions, and with roads from files.</summary>
public sealed class RoadScenesTest : IDisposable
{
    /// <summary>
    /// Seconds of simulated time, compared with the time a car has stayed within 3 metres of one
    /// place.
    /// </summary>
    const float LongestStop = 90;

    /// <summary>
    /// The seed and the repeatable mode are set before a scene is loaded, so that a failure can be
    /// reproduced.
    /// </summary>
    readonly Host host = new() { Random = new SeededRandom(3), IsRepeatable = true };

    EntityManager Entities => host.EntityWorld!.Entities;
    Vector3[] Cars => [.. Entities.Query().All<TrafficTag, LocalTransform>().Off<PooledEventTag>().ToArray().Select(PlaceOf)];

    [Fact]
    public void Cars_pass_every_junction_and_none_waits_for_ever()
    {
        Load("crossroads");
        Assert.Empty(host.LogLines.Of(LogLevel.Warning));
        var graph = Entities.Singleton<PathGraphSystem.Singleton>();
        Assert.All(Enumerable.Range(0, graph.allPaths.Count), path => Assert.NotEqual(0, graph.GetConnectedByPaths(path).Length));
        // The middles of all junctions with more than two nodes, each the mean of its nodes'
        // positions. A middle is struck off once a car comes within 10 metres, and none may be
        // left at the end.
        var unseen = host.FindAll<TrafficLightCrossroad>().Where(junction => junction.TrafficNodes.Count > 2)
            .Select(junction => junction.TrafficNodes.Aggregate(Vector3.Zero, (sum, node) => sum + node.Transform.Position)
                / junction.TrafficNodes.Count).ToList();
        // Without enough junctions the check at the end would pass without showing anything.
        Assert.True(unseen.Count > 10);
        var stops = new Dictionary<Entity, (Vector3 Place, float Since)>();
        for (float time = 0; time < 240; time++)
        {
            host.StepFor(1);
            foreach (var car in Entities.Query().All<TrafficTag, LocalTransform>().Off<PooledEventTag>().ToArray())
            {
                var place = PlaceOf(car);
                unseen.RemoveAll(junction => Vector3.Distance(junction, place) < 10);
                // The entry is renewed only when the car is more than 3 metres from the noted
                // place, so creeping forward in a queue still counts as standing. A car noted at
                // second 40 fails at second 130 if it has not got further.
                if (!stops.TryGetValue(car, out var stop) || Vector3.Distance(stop.Place, place) > 3)
                    stops[car] = (place, time);
                else
                    Assert.True(time - stop.Since < LongestStop, $"A car stands at {place}");
            }
        }
        Assert.Empty(unseen);
        Assert.Empty(host.LogLines.Errors);
    }

    /// <summary>A car that starts in a bend has its next waypoint beside it, and used to turn towards it while standing.</summary>
    [Fact]
    public void No_car_turns_while_it_stands()
    {
        const float frame = 0.02f; // seconds
        const float almostStanding = 0.4f; // metres per second
        // A turn of 60 degrees a second is 1.2 degrees in a frame of 0.02 seconds. A larger angle
        // has a smaller cosine, so the product of both directions must stay above this one.
        var leastCosine = MathF.Cos(float.DegreesToRadians(60) * frame);
        Load("crossroads");
        var places = new Dictionary<Entity, LocalTransform>();
        for (float time = 0; time < 60; time += frame)
        {
            host.Step(frame);
            foreach (var car in Entities.Query().All<TrafficTag, LocalTransform>().Off<PooledEventTag>().ToArray())
            {
                var now = Entities.Read<LocalTransform>(car);
                // At 0.4 metres per second a car covers 0.008 metres in a frame; with less than
                // that it counts as standing.
                if (places.TryGetValue(car, out var before) && Vector3.Distance(before.Position, now.Position) < almostStanding * frame)
                    Assert.True(Vector3.Dot(before.Forward, now.Forward) > leastCosine, $"A car turns on the spot at {now.Position}");
                places[car] = now;
            }
        }
    }

    [Fact]
    public void Streets_from_files_are_loaded_and_removed_with_their_traffic()
    {
        Load("road-files");
        var quarters = host.FindAll<QuartersOnRequest>().Single();
        RunUntil(() => Cars.Length > 20);
        Assert.Contains(Cars, IsNorthWest);

        quarters.Wanted[0] = false;
        RunUntil(() => !Cars.Any(IsNorthWest));
        quarters.Wanted[0] = true;
        RunUntil(() => Cars.Any(IsNorthWest));

        quarters.WantsAllRemoved = true;
        RunUntil(() => Cars.Length == 0);
        // The nodes of the roads must be gone as well, not just the cars on them.
        Assert.Equal(0, Entities.Query().Present<TrafficNodeComponent>().Count);
        quarters.WantsAllRemoved = false;
        RunUntil(() => Cars.Length > 20);

        // Without a menu, all files are loaded and removed together.
        RunUntil(() => quarters.IsDone);
        // From here on the test works the files itself. It has waited for IsDone first, so that no
        // change begun by the switches is still under way.
        quarters.Enabled = false;
        var files = quarters.files;
        files.trafficTileIndex = files.maxIndex;
        files.KillAllTraffic();
        RunUntil(() => files.tileGeneratedTrafficPaths.Count == 0 && Cars.Length == 0);
        host.StepFor(3);
        // Both indices are back at 0 before loading, after trafficTileIndex was put to the end for
        // the removal. All is loaded when four tiles have their paths.
        files.roadDataIndex = files.trafficTileIndex = 0;
        files.LoadAll();
        RunUntil(() => files.tileGeneratedTrafficPaths.Count == 4 && Cars.Length > 20);
        Assert.Empty(host.LogLines.Errors);

        static bool IsNorthWest(Vector3 place) => place.X < 660 && place.Z > 680;
    }

    /// <summary>Some tiles also bring streets of a broken map, which overlap the intact ones.</summary>
    [Fact]
    public void No_component_refers_to_a_removed_road_or_car()
    {
        Load("road-files");
        RunUntil(() => Cars.Length > 20);
        var quarters = host.FindAll<QuartersOnRequest>().Single();
        var roads = host.Service<ITrafficRoads>()!;
        List<RoadSceneUtils.RawPathData> streets =
            [.. quarters.files.savedRoads!.allRoads.Select(road => new RoadSceneUtils.RawPathData(road.Points))];
        var random = new Random(4);
        object? broken = null;
        // Changes 0, 4, 8 and so on replace the broken streets, and the three after each switch a
        // random quarter on or off. Both loaders must have finished before the next change begins.
        for (var change = 0; change < 20; change++)
        {
            RunUntil(() => quarters.IsDone && !roads.InProgress);
            if (change % 4 > 0)
                quarters.Wanted[random.Next(4)] ^= true;
            else
            {
                // The object returned by CreateRoads is the key for removing those roads, so it is
                // kept until the next replacement.
                if (broken is not null)
                    roads.RemoveRoads(broken);
                broken =
                    roads.CreateRoads(() => new TrafficStreets([.. DamagedStreets.From(streets, change).Select(line => line.Waypoints)]));
            }
            // Waits from 0 to nearly 2 seconds, so links are also checked while roads are still
            // being built or removed, not only once all is settled.
            host.StepFor(random.NextSingle() * 2);
            Assert.Equal([], DeadLinks.In(Entities));
        }
        Assert.Empty(host.LogLines.Errors);
    }

    Vector3 PlaceOf(Entity car) => Entities.Read<LocalTransform>(car).Position;

    void Load(string scene)
    {
        StartScenes.Define(host);
        host.Load(scene);
        host.StepFor(1);
    }

    /// <summary>
    /// Tests the condition before each second, so nothing is stepped if it already holds. It gives
    /// up after 120 simulated seconds, and the last check then fails the test.
    /// </summary>
    void RunUntil(Func<bool> condition)
    {
        for (var second = 0; second < 120 && !condition(); second++)
            host.StepFor(1);
        Assert.True(condition());
    }

    /// <summary>
    /// xUnit calls this after each test, and each test has its own instance and so its own host.
    /// </summary>
    public void Dispose() => host.Dispose();
}
