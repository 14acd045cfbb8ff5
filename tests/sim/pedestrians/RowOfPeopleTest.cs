/*
 * Checks that a steady stream of people and a waiting vehicle both get their turn at a crosswalk
 * without lights. Step is the clock: it brings a new person every 1.5 seconds, runs the world for
 * one frame, and removes those who are across. In the first test, Drive follows each Step and
 * moves the vehicle by hand, so the driver reacts to where people are after that frame. The list
 * of people, the time and the counts are shared through fields, and xunit creates a new instance
 * for each case, so nothing carries over.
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

namespace Streethaul.Tests.Sim;

/// <summary>A vehicle waits at a crosswalk without lights, and a new pedestrian comes to the kerb all the time.</summary>
public sealed class RowOfPeopleTest : IDisposable
{
    const float RoadWidth = 9, Lane = 3, Between = 1.5f; // metres, metres, seconds

    readonly PeopleWorld world = new();
    readonly List<Entity> people = [];
    /// <summary>
    /// The node to which people are sent. Its path element 0 is the same index under which
    /// AddVehicle files a traffic car, which ties the crosswalk to the car's lane.
    /// </summary>
    readonly Entity kerb;
    Vector3 start;
    float now, longestWait;
    int crossed;

    EntityManager Entities => world.Entities;
    CarHashMap CarsOnLanes => Entities.Singleton<TrafficObstacleSystem.Singleton>().CarHashMap;

    public RowOfPeopleTest()
    {
        world.Create<TrafficNpcCalculateObstacleSystem>();
        world.Add(new CrosswalkConfigReference { Config = PeopleValues.CrosswalksOfDrive });
        kerb = Entities.Create(ComponentType.Of<DynamicBuffer<NodeCrosswalkRelatedPathElement>>());
        Entities.Buffer<NodeCrosswalkRelatedPathElement>(kerb).Add(new NodeCrosswalkRelatedPathElement(0));
    }

    public void Dispose() => world.Dispose();

    /// <summary>People used to set out in front of it as long as others were still crossing, so it never got on.</summary>
    /// <param name="metresBefore">Metres between the vehicle's front and the line on which people cross.</param>
    /// <param name="hasIsland">Whether people come to the kerb from another road, which they have just crossed after a long wait.</param>
    [Theory]
    [InlineData(false, 1.5f)]
    [InlineData(true, 4)]
    [InlineData(true, 4, true)]
    public void A_vehicle_that_has_waited_for_ten_seconds_gets_past(bool isPlayers, float metresBefore, bool hasIsland = false)
    {
        start = hasIsland ? new(0, 0, -RoadWidth) : Vector3.Zero;
        // The vehicle comes only when somebody is already in its lane, so it cannot drive through
        // at once and the measured time contains a real wait.
        while (!IsAnyInLane)
            Step();
        var vehicle = AddVehicle(isPlayers, metresBefore);
        var arrived = now;
        // The vehicle's centre starts at x = -4 or -6.5. At 2 m/s² it needs about 3 to 3.4 seconds
        // to reach 5 if nobody stops it, so the rest of the 10 to 20 seconds is waiting. The limit
        // of 60 ends the loop if it never gets past.
        while (PlaceOf(vehicle).X < 5 && now < 60)
        {
            Step();
            Drive(vehicle);
        }
        Assert.InRange(now - arrived, 10, 20);
    }

    [Fact]
    public void People_do_not_wait_for_a_truck_that_was_left_before_the_crosswalk()
    {
        AddVehicle(isPlayers: true, metresBefore: 4);
        // Drive is not called here, so the truck stands still throughout. With one person per 1.5
        // seconds, about 80 come in 120 seconds, and at least 60 of them have to be across by
        // then.
        while (now < 120)
            Step();
        Assert.InRange(longestWait, 3, 12);
        Assert.InRange(crossed, 60, 80);
    }

    Entity AddVehicle(bool isPlayers, float metresBefore)
    {
        var size = new Vector3(2, 1.5f, 5);
        var vehicle = world.AddVehicle(new Vector3(-metresBefore - size.Z / 2, 0, Lane), Vector3.UnitX, size);
        Entities.Add<SpeedComponent>(vehicle);
        if (isPlayers)
        {
            var kind = new PlayerCarHybridComponent();
            foreach (var type in kind.GetComponentSet())
                if (type != ComponentType.Of<CarTag>())
                    Entities.Add(vehicle, type);
            kind.Initialize(Entities, null!, vehicle);
        }
        else
        {
            Entities.Add(
                vehicle,
                ComponentType.Of<TrafficTag>(),
                ComponentType.Of<HasDriverTag>(),
                ComponentType.Of<TrafficNpcObstacleComponent>());
            CarsOnLanes.File(vehicle, 0);
            CarsOnLanes.GivePlaces();
        }
        return vehicle;
    }

    void Step()
    {
        // People stay in the list after they are destroyed, so its count is the number who have
        // ever come. The fifth is due at 1.5 * 4 = 6 seconds.
        if (now >= Between * people.Count)
        {
            var person = world.AddPerson(start, start + new Vector3(0, 0, RoadWidth), state: ActionState.WaitForGreenLight);
            Entities.Write<DestinationComponent>(person).DestinationNode = kerb;
            // Stands for the long wait at the road before, which must not make people careless at
            // this kerb.
            if (start != Vector3.Zero)
                Entities.Write<KerbCautionComponent>(person).Waited = 60;
            people.Add(person);
        }
        world.Step(PeopleWorld.FrameTime);
        now += PeopleWorld.FrameTime;
        foreach (var person in people)
        {
            if (!Entities.Exists(person))
                continue;
            longestWait = MathF.Max(longestWait, Entities.Read<KerbCautionComponent>(person).Waited);
            ref var destination = ref Entities.Write<DestinationComponent>(person);
            // Only people from the other road have the origin as their destination. Half a metre
            // before it they get the far side as the new one and wait again, as if the kerb were a
            // node on their way.
            if (destination.Value == Vector3.Zero && PlaceOf(person).Z > -0.5f)
            {
                (destination.Value, destination.PreviousDestination) = (new Vector3(0, 0, RoadWidth), Vector3.Zero);
                Entities.Write<NextStateComponent>(person).TryToSetNextState(ActionState.WaitForGreenLight);
            }
            if (PlaceOf(person).Z < RoadWidth - 1)
                continue;
            Entities.Destroy(person);
            crossed++;
        }
    }

    /// <summary>The driver sets off as soon as nobody is in his lane.</summary>
    void Drive(Entity vehicle)
    {
        ref var speed = ref Entities.Write<SpeedComponent>(vehicle).Value;
        // The vehicle stops dead when anybody is in its lane, even if it was already rolling, and
        // has to gain speed from zero again.
        speed = IsAnyInLane ? 0 : speed + 2 * PeopleWorld.FrameTime;
        Entities.Write<VelocityComponent>(vehicle).Value = speed * Vector3.UnitX;
        Entities.Write<LocalTransform>(vehicle).Position.X += speed * PeopleWorld.FrameTime;
        if (!Entities.Has<TrafficTag>(vehicle))
            return;
        CarsOnLanes.PlaceOf(vehicle) = new CarHashData
        {
            Entity = vehicle,
            Position = PlaceOf(vehicle),
            Rotation = Rotations.Yaw(90),
            Forward = Vector3.UnitX,
            Bounds = Entities.Read<BoundsComponent>(vehicle),
            Speed = speed,
        };
    }

    /// <summary>
    /// The lane reaches from z = 1 to z = 5. Existence is tested first because the list still holds
    /// destroyed people, who have no place.
    /// </summary>
    bool IsAnyInLane => people.Exists(person => Entities.Exists(person) && PlaceOf(person).Z is > Lane - 2 and < Lane + 2);

    Vector3 PlaceOf(Entity one) => world.PlaceOf(one);
}
