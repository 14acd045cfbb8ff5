using System.Numerics;
using Streethaul.App;
using Streethaul.Content;
using Streethaul.Content.Samples;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Samples.Demos.CustomRoads;
using Streethaul.Sim.Traffic;
using Streethaul.Splines;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>The old town, whose streets are loaded from a file.</summary>
public sealed class CustomRoadsTest : IDisposable
{
    const float FrameSeconds = 0.02f;

    readonly Host host = new() { Random = new SeededRandom(3), IsRepeatable = true };

    [Fact]
    public void Cars_reach_every_street_within_five_minutes()
    {
        Load();
        var unseen = host.FindAll<PackRoadDataLoader>().Single().savedRoads!.allRoads.ConvertAll(MiddleOf);
        var cars = host.EntityWorld!.Entities.Query().All<TrafficTag, LocalTransform>();
        Assert.InRange(cars.Count, 40, 80); // with trailers
        for (var second = 0; second < 300 && unseen.Count > 0; second++)
        {
            host.StepFor(1);
            foreach (var car in cars.ToArray())
            {
                var place = host.EntityWorld.Entities.Read<LocalTransform>(car).Position;
                unseen.RemoveAll(street => Vector3.DistanceSquared(street, place with { Y = 0 }) < 10 * 10);
            }
        }
        Assert.Empty(unseen);
        Assert.Empty(host.LogLines.Errors);
    }

    /// <summary>
    /// In sharp bends, cars cut into the oncoming lane and hit each other. Where a street ended, cars with trailers could not turn round.
    /// </summary>
    [Fact]
    public void No_street_ends_or_bends_sharply()
    {
        Load();
        var lines = host.FindAll<PackRoadDataLoader>().Single().savedRoads!.allRoads
            .ConvertAll(static road => road.roadX.Zip(road.roadZ, static (x, z) => new Vector3(x, 0, z)).ToArray());
        foreach (var line in lines)
        {
            foreach (var end in (Vector3[])[line[0], line[^1]])
                Assert.Contains(lines, other => other != line && other.Contains(end));
            for (var i = 2; i < line.Length; i++)
            {
                var before = Vector3.Normalize(line[i - 1] - line[i - 2]);
                Assert.InRange(Vector3.Dot(before, Vector3.Normalize(line[i] - line[i - 1])), 0.9f, 1.001f);
            }
        }
    }

    /// <summary>Where two streets meet at a sharp angle, people used to turn the corner among the cars, and jams followed.</summary>
    [Fact]
    public void People_turn_every_corner_on_the_pavement()
    {
        Load();
        var streets = new CentreLines();
        foreach (var road in host.FindAll<PackRoadDataLoader>().Single().savedRoads!.allRoads)
            streets.Add(road.Points);
        var entities = host.EntityWorld!.Entities;
        var nodes = entities.Query().Present<NodeSettingsComponent, LocalToWorld>().ToArray();
        Assert.InRange(nodes.Length, 500, 5000);
        Assert.All(nodes, node =>
            Assert.InRange(streets.DistanceTo(entities.Read<LocalToWorld>(node).Position, limit: 10), StreetPieces.HalfAsphalt - 0.1f, 10));
    }

    /// <summary>
    /// Few places in this town are out of view. Too few people used to return there, and later all of them, who crowded there for minutes.
    /// </summary>
    [Fact]
    public void The_town_fills_again_after_all_people_were_removed()
    {
        Load();
        var people = host.EntityWorld!.Entities.Query().All<PedestrianMovementSettings>();
        var (atFirst, fullest) = (people.Count, MostInOneBlock());
        host.EntityWorld.GetOrCreate<PedestrianCleanerSystem>().Clear();
        host.StepFor(0.2f);
        Assert.InRange(people.Count, 0, atFirst / 2);
        host.StepFor(20);
        Assert.InRange(people.Count, atFirst * 0.95f, atFirst);
        Assert.InRange(MostInOneBlock(), 0, 2 * fullest);

        int MostInOneBlock()
        {
            const float size = 40; // metres
            return people.ToArray()
                .Select(person => host.EntityWorld!.Entities.Read<LocalTransform>(person).Position / size)
                .CountBy(static place => ((int)place.X, (int)place.Z))
                .Max(static block => block.Value);
        }
    }

    /// <summary>
    /// Everybody used to return to the one corner that was out of view. People crowded there for minutes, and cars got stuck.
    /// </summary>
    [Fact]
    public void People_and_cars_stay_in_the_town_while_the_camera_flies_far_away()
    {
        Load();
        var entities = host.EntityWorld!.Entities;
        Entity[] all =
        [
            .. entities.Query().All<PedestrianMovementSettings>().ToArray(),
            .. entities.Query().All<TrafficTag>().ToArray(),
        ];
        Camera.Main!.Transform.Position += new Vector3(900, 0, 0);
        host.StepFor(5);
        Assert.InRange(all.Count(entities.Exists), all.Length * 0.95f, all.Length);
    }

    [Fact]
    public void The_player_can_drive_a_car()
    {
        Load();
        var car = host.FindAll<MarketCars>().Single().Car;
        var start = PlaceOf(car);
        host.Input.Post(InputEvent.KeyDown(Key.E));
        host.Input.Post(InputEvent.KeyDown(Key.W));
        host.StepFor(2);

        // The player goes on with a gamepad.
        host.Input.Post(InputEvent.KeyUp(Key.W));
        host.Input.Post(InputEvent.Axis(1, GamepadAxis.LeftY, 1));
        host.StepFor(2);
        Assert.InRange(Vector3.Distance(PlaceOf(car), start), 15, 60);
        Assert.Empty(host.LogLines.Errors);
    }

    Vector3 PlaceOf(Entity car) => host.EntityWorld!.Entities.Read<LocalTransform>(car).Position;

    void Load()
    {
        StartScenes.Define(host);
        host.Load("custom-roads");
        // A worker thread prepares the roads, which takes longer on a busy machine.
        for (var wait = 0; wait < 1000 && host.FindAll<LateRoadsBootstrap>().Single().Progress < 1; wait++)
        {
            Thread.Sleep(1);
            host.Step(FrameSeconds);
        }
        host.StepFor(1);
    }

    /// <summary>The middle of a segment halfway along the road.</summary>
    static Vector3 MiddleOf(PackedRoad road)
    {
        var i = road.roadX.Count / 2;
        return new Vector3(road.roadX[i - 1] + road.roadX[i], 0, road.roadZ[i - 1] + road.roadZ[i]) / 2;
    }

    public void Dispose() => host.Dispose();
}
