/*
 * Runs transit scenes in steps of 0.02 for minutes of simulated time and judges buses and a
 * shuttle by what their entities show from frame to frame. Passengers are not followed into a
 * vehicle: a change in its free seats tells that somebody got out or in. A stop counts as visited
 * while the vehicle has the idle component. The tests collect such observations during the run and
 * check them at the end against ranges, since the exact course depends on the traffic. Entities
 * reads the default world, so a scene has to be loaded before it is used.
 */
using System.Numerics;
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using Xunit;
using EntityType = Streethaul.Sim.Traffic.EntityType;

namespace Streethaul.Tests.Sim;

public class BusLineTest
{
    readonly Host host = new() { Random = new Random(3), IsRepeatable = true };

    static EntityManager Entities => DefaultWorldUtils.EntityManager;

    [Theory]
    [InlineData(EntityType.HybridEntityScenePhysics)]
    [InlineData(EntityType.PureEntityCustomPhysics)]
    public void Buses_follow_their_line_and_let_passengers_out_and_in_at_every_stop(EntityType type)
    {
        host.Load("transit", scene => TransitScene.Fill(scene, type));
        var buses = Entities.Query().All<TrafficPublicTag, TrafficFixedRouteComponent>().None<TrainTag>();
        var people = Entities.Query().All<DestinationComponent, AliveTag>();
        // The seconds of repeated visits to a stop by the same bus add up under one key.
        var stays = new Dictionary<(Entity Bus, Entity Stop), float>();
        var free = new Dictionary<Entity, int>();
        var laneChanges = new Dictionary<Entity, List<Vector3>>();
        var changing = new HashSet<Entity>();
        int gotOut = 0, gotIn = 0;
        var (called, turnedAway) = (new HashSet<Entity>(), 0);
        // 50 frames make a second, so this runs for 420 seconds.
        for (var frame = 0; frame < 50 * 420; frame++)
        {
            host.Step(0.02f);
            foreach (var person in people.ToArray())
                if (Entities.Has<VehicleLinkComponent>(Entities.Read<DestinationComponent>(person).DestinationNode))
                    called.Add(person);
                else if (called.Remove(person))
                    turnedAway++;
            foreach (var bus in buses.ToArray())
            {
                var seats = Entities.Read<CarCapacityComponent>(bus).AvailableCapacity;
                // A bus seen for the first time is compared with itself, which gives 0. Later,
                // going from 10 free seats to 12 gives 2 who got out, and from 12 to 9 gives -3,
                // which adds 3 to those who got in.
                var change = seats - free.GetValueOrDefault(bus, seats);
                free[bus] = seats;
                var starts = laneChanges.GetValueOrDefault(bus) ?? (laneChanges[bus] = []);
                // A bus beside another car waits before it changes lanes, and starts only once.
                var changesLane = Entities.IsEnabled<TrafficChangingLaneEventTag>(bus) || Entities.Has<TrafficWaitForChangeLaneTag>(bus);
                // Only the first frame of a lane change is recorded; the set remembers the bus
                // until both signs of the change are gone.
                if (changesLane && !changing.Contains(bus))
                    starts.Add(Entities.Read<LocalTransform>(bus).Position);
                if (changesLane)
                    changing.Add(bus);
                else
                    changing.Remove(bus);
                if (change > 0)
                    gotOut += change;
                else
                    gotIn -= change;
                // The idle component can be there without a stop, so frames with a null node are
                // left out.
                if (Entities.TryRead(bus, out TrafficPublicIdleComponent stop) && stop.NodeEntity != Entity.Null)
                    stays[(bus, stop.NodeEntity)] = stays.GetValueOrDefault((bus, stop.NodeEntity)) + 0.02f;
            }
        }
        Assert.Equal(2, buses.Count);
        Assert.Equal(3, stays.Keys.Select(stay => stay.Stop).Distinct().Count());
        // A bus need not reach all three stops in the time, but it has to reach at least two.
        Assert.All(stays.Keys.CountBy(stay => stay.Bus), bus => Assert.InRange(bus.Value, 2, 3));
        Assert.All(stays.Values, seconds => Assert.InRange(seconds, 6, 120));
        // On the avenue buses change once a lap from the left lane to the right one, and only where their line says so.
        Assert.All(laneChanges.Values, starts => Assert.InRange(starts.Count, 1, 4));
        // X has to lie within 3 of 674, wherever along the avenue the change begins.
        Assert.All(laneChanges.Values.SelectMany(starts => starts), start => Assert.Equal(674, start.X, 3f));
        Assert.InRange(gotOut, 5, 200);
        Assert.InRange(gotIn, 3, 200);
        Assert.InRange(turnedAway, 0, 2);
        Assert.Equal([], host.LogLines.Errors);
    }

