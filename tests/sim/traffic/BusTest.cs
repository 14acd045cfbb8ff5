/*
 * Drives a simulated bus round a small test town and checks how it stops, takes passengers, waits
 * for missing roads and gives back what it holds when removed. xUnit creates the class anew for
 * each test case, so the constructor builds a fresh world with route, stop, waiting place and bus,
 * and Dispose ends it. The tests change components by hand, step the world by frames and read the
 * result from components. Two entities carry the state of a stop: the traffic node counts its free
 * places, and the waiting place holds the queue and the tag that is enabled while passengers are
 * called.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>A bus drives round a block, with a stop at the end of its first street.</summary>
public class BusTest : IDisposable
{
    /// <summary>
    /// Second is a number of frames, so 40 * Second means 2000 steps. SecondsAtStop is the idle
    /// time given to the bus; the measured stay is longer.
    /// </summary>
    const int Second = 50, SecondsAtStop = 8;

    readonly TrafficWorld traffic = new();
    readonly TestRoute route;
    readonly Entity stop, bus, waitingPlace;

    /// <summary>
    /// The order matters: the route and the stop need the street, the waiting place copies its
    /// position from the stop, and the bus needs both the route and the waiting place, which serves
    /// as its door.
    /// </summary>
    public BusTest()
    {
        Add<TrafficFixedRouteSwitchTargetNodeSystem>();
        Add<TrafficFixedRouteChangeLaneReachedSystem>();
        Add<TrafficPublicIdleSystem>();
        Add<TrafficProcessEntereredTriggerTrafficNodeSystem>();
        Add<TrafficEnteringLinkedNodeEventSystem>();
        Add<TrafficAlignmentAtNodeSystem>();
        Add<TrafficEnableCustomMovementStateSystem>();
        Add<TrafficDisableCustomMovementStateSystem>();
        Add<QueueWaitSystem>();
        Add<TrafficPublicStationCleanupSystem>();
        Add<TrafficPublicRouteCleanerSystem>();
        Add<TrafficCleanLinkedNodeSystem>();
        traffic.Entities.Add(traffic.Entities.Create(), new CarSharedDataConfigReference { Config = new CarSharedConfig() });

        var street = new TestTown(traffic, columns: 2, rows: 2, lit: false).Streets[0];
        route = new TestRoute(traffic, street);
        stop = traffic.NodesOfPaths.TryToGetConnectedNode(street);
        traffic.Entities.Write<TrafficNodeSettingsComponent>(stop).TrafficNodeType = TrafficNodeType.TrafficPublicStop;
        // There is room for one vehicle: the tests read 1 as free and 0 as taken.
        traffic.Entities.Write<TrafficNodeCapacityComponent>(stop).Capacity = 1;
        waitingPlace = AddWaitingPlace();
        bus = AddBus(street);

        void Add<TSystem>() where TSystem : EntitySystem =>
            traffic.World.CreateAndAddSystemUnmanaged<TSystem>();
    }

    public void Dispose() => traffic.Dispose();

    [Fact]
    public void A_bus_drives_its_laps_and_stops_at_its_stop_each_time()
    {
        // Each entry is the length of one stay in seconds, summed up frame by frame.
        List<float> stops = [];
        var visited = new HashSet<int>();
        for (var i = 0; i < 200 * Second; i++)
        {
            traffic.Step();
            visited.Add(traffic.Entities.Read<TrafficPathComponent>(bus).CurrentGlobalPathIndex);
            var isAtStop = traffic.Entities.Read<TrafficStateComponent>(bus).HasIdleState(TrafficIdleState.PublicTransportStop);
            if (!isAtStop)
                continue;
            // A stay begins in a frame in which the bus idles at the stop while its station state
            // is still Default. The check for an empty list makes sure that there is an entry to
            // add to, even if the first idle frame seen has another state.
            if (traffic.Entities.Read<TrafficPublicIdleComponent>(bus).StationState == StationState.Default || stops.Count == 0)
                stops.Add(0);
            stops[^1] += TrafficWorld.FrameTime;
        }
        // Both sides are sorted because a set has no useful order. The bus must have been on every
        // path of the route and on no other.
        Assert.Equal(route.Paths.Order(), visited.Order());
        Assert.InRange(stops.Count, 3, 8);
        // Each stay must last 9 to 12 seconds. The last one is left out because the run may end in
        // the middle of it.
        Assert.All(stops.SkipLast(1), seconds => Assert.InRange(seconds, SecondsAtStop + 1, SecondsAtStop + 4));
        // The bus may or may not be at the stop when the run ends, so 0 and 1 are both right. A
        // place released twice would show as 2.
        Assert.InRange(traffic.Entities.Read<TrafficNodeCapacityComponent>(stop).Capacity, 0, 1);
    }

    [Fact]
    public void A_bus_waits_at_the_end_of_its_lane_until_the_roads_ahead_are_loaded()
    {
        var street = route.Paths[2];
        var ahead = traffic.NodesOfPaths.TryToGetConnectedNode(route.Paths[3]);
        var settings = traffic.Entities.Read<TrafficNodeSettingsComponent>(ahead);
        // Without its settings the node counts as not loaded. They are kept in a variable, so that
        // the same values can be put back later.
        traffic.Entities.Remove<TrafficNodeSettingsComponent>(ahead);
        for (var i = 0; i < 60 * Second && !traffic.Entities.Has<TrafficNoTargetTag>(bus); i++)
            traffic.Step();
        // One more second lets the bus come to rest before its place is noted. It may then move by
        // no more than 0.1 m in 30 seconds.
        traffic.Step(Second);
        var place = TestCar.PlaceOf(traffic, bus);
        traffic.Step(30 * Second);
        Assert.Equal(0, Vector3.Distance(place, TestCar.PlaceOf(traffic, bus)), 0.1f);
        traffic.Entities.Add(ahead, settings);
        traffic.Step(15 * Second);
        Assert.NotEqual(street, traffic.Entities.Read<TrafficPathComponent>(bus).CurrentGlobalPathIndex);
    }

    [Fact]
    public void The_route_of_a_selected_bus_is_shown()
    {
        using var host = new Host { EntityWorld = traffic.World };
        TrafficCustomPathService service = null!;
        // The callback hands the service out while the scene is loaded, so it is set before the
        // first use below.
        host.Load("Town", scene => service = scene.Create("Service").Add<TrafficCustomPathService>());
        var points = new List<Vector3>();
        Assert.True(service.IsFollowingPath(bus));
        service.GetPathPoints(bus, points);
        Assert.True(points.Count >= route.Paths.Count());
    }

    [Fact]
    public void Waiting_passengers_are_called_to_the_doors_while_there_are_free_seats()
    {
        // Four people wait for three seats. The test plays the part of boarding: it takes a seat
        // and removes the entry for each one called, so one person must be left and the bus must
        // still drive on.
        var queue = traffic.Entities.Buffer<WaitQueueElement>(waitingPlace);
        for (var i = 0; i < 4; i++)
        {
            var pedestrian = traffic.Entities.Create(ComponentType.Of<DestinationComponent>(), ComponentType.Of<LocalTransform>(),
                ComponentType.Of<HasTargetTag>(), ComponentType.Of<NextStateComponent>(), ComponentType.Of<IdleTimeComponent>());
            queue.Add(new WaitQueueElement { PedestrianEntity = pedestrian });
        }
        for (var i = 0; i < 40 * Second; i++)
        {
            // The queue is walked from its end, since RemoveAt moves the later entries forward and
            // a forward loop would skip one.
            traffic.Step();
            // Passengers who are called get in at once.
            for (var place = queue.Length - 1; place >= 0; place--)
                if (queue[place].Activated)
                {
                    traffic.Entities.Write<CarCapacityComponent>(bus).AvailableCapacity--;
                    queue.RemoveAt(place);
                }
        }
        Assert.Equal(0, traffic.Entities.Read<CarCapacityComponent>(bus).AvailableCapacity);
        Assert.Equal(1, queue.Length);
        Assert.NotEqual(route.Paths[0], traffic.Entities.Read<TrafficPathComponent>(bus).CurrentGlobalPathIndex);
    }

    /// <summary>It used to leave while they walked to its doors, and to call more than it could take, so they walked to and fro.</summary>
    [Fact]
    public void A_bus_waits_for_those_whom_it_has_called_and_calls_one_for_each_free_seat()
    {
        var queue = traffic.Entities.Buffer<WaitQueueElement>(waitingPlace);
        for (var i = 0; i < 4; i++)
            queue.Add(new WaitQueueElement { PedestrianEntity = traffic.Entities.Create() });
        // Nobody gets in here, so the bus is held far beyond its 8 seconds by the three it has
        // called. The fourth has no seat and isn't called.
        traffic.Step(40 * Second);
        Assert.Equal(3, queue.AsSpan().ToArray().Count(place => place.Activated));
        // The seats are now taken but the called entries are still in the queue. The bus must wait
        // for these entries, not for free seats.
        traffic.Entities.Write<CarCapacityComponent>(bus).AvailableCapacity = 0;
        traffic.Step(5 * Second);
        Assert.True(IsAtStop());
        // Each removal moves the next entry to index 0, so these three calls remove the first
        // three, which are the ones called. The fourth stays and must not hold the bus.
        queue.RemoveAt(0);
        queue.RemoveAt(0);
        queue.RemoveAt(0);
        traffic.Step(5 * Second);
        Assert.False(IsAtStop());

        bool IsAtStop() => traffic.Entities.Read<TrafficStateComponent>(bus).HasIdleState(TrafficIdleState.PublicTransportStop);
    }

    [Fact]
    public void Waiting_passengers_stay_in_place_when_a_bus_is_removed_at_its_stop()
    {
        var pedestrian = traffic.Entities.Create(ComponentType.Of<DestinationComponent>(), ComponentType.Of<LocalTransform>());
        while (!traffic.Entities.Read<TrafficStateComponent>(bus).HasIdleState(TrafficIdleState.PublicTransportStop))
            traffic.Step();
        // The passenger joins only now, and the bus is destroyed before the next step. If he were
        // called after that, it would be on behalf of a bus that no longer exists.
        traffic.Entities.Buffer<WaitQueueElement>(waitingPlace).Add(new WaitQueueElement { PedestrianEntity = pedestrian });
        traffic.Entities.Destroy(bus);
        traffic.Step(2 * Second);
        Assert.False(traffic.Entities.Buffer<WaitQueueElement>(waitingPlace)[0].Activated);
    }

    [Fact]
    public void A_bus_that_is_removed_at_its_stop_releases_the_stop_and_its_place_on_the_line()
    {
        // The count starts at 2 so that the expected 1 proves that one vehicle was subtracted, and
        // not that the count was reset to 0.
        traffic.Entities.Add(route.Entity, new TrafficPublicRouteCapacityComponent { CurrentVehicleCount = 2 });
        traffic.Entities.Add(bus, new TrafficFixedRouteLinkComponent { RouteEntity = route.Entity });
        for (var i = 0; i < 40 * Second && !IsCalling(); i++)
            traffic.Step();
        traffic.Step(Second);
        Assert.True(IsCalling());
        Assert.Equal(0, traffic.Entities.Read<TrafficNodeCapacityComponent>(stop).Capacity);

        traffic.Entities.Destroy(bus);
        // A few frames are enough for the cleanup: the call ends, the place at the stop is free
        // again, the line counts one vehicle less, and the entity is gone.
        traffic.Step(3);
        Assert.False(IsCalling());
        Assert.Equal(1, traffic.Entities.Read<TrafficNodeCapacityComponent>(stop).Capacity);
        Assert.Equal(1, traffic.Entities.Read<TrafficPublicRouteCapacityComponent>(route.Entity).CurrentVehicleCount);
        Assert.False(traffic.Entities.Exists(bus));

        bool IsCalling() => traffic.Entities.IsEnabled<NodeProcessWaitQueueTag>(waitingPlace);
    }

    /// <summary>A train, even of a single carriage, can't be pushed: it stands with its middle at the platform.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Only_a_bus_that_was_pushed_past_its_stop_drives_on_without_opening_its_doors(bool isTrain)
    {
        while (!traffic.Entities.Read<TrafficStateComponent>(bus).HasIdleState(TrafficIdleState.PublicTransportStop))
            traffic.Step();
        ref var place = ref traffic.Entities.Write<LocalTransform>(bus);
        place.Position += place.Forward * 30;
        if (isTrain)
            traffic.Entities.Add<TrainTag>(bus);
        // Two seconds are much less than the usual stay, so a bus that has left by then did so
        // because of the push and not because its time was up.
        traffic.Step(2 * Second);
        if (isTrain)
        {
            Assert.True(traffic.Entities.Read<TrafficStateComponent>(bus).HasIdleState(TrafficIdleState.PublicTransportStop));
            return;
        }
        Assert.False(traffic.Entities.Read<TrafficStateComponent>(bus).HasIdleState(TrafficIdleState.PublicTransportStop));
        Assert.False(traffic.Entities.IsEnabled<NodeProcessWaitQueueTag>(waitingPlace));
        Assert.Equal(1, traffic.Entities.Read<TrafficNodeCapacityComponent>(stop).Capacity);
    }

    [Fact]
    public void A_car_that_only_passes_the_stop_does_not_keep_it_reserved()
    {
        // The car starts 20 m ahead of the bus on the same lane, with the tag for entering a node
        // enabled by hand. If it took the only place at the stop and kept it, the bus could not
        // stop within 40 seconds.
        var car = traffic.AddCar(route.Paths[0], 30);
        traffic.Entities.SetEnabled<TrafficEnteringTriggerNodeTag>(car, true);
        var hasStopped = false;
        for (var i = 0; i < 40 * Second && !hasStopped; i++)
        {
            traffic.Step();
            hasStopped = traffic.Entities.Read<TrafficStateComponent>(bus).HasIdleState(TrafficIdleState.PublicTransportStop);
        }
        Assert.True(hasStopped);
    }

    /// <summary>
    /// Needs the stop to be set. The two are linked both ways: the waiting place names its traffic
    /// node, and the stop lists the waiting place among its pedestrian nodes. The tag for calling
    /// passengers is present but disabled, so nobody is called at first.
    /// </summary>
    Entity AddWaitingPlace()
    {
        var place = traffic.Entities.Create(ComponentType.Of<LocalToWorld>(), ComponentType.Of<WaitQueueComponent>());
        traffic.Entities.Write<LocalToWorld>(place) = traffic.Entities.Read<LocalToWorld>(stop);
        traffic.Entities.Add(place, new DynamicBuffer<WaitQueueElement>());
        traffic.Entities.Add(place, new NodeLinkedTrafficNodeComponent { LinkedEntity = stop });
        traffic.Entities.AddDisabled<NodeProcessWaitQueueTag>(place);
        var places = new DynamicBuffer<ConnectedPedestrianNodeElement>();
        places.Add(new ConnectedPedestrianNodeElement { PedestrianNodeEntity = place });
        traffic.Entities.Add(stop, places);
        return place;
    }

    /// <summary>
    /// Turns an ordinary car, 10 m along the street, into a bus: it swaps the default tag for the
    /// fixed route and adds idle times, three free seats and a door. The door is the waiting place
    /// itself. Needs the route and the waiting place to be set.
    /// </summary>
    Entity AddBus(int street)
    {
        var vehicle = traffic.AddCar(street, 10);
        traffic.Entities.Remove<TrafficDefaultTag>(vehicle);
        traffic.Entities.Add<TrafficFixedRouteTag>(vehicle);
        traffic.Entities.Add(vehicle, route.Start());
        var stopping = new PublicTransportStopping { MinMaxIdleTime = new(SecondsAtStop) };
        traffic.Entities.Add(vehicle, stopping.Idle);
        traffic.Entities.Add(vehicle, stopping.Exit);
        traffic.Entities.Add(vehicle, new CarCapacityComponent { MaxCapacity = 3, AvailableCapacity = 3 });
        traffic.Entities.AddDisabled<TrafficPublicExitCompleteTag>(vehicle);
        traffic.Entities.AddDisabled<TrafficPublicProccessExitTag>(vehicle);
        var doors = new DynamicBuffer<VehicleEntryElement>();
        doors.Add(new VehicleEntryElement { EntryPointEntity = waitingPlace });
        traffic.Entities.Add(vehicle, doors);
        traffic.Entities.SetEnabled<TrafficNextTrafficNodeRequestTag>(vehicle, false);
        return vehicle;
    }
}
