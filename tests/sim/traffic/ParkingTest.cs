/*
 * Follows cars to a parking place for one car, through reserving it, switching off the engine, and
 * driving on or giving up. The constructor adds the configs and systems for this, builds a town
 * and turns the node at the end of its first street into the parking place. Tests put cars on that
 * street with AddCar, let them claim the place with Reserve or by driving there, and read the
 * owner through Holder. The place's capacity is 1 while it is free and 0 while it is taken. xUnit
 * makes a new instance for every test case, so none of this state passes from one to the next.
 */
using System.Numerics;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Sound;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using Xunit;
using Drive = Streethaul.Content.TrafficValues;

namespace Streethaul.Tests.Sim;

/// <summary>A parking place for one car lies at the end of a street, which continues behind it.</summary>
public class ParkingTest : IDisposable
{
    const int Second = 50;

    /// <summary>
    /// Parked cars leave by themselves after 5 to 6 seconds. Tests that need a car to stay longer
    /// replace this config in the running world.
    /// </summary>
    readonly TrafficWorld traffic = new(new TestTrafficValues
    {
        Parking = Drive.Parking with { ParkingIdleType = ParkingIdleType.TempIdleAndStart, IdleDuration = new(5, 6) },
    });
    /// <summary>
    /// The node at which the street ends, not a position. Its TrafficNodeCapacityComponent records
    /// both the free capacity and the car that holds it.
    /// </summary>
    readonly Entity place;
    readonly int street;

    public ParkingTest()
    {
        var settings = traffic.Entities.Create();
        traffic.Entities.Add(settings, new CarSharedDataConfigReference { Config = new CarSharedConfig() });
        traffic.Entities.Add(
            settings,
            new CarIgnitionConfigReference { Config = new() { EngineStartedPitchCurve = [0], EngineStartedVolumeCurve = [0] } });
        traffic.Entities.Add(settings, new CarStopEngineConfigReference { Config = new() });
        traffic.Entities.Add(settings, new SoundLevelConfigReference { Config = new() });
        Add<CarIgnitionStateSystem>();
        Add<TrafficIdleAtParkingNodeSystem>();
        Add<EnterParkingCarSystem>();
        Add<TrafficProcessEntereredTriggerTrafficNodeSystem>();
        Add<TrafficEnteringLinkedNodeEventSystem>();
        Add<TrafficCleanLinkedNodeSystem>();
        Add<TrafficAlignmentAtNodeSystem>();
        Add<TrafficEnableCustomMovementStateSystem>();
        Add<TrafficDisableCustomMovementStateSystem>();
        street = new TestTown(traffic, lit: false).Streets[0];
        place = traffic.NodesOfPaths.TryToGetConnectedNode(street);
        // The town's node becomes a parking place just by its type and a capacity of 1, so the
        // street still continues behind it.
        traffic.Entities.Write<TrafficNodeSettingsComponent>(place).TrafficNodeType = TrafficNodeType.Parking;
        traffic.Entities.Write<TrafficNodeCapacityComponent>(place).Capacity = 1;

        void Add<TSystem>() where TSystem : EntitySystem =>
            traffic.World.CreateAndAddSystemUnmanaged<TSystem>();
    }

    public void Dispose() => traffic.Dispose();

    [Fact]
    public void A_car_parks_on_its_place_with_the_engine_off_and_drives_on()
    {
        var car = AddCar(20);
        var goal = traffic.Entities.Read<LocalToWorld>(place).Position;
        float standing = 0, parked = 0;
        // Stays -1 until the engine is first off, so the checks on arrival run once. If the car
        // never parks, they are skipped, but then parked stays 0 and fails its range.
        var arrival = -1;
        for (var i = 0; i < 40 * Second; i++)
        {
            traffic.Step();
            // Parked means that the engine is off, not that the car stands still, since it also
            // stands with a running engine before and after.
            var isParked = !traffic.Entities.IsEnabled<CarEngineStartedTag>(car);
            if (isParked && arrival < 0)
            {
                arrival = i;
                Assert.True(Vector3.Distance(goal, TestCar.PlaceOf(traffic, car)) < 0.25f);
                Assert.Equal(0, traffic.Entities.Read<TrafficNodeCapacityComponent>(place).Capacity);
            }
            if (isParked)
                parked += TrafficWorld.FrameTime;
            if (traffic.Entities.Read<SpeedComponent>(car).Value == 0)
                standing += TrafficWorld.FrameTime;
        }
        // The idle time of 5 to 6 seconds, with some margin for the engine to start again.
        Assert.InRange(parked, 5, 7);
        // Counts frames with a speed of exactly 0, whatever the engine does, so the upper limit is
        // wider than that for the engine.
        Assert.InRange(standing, 5, 12);
        Assert.True(Vector3.Distance(goal, TestCar.PlaceOf(traffic, car)) > 20);
        // The place must be given back when the car leaves, or no other car could ever park there.
        Assert.Equal(1, traffic.Entities.Read<TrafficNodeCapacityComponent>(place).Capacity);
    }