    /// <summary>The bus turns round behind every stop, so it drives along each street in both directions, and along one twice.</summary>
    [Fact]
    public void A_bus_returns_to_its_first_stop_between_the_others_and_touches_no_light_post_on_its_turns()
    {
        host.Load("Town", scene =>
        {
            var town = new Town(scene);
            town.Crossroad(0, 0);
            var south = town.BusStop(0, -60, yaw: 0);
            var west = town.BusStop(-60, 0, yaw: 270);
            var north = town.BusStop(0, 60, yaw: 0);
            town.Finish();
            // The southern stop is listed twice, so a full lap reads south, west, south, north.
            town.Transit.BusLine(buses: 1, south.Stop, west.Stop, south.Stop, north.Stop);
            TownCity.Add(town, TownScene.AddCamera(scene), new(Visible: 350, Farthest: 500, Cars: 0, CarsAtOnce: 0), forEachNode: 0);
        });
        Vector3[] posts = [.. host.FindAll<TrafficLightObject>().Select(post => post.Transform.Position)];
        var buses = Entities.Query().All<TrafficPublicTag, TrafficFixedRouteComponent>();
        var stops = "";
        var touched = new HashSet<Vector3>();
        for (var frame = 0; frame < 50 * 400; frame++)
        {
            host.Step(0.02f);
            // Frames in which there is not exactly one bus are skipped, such as those before it
            // has been spawned.
            if (buses.ToArray() is not [var bus])
                continue;
            // A bus stands at a stop for many frames, so a letter is added only if it differs from
            // the last one.
            if (Entities.TryRead(bus, out TrafficPublicIdleComponent stop) && stop.NodeEntity != Entity.Null
                && SideOf(stop.NodeEntity) is var side && !stops.EndsWith(side))
                stops += side;
            touched.UnionWith(posts.Where(post => Touches(bus, post)));
        }
        Assert.Equal(12, posts.Length);
        Assert.Equal([], touched);
        Assert.InRange(stops.Length, 4, 12);
        // The stops seen have to be an unbroken piece of the repeated lap. The lap may begin at
        // any of its four places: even 12 letters from the fourth one end at the 15th of the 16.
        Assert.Contains(stops, "SWSNSWSNSWSNSWSN");

        static char SideOf(Entity stop)
        {
            // The usual place of a town is subtracted to get back to the coordinates used above.
            // West is tested first, because the western stop lies near Z = 0 and the sign of Z
            // says nothing about it.
            var place = Entities.Read<LocalToWorld>(stop).Position - Town.UsualPlace;
            return place.X < -20 ? 'W' : place.Z < 0 ? 'S' : 'N';
        }

        // Measures the post along the bus's own right and forward axes, so the test holds at any
        // angle of a turn. Height is ignored. With a half width of 1.2, a post closer than 1.3 to
        // the middle line counts, if it is also within the length.
        static bool Touches(Entity bus, Vector3 post)
        {
            const float radius = 0.1f;
            ref readonly var place = ref Entities.Read<LocalTransform>(bus);
            Vector3 half = Entities.Read<BoundsComponent>(bus).Extents, offset = post - place.Position;
            return MathF.Abs(Vector3.Dot(offset, place.Right)) < half.X + radius
                && MathF.Abs(Vector3.Dot(offset, place.Forward)) < half.Z + radius;
        }
    }

    [Fact]
    public void One_more_bus_is_spawned_on_request_although_its_line_has_enough()
    {
        host.Load("transit", scene => TransitScene.Fill(scene, EntityType.PureEntityCustomPhysics));
        var buses = Entities.Query().All<TrafficPublicTag, TrafficFixedRouteComponent>().None<TrainTag>();
        host.StepFor(60);
        // The line has settled at two buses before the request, so the third one comes from
        // ForceSpawn.
        Assert.Equal(2, buses.Count);
        host.EntityWorld!.Find<TrafficPublicSpawnerSystem>()!.ForceSpawn(3);
        host.StepFor(10);
        Assert.Equal(3, buses.Count);
    }

    [Fact]
    public void A_bus_that_replaces_another_appears_where_the_player_does_not_see_it()
    {
        host.Load("transit", scene => TransitScene.Fill(scene, EntityType.PureEntityCustomPhysics));
        var buses = Entities.Query().All<TrafficPublicTag, TrafficFixedRouteComponent>().None<TrainTag>();
        host.StepFor(60);
        for (var replaced = 0; replaced < 5; replaced++)
        {
            // This list still holds the bus that is destroyed next, so Except leaves just the
            // newcomer.
            var others = buses.ToArray();
            PoolEntityUtils.DestroyEntity(Entities, others[0]);
            host.StepFor(0.1f);
            // Stops in the frame in which the second bus is there, so that it is judged close to
            // where it appeared. If none comes within 500 frames, Assert.Single fails.
            for (var frame = 0; frame < 500 && buses.Count < 2; frame++)
                host.Step(0.02f);
            var added = Assert.Single(buses.ToArray().Except(others));
            var place = Entities.Read<LocalTransform>(added);
            Assert.False(new PlayersSight(host).Notices(place.Position, place.Forward, Entities.Read<BoundsComponent>(added).Extents));
        }
    }

    /// <summary>The shuttle follows no line: a script moves it, and its station makes it stop.</summary>
    [Fact]
    public void The_shuttle_lets_passengers_out_and_in_at_every_stop()
    {
        host.Load("transit", scene => TransitScene.Fill(scene, EntityType.HybridEntityScenePhysics));
        // A value of -1 for the seats means that none have been read yet, so the first reading
        // counts nobody.
        int departures = 0, gotOut = 0, gotIn = 0, seats = -1;
        float standing = 0, speed = 0;
        host.FindAll<TrainStation>().Single().TrainCompleted += _ => departures++;
        var driver = host.FindAll<ShuttleDriver>().Single();
        for (var frame = 0; frame < 50 * 240; frame++)
        {
            var before = driver.Transform.Position;
            host.Step(0.02f);
            var shuttle = driver.Get<IHybridEntityRef>()!.RelatedEntity;
            var free = Entities.Read<CarCapacityComponent>(shuttle).AvailableCapacity;
            if (seats >= 0 && free > seats)
                gotOut += free - seats;
            else if (seats >= 0)
                gotIn += seats - free;
            seats = free;
            if (!Entities.Has<TrafficPublicIdleComponent>(shuttle))
                continue;
            standing += 0.02f;
            // This is the longest way covered in one frame while the shuttle is idle, not a speed
            // per second; it has to stay at 0, so that nobody boards a moving shuttle.
            speed = MathF.Max(speed, Vector3.Distance(before, driver.Transform.Position));
        }
        Assert.InRange(departures, 4, 9);
        // The total is compared with the number of departures: 5 of them allow 30 to 225 seconds
        // of standing.
        Assert.InRange(standing, 6 * departures, 45 * departures);
        Assert.Equal(0, speed, 0.001f);
        Assert.InRange(gotOut, 3, 100);
        Assert.InRange(gotIn, 1, 100);
        Assert.Equal([], host.LogLines.Errors);
    }
}