    /// <summary>
    /// Out of view, cars with simulated wheels stop at once, without braking. So they used to stop before their places, in the way of cars
    /// in the street.
    /// </summary>
    [Fact]
    public void A_car_that_parks_out_of_view_gets_all_the_way_into_its_place()
    {
        // Replaces the whole config, so the short idle time from the field is gone too, and the
        // car is still there after 30 seconds. Without the alignment, it has to reach the place by
        // driving.
        traffic.Entities.Singleton<TrafficParkingConfigReference>().Config = new() { AligmentAtNode = false };
        traffic.Entities.Write<TrafficNodeSettingsComponent>(place).CustomAchieveDistance = 0.7f;
        var car = AddCar(20);
        traffic.Entities.Add<TrafficSceneMovementDisabled>(car);
        traffic.Step(30 * Second);
        Assert.Equal((car, false), (Holder, traffic.Entities.IsEnabled<HasDriverTag>(car)));
        // Asks for less than the 0.7 m set above, so a car that stops as soon as it is that near
        // doesn't pass.
        Assert.InRange(Vector3.Distance(traffic.Entities.Read<LocalToWorld>(place).Position, TestCar.PlaceOf(traffic, car)), 0, 0.3f);
    }

    /// <summary>A reservation must be released when a car is sent elsewhere, whichever system sends it.</summary>
    [Fact]
    public void A_parking_place_belongs_to_the_car_that_drives_there_or_stands_on_it()
    {
        var car = AddCar(20);
        Reserve(car);
        Assert.Equal(car, Holder);
        // An empty entity is enough, because what matters is that the destination is no longer the
        // parking place.
        var elsewhere = traffic.Entities.Create();
        traffic.Entities.Write<TrafficDestinationComponent>(car).DestinationNode = elsewhere;
        traffic.Step();
        // One step must suffice, and both the owner and the capacity must be reset.
        Assert.Equal((Entity.Null, 1), (Holder, traffic.Entities.Read<TrafficNodeCapacityComponent>(place).Capacity));

        // The destination has to be restored before reserving, or the place would be released
        // again as above.
        traffic.Entities.Write<TrafficDestinationComponent>(car).DestinationNode = place;
        Reserve(car);
        while (traffic.Entities.IsEnabled<CarEngineStartedTag>(car))
        {
            Assert.Equal(car, Holder);
            traffic.Step();
        }
        // Long enough for the driver to get out, but shorter than the idle time of at least 5
        // seconds, after which the car would leave.
        traffic.Step(3 * Second);
        Assert.Equal((car, false), (Holder, traffic.Entities.IsEnabled<HasDriverTag>(car)));
    }

    /// <summary>They would walk to and fro between places without cars.</summary>
    [Fact]
    public void People_no_longer_go_to_a_parked_car_that_was_removed()
    {
        var entities = traffic.Entities;
        var forPeople = entities.Create();
        entities.Add(forPeople, new NodeCapacityComponent { MaxAvailableCount = 1, CurrentCount = 1 });
        // Links the parking place to the node for people, whose availability then has to follow
        // the parked car.
        entities.Write<TrafficNodeCapacityComponent>(place).PedestrianNodeEntity = forPeople;
        var car = AddCar(20);
        Reserve(car);
        while (entities.IsEnabled<CarEngineStartedTag>(car))
            traffic.Step();
        Assert.True(entities.Read<NodeCapacityComponent>(forPeople).IsAvailable);
        entities.Destroy(car);
        // Nothing but the car's disappearance tells the systems that the place is empty, and they
        // have two frames to notice it.
        traffic.Step(2);
        Assert.False(entities.Read<NodeCapacityComponent>(forPeople).IsAvailable);
    }

    /// <summary>If the car stayed, its parking place would be reserved for good, and the car would block others.</summary>
    [Theory]
    [InlineData(TrafficIdleState.Parking, true)]
    [InlineData(TrafficIdleState.IdleNode, false)]
    public void A_car_that_is_pushed_off_its_parking_place_drives_away(TrafficIdleState pushedWhen, bool hasDriver)
    {
        var car = AddCar(20);
        // The two cases push the car at different moments: while the driver is still parking, and
        // when he has already left the car.
        while (!traffic.Entities.Read<TrafficStateComponent>(car).HasIdleState(pushedWhen))
            traffic.Step();
        Assert.Equal(hasDriver, traffic.Entities.IsEnabled<HasDriverTag>(car));
        // Moves the car 5 m along its own heading, well off its place, without changing its
        // destination or state.
        traffic.Entities.Write<LocalTransform>(car).Position += traffic.Entities.Read<LocalTransform>(car).Forward * 5;
        var pushedTo = TestCar.PlaceOf(traffic, car);
        traffic.Step(Second);
        Assert.Equal((Entity.Null, 1), (Holder, traffic.Entities.Read<TrafficNodeCapacityComponent>(place).Capacity));
        // The place is free after a second, but the car must also get out of the way, even where
        // it had no driver when it was pushed.
        traffic.Step(15 * Second);
        Assert.True(Vector3.Distance(pushedTo, TestCar.PlaceOf(traffic, car)) > 20);
    }

    /// <summary>The parked car was pushed a little into the street, and its driver hasn't returned.</summary>
    [Fact]
    public void A_parked_car_for_which_others_wait_drives_away()
    {
        // Restores the ordinary parking values in place of the short idle time, so the car doesn't
        // leave by itself. The check after 20 more seconds proves that before the second car
        // arrives.
        traffic.Entities.Singleton<TrafficParkingConfigReference>().Config = Drive.Parking;
        var parked = AddCar(20);
        while (traffic.Entities.IsEnabled<HasDriverTag>(parked))
            traffic.Step();
        traffic.Step(20 * Second);
        Assert.Equal((parked, false), (Holder, traffic.Entities.IsEnabled<HasDriverTag>(parked)));
        var next = AddCar(20);
        traffic.Step(40 * Second);
        // With a capacity of 1, the second car can hold the place only once the first has released
        // it.
        Assert.Equal(next, Holder);
        Assert.True(Vector3.Distance(TestCar.PlaceOf(traffic, next), TestCar.PlaceOf(traffic, parked)) > 20);
    }

    /// <summary>
    /// Drivers used to shunt to and fro before a place that they couldn't reach, or stood for minutes against a neighbour who wanted to
    /// leave.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_driver_who_cannot_reach_his_parking_place_gives_it_up_and_drives_on(bool hasReserved)
    {
        // The path behind the parking place is also made a neighbour of the street, which gives
        // the driver a way past the obstacle.
        var onwards = traffic.Graph.GetConnectedPaths(street)[0];
        traffic.Graph.AddNeighbourPath(street, onwards);
        var length = traffic.Graph.GetPathData(street).PathLength;
        // This car stands 5 m before the end of the street and doesn't move on. The driver under
        // test starts 11 m behind it.
        traffic.Entities.AddIdleState(traffic.AddCar(street, length - 5), TrafficIdleState.UserCreated);
        var car = AddCar(length - 16);
        if (hasReserved)
            Reserve(car);
        traffic.Step(10 * Second);
        // After 10 seconds he is still trying: a reservation is kept, and without one the place
        // remains free.
        Assert.Equal(hasReserved ? car : Entity.Null, Holder);
        traffic.Step(20 * Second);
        // After 30 seconds both cases must end alike, with the place free and the car on the path
        // behind it.
        Assert.Equal((Entity.Null, onwards), (Holder, traffic.Entities.Read<TrafficPathComponent>(car).CurrentGlobalPathIndex));
    }

    /// <summary>Drivers gave up as they returned to their place, backed up again, and shunted to and fro in the street.</summary>
    [Fact]
    public void A_driver_who_has_made_room_for_his_neighbour_still_parks()
    {
        traffic.Entities.Singleton<TrafficParkingConfigReference>().Config = Drive.Parking;
        traffic.Graph.AddNeighbourPath(street, traffic.Graph.GetConnectedPaths(street)[0]);
        var length = traffic.Graph.GetPathData(street).PathLength;
        // Stands 2 m before the end of the street, in the way of the car that starts 10 m behind
        // it and reserves the place.
        var neighbour = traffic.AddCar(street, length - 2);
        traffic.Entities.AddIdleState(neighbour, TrafficIdleState.UserCreated);
        var car = AddCar(length - 12);
        Reserve(car);
        // 39 * 50 / 2 = 975 frames, or 19.5 seconds. The multiplication comes first, so the
        // integer division loses nothing.
        traffic.Step(39 * Second / 2);
        traffic.Entities.Destroy(neighbour);
        // Puts the car 7 m back along its heading, as if it had reversed to let the neighbour out.
        // The time it has already spent waiting must not make it give up now.
        traffic.Entities.Write<LocalTransform>(car).Position -= traffic.Entities.Read<LocalTransform>(car).Forward * 7;
        traffic.Step(15 * Second);
        Assert.Equal((car, false), (Holder, traffic.Entities.IsEnabled<HasDriverTag>(car)));
    }

    [Fact]
    public void An_engine_takes_some_time_to_start_and_to_stop()
    {
        var car = AddCar(20);
        // Cars from AddCar have a running engine, so it must be switched off first, or there would
        // be nothing to wait for.
        traffic.Entities.SetEnabled<CarEngineStartedTag>(car, false);
        traffic.Entities.Write<CarIgnitionRequestData>(car).IgnitionRequest = IgnitionRequest.Ignite;
        traffic.Entities.SetEnabled<CarEngineProcessTag>(car, true);
        Assert.InRange(SecondsUntil(isRunning: true), 5.9f, 6.2f);
        // Must follow the successful start: with the engine already off, SecondsUntil would return
        // 0 and fail the range.
        InteractCarUtils.StopEngine(traffic.Entities, car, removeDriverAfter: true);
        Assert.InRange(SecondsUntil(isRunning: false), 1.4f, 1.7f);

        // Steps the world until the engine is in the given state and returns the simulated time,
        // so 300 frames give 6 seconds. It stops after 20 seconds, which lies outside both ranges,
        // so an engine that never changes fails the test instead of hanging it.
        float SecondsUntil(bool isRunning)
        {
            var frames = 0;
            while (traffic.Entities.IsEnabled<CarEngineStartedTag>(car) != isRunning && frames < 20 * Second)
            {
                traffic.Step();
                frames++;
            }
            return frames * TrafficWorld.FrameTime;
        }
    }

    /// <summary>
    /// Read anew from the node at each use, so it shows the state after the latest step.
    /// Entity.Null means that nobody has reserved the place.
    /// </summary>
    Entity Holder => traffic.Entities.Read<TrafficNodeCapacityComponent>(place).CarEntity;

    /// <summary>
    /// Marks the car as having entered the trigger of its destination node, and steps once so that
    /// the systems act on it. The car must be bound for the parking place, and one frame passes
    /// with each call.
    /// </summary>
    void Reserve(Entity car)
    {
        traffic.Entities.SetEnabled<TrafficEnteringTriggerNodeTag>(car, true);
        traffic.Step();
    }

    /// <summary>
    /// Puts a car on the street, the given distance from its start, with the components for engine
    /// and sound that this test needs. The tags are added disabled, so that they can be switched on
    /// later without changing which components the car has.
    /// </summary>
    Entity AddCar(float metres)
    {
        var car = traffic.AddCar(street, metres);
        traffic.Entities.Add<CarSoundData>(car);
        traffic.Entities.Add<CarIgnitionData>(car);
        traffic.Entities.Add<CarIgnitionRequestData>(car);
        traffic.Entities.AddDisabled<CarUpdateSound>(car);
        traffic.Entities.AddDisabled<CarEngineProcessTag>(car);
        traffic.Entities.AddDisabled<CarCustomEnginePitchTag>(car);
        return car;
    }
}
