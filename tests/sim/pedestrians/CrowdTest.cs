/*
 * Simulates pedestrians among other people and vehicles and checks where they are, how fast they
 * get on and whether their legs move. Nearly each test makes its own PeopleWorld, adds people and
 * vehicles, and steps it by PeopleWorld.FrameTime while it compares positions with limits.
 * Vehicles don't drive by themselves here: a test that wants one to move writes its position each
 * frame. WalkProgress and MovesOtherwiseTag tell whether a person pauses and whether his legs do
 * something else than his state says. The helpers at the end measure turns and distances and
 * choose random places on the pavement.
 */
using System.Numerics;
using Streethaul.Content;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Npc;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>
/// How pedestrians avoid each other and cars. Some tests have a pavement that leads north. It is 1.2 m wide, with its middle at x = 0.
/// </summary>
public class CrowdTest
{
    const float HalfWidth = 0.6f, HalfPerson = 0.25f; // metres

    /// <summary>
    /// The fixed seed makes the starting places and speeds repeat. xUnit makes a new instance for
    /// each case, so each case begins with the same numbers.
    /// </summary>
    readonly Random random = new(1);

    /// <param name="carRadius">Metres within which pedestrians check for cars. It must not affect how they avoid each other.</param>
    [Theory]
    [InlineData(9)]
    [InlineData(0)]
    public void Two_streams_pass_each_other_on_a_narrow_pavement(float carRadius)
    {
        // The gap parts those who walk in the same direction, and the next node is how far ahead a
        // target lies.
        const float Gap = 12, ToNextNode = 40; // metres
        using var world = new PeopleWorld(avoidance: CrowdValues.Avoidance with { EffectiveRadius = carRadius });
        var people = new List<(Entity Person, int Direction)>();
        for (var i = 0; i < 10; i++)
            foreach (var direction in (int[])[-1, 1])
            {
                // Both streams start on their own side and walk towards the middle. Northbound
                // person 0 starts between z = -5 and -11, person 1 between -17 and -23, so two of
                // the same stream are never closer than 6 m at first.
                var z = -direction * (5 + (i + Between(0, 0.5f)) * Gap);
                var person = world.AddPerson(OnPavement(z), OnPavement(z + direction * ToNextNode), Between(1.12f, 1.61f));
                people.Add((person, direction));
            }
        // Lets them get up to speed before their progress is measured.
        world.Step(1);
        for (var second = 0; second < 60; second++)
        {
            var before = people.ConvertAll(p => world.PlaceOf(p.Person));
            for (var frame = 0; frame < 50; frame++)
            {
                world.Step(PeopleWorld.FrameTime);
                foreach (var (person, direction) in people)
                {
                    ref var destination = ref world.Entities.Write<DestinationComponent>(person);
                    // The target moves on by 40 m before it is reached, so nobody arrives and
                    // stops during the minute.
                    if (Vector3.Distance(world.PlaceOf(person), destination.Value) < 1)
                        destination.Value = OnPavement(destination.Value.Z + direction * ToNextNode);
                }
            }
            for (var i = 0; i < people.Count; i++)
            {
                var place = world.PlaceOf(people[i].Person);
                // Multiplying by the direction makes progress positive for both streams. Each
                // person must gain at least 0.9 m in each single second, so a short jam fails too,
                // even if he catches up later.
                Assert.InRange((place.Z - before[i].Z) * people[i].Direction, 0.9f, 1.7f);
                // A shoulder may reach over the edge of the pavement, but the middle of the body
                // at most 0.85 m from the centre line.
                Assert.InRange(MathF.Abs(place.X), 0, HalfWidth + HalfPerson);
            }
        }
    }

    /// <summary>
    /// A turn of 90 degrees lays the trailer along x: 13.6 m around x = 0 reach from -6.8 to 6.8,
    /// so it bars the way on both sides. Around x = 5 it begins at -1.8 and leaves a shorter way
    /// round its rear.
    /// </summary>
    [Theory]
    [InlineData("a trailer across the pavement", 13.6f, 0, 90)]
    [InlineData("a trailer whose rear stands on it", 13.6f, 5, 90)]
    [InlineData("a trailer askew", 13.6f, 3, 45)]
    [InlineData("a trailer along it", 13.6f, 0.5f, 0)]
    [InlineData("a parked car", 4.4f, 0.3f, 0)]
    public void Pedestrians_walk_round_obstacles(string vehicle, float length, float x, float turn)
    {
        using var world = new PeopleWorld();
        var forward = Vector3.Transform(Vector3.UnitZ, Engine.Rotations.Yaw(turn));
        var parked = world.AddVehicle(new Vector3(x, 0, 20), forward, new Vector3(2.5f, 3, length));
        // Six people walk 4 m behind each other, so those at the back come to the obstacle while
        // others are still passing it. ToList makes sure that they are added just once.
        var people = Enumerable.Range(0, 6).Select(i => world.AddPerson(OnPavement(-4 * i), OnPavement(45))).ToList();
        for (var frame = 0; frame < 60 * 50 && people.Count > 0; frame++)
        {
            world.Step(PeopleWorld.FrameTime);
            // Checked before those who have arrived are removed, so their last frame counts as
            // well. The distance is taken from the middle of the body, so a person touches the
            // vehicle at 0.25 m.
            foreach (var person in people)
                Assert.True(DistanceTo(world, parked, world.PlaceOf(person)) > HalfPerson, $"A pedestrian walks into {vehicle}.");
            people.RemoveAll(person =>
                Vector3.Distance(world.PlaceOf(person), world.Entities.Read<DestinationComponent>(person).Value) < 1);
        }
        // People are taken off the list when they arrive; anyone who is left after 60 seconds has
        // got stuck.
        Assert.Empty(people);
    }

    [Fact]
    public void A_pedestrian_whose_target_is_behind_him_turns_round()
    {
        using var world = new PeopleWorld();
        var person = world.AddPerson(Vector3.Zero, new Vector3(0, 0, 10));
        // He is added with his target ahead, and then it is put behind him without any turn on his
        // part.
        world.Entities.Write<DestinationComponent>(person).Value = new Vector3(0, 0, -10);
        world.Step(6);
        // He has to cover at least 4 m in 6 seconds, so he may lose only a little time with
        // turning.
        Assert.InRange(world.PlaceOf(person).Z, -9, -4);
    }

    [Fact]
    public void A_pedestrian_in_the_corner_between_two_cars_turns_back()
    {
        using var world = new PeopleWorld();
        foreach (var side in (int[])[-1, 1])
            world.AddVehicle(new Vector3(3.5f * side, 0, 8), new Vector3(-side, 0, 1), new Vector3(2, 2, 10));
        var person = world.AddPerson(Vector3.Zero, new Vector3(0, 0, 20));
        world.Step(6);
        // First he must have walked into the funnel, or his return would prove nothing.
        Assert.InRange(world.PlaceOf(person).Z, 6, 11);
        // He then has up to 15 seconds to come back to within a metre of his start.
        for (var frame = 0; frame < 15 * 50 && world.PlaceOf(person).Z > 1; frame++)
            world.Step(PeopleWorld.FrameTime);
        Assert.InRange(world.PlaceOf(person).Z, -1, 1);
    }

    [Fact]
    public void Pedestrians_between_two_cars_that_touch_find_a_route_round_them()
    {
        // All crossings are in one world, so one run tries many people at once. With 40 m between
        // them they don't affect each other.
        const int Crossings = 40, Apart = 40; // metres
        using var world = new PeopleWorld();
        world.FreePeopleFromCars();
        var size = new Vector3(1.8f, 1.5f, 4.6f);
        var people = new List<Entity>();
        for (var i = 0; i < Crossings; i++)
        {
            var kerb = new Vector3(i * Apart, 0, 0);
            // The rears of the two cars touch near x = 0, z = 3.4, right in the way, and their
            // fronts point away to both sides. He must go round the whole pair, as there is no
            // gap.
            world.AddVehicle(kerb + new Vector3(-1.6f, 0, 5), new Vector3(-1, 0, 1), size);
            world.AddVehicle(kerb + new Vector3(1.7f, 0, 5), new Vector3(1, 0, 1), size);
            var person = world.AddPerson(kerb, kerb + new Vector3(0, 0, 11), state: ActionState.CrossingTheRoad);
            // Gives him a place to go back to, one metre behind the kerb.
            world.Entities.Write<DestinationComponent>(person).PreviousDestination = kerb - Vector3.UnitZ;
            people.Add(person);
        }
        for (var frame = 0; frame < 20 * 50 && people.Count > 0; frame++)
        {
            world.Step(PeopleWorld.FrameTime);
            // The target is at z = 11, so whoever is past 10 has got round the cars and is done.
            people.RemoveAll(person => world.PlaceOf(person).Z > 10);
        }
        Assert.Empty(people);
    }

    /// <summary>The pedestrian used to step back and walk into the car again, without end.</summary>
    [Fact]
    public void A_pedestrian_who_walks_into_a_car_gets_round_it()
    {
        using var world = new PeopleWorld(isCrowd: false);
        world.Create<CalculateCollisionSystem>();
        world.FreePeopleFromCars();
        // The car stands broadside across his way: it covers x from -2.2 to 2.2 and z from 4 to 6.
        world.AddVehicle(new Vector3(0, 0, 5), Vector3.UnitX, new Vector3(2, 1.5f, 4.4f));
        var person = world.AddPerson(Vector3.Zero, new Vector3(0, 0, 11));
        // Stops as soon as he is 2 m past the car, or after 30 seconds if he never gets that far.
        for (var frame = 0; frame < 30 * 50 && world.PlaceOf(person).Z < 8; frame++)
            world.Step(PeopleWorld.FrameTime);
        Assert.InRange(world.PlaceOf(person).Z, 8, 11);
    }

    /// <summary>People used to walk through somebody with whom the player talks, or who sits on a bench.</summary>
    [Theory]
    [InlineData(true, true)]
    [InlineData(true, false)]
    [InlineData(false, true)]
    [InlineData(false, false)]
    public void A_pedestrian_walks_round_somebody_whom_a_leader_keeps_there(bool isCrowd, bool sits)
    {
        using var world = new PeopleWorld(isCrowd);
        var led = world.AddPerson(new Vector3(0, 0, 5), new Vector3(0, 0, 11), state: ActionState.Idle);
        // From now on a leader, not the ordinary movement, is in charge of this person, and the
        // walker must still take account of him.
        Leader.HandOver(world.Entities, led, sits ? BenchLeader.Instance : GameLeader.Instance);
        world.Entities.SetEnabled<CustomMovementTag>(led, true);
        var walker = world.AddPerson(Vector3.Zero, new Vector3(0, 0, 11));
        var closest = float.MaxValue;
        for (var frame = 0; frame < 10 * 50 && world.PlaceOf(walker).Z < 8; frame++)
        {
            world.Step(PeopleWorld.FrameTime);
            closest = MathF.Min(closest, Vector3.Distance(world.PlaceOf(led), world.PlaceOf(walker)));
        }
        Assert.InRange(world.PlaceOf(walker).Z, 8, 9);
        // Closer than 0.3 m would mean that he walked through the other one. The upper limit makes
        // sure that he did pass near him and didn't take a long way round.
        Assert.InRange(closest, 0.3f, 1.5f);
    }

    [Fact]
    public void A_pedestrian_at_green_walks_past_a_car_that_has_stopped_on_the_crosswalk()
    {
        using var world = new PeopleWorld();
        world.Add(new CrosswalkConfigReference { Config = PeopleValues.Crosswalks });
        // The car is 4.6 m long around x = -1.6, so it reaches from -3.9 to 0.7 and its front
        // stands in his line. Its velocity says that it is driving, although it isn't moved.
        var car = world.AddVehicle(new Vector3(-1.6f, 0, 3.5f), Vector3.UnitX, new Vector3(2, 1.5f, 4.6f), velocity: new Vector3(4, 0, 0));
        var light = world.Entities.Create(ComponentType.Of<LightHandlerComponent>());
        world.Entities.Write<LightHandlerComponent>(light).State = LightState.Red;
        var person = world.AddPerson(Vector3.Zero, new Vector3(0, 0, 10), state: ActionState.WaitForGreenLight);
        world.Entities.Write<DestinationComponent>(person).DestinationLightEntity = light;
        world.Step(2);
        // The car stops and the light changes in the same moment, so he sets out when the car no
        // longer drives.
        world.Entities.Write<VelocityComponent>(car).Value = Vector3.Zero;
        world.Entities.Write<LightHandlerComponent>(light).State = LightState.Green;
        for (var frame = 0; frame < 6 * 50; frame++)
        {
            world.Step(PeopleWorld.FrameTime);
            // He may go round the front of the car, which is near, but not round its rear at -3.9.
            Assert.InRange(world.PlaceOf(person).X, -0.5f, 3);
        }
        // The far side of the car is at z = 4.5, so from 5 on he is past it.
        Assert.InRange(world.PlaceOf(person).Z, 5, 10);
    }

    /// <summary>The pedestrian used to set out, and then trod on the spot beside the bus, which waited for him.</summary>
    [Fact]
    public void A_pedestrian_at_green_stays_at_the_kerb_while_a_bus_bars_the_crosswalk()
    {
        using var world = new PeopleWorld();
        world.Add(new CrosswalkConfigReference { Config = PeopleValues.Crosswalks });
        // The bus reaches from x = -9 to 9 and over z from 2.2 to 4.8, so there is no short way
        // round it.
        var bus = world.AddVehicle(new Vector3(0, 0, 3.5f), Vector3.UnitX, new Vector3(2.6f, 3, 18));
        var light = world.Entities.Create(ComponentType.Of<LightHandlerComponent>());
        world.Entities.Write<LightHandlerComponent>(light).State = LightState.Green;
        var person = world.AddPerson(Vector3.Zero, new Vector3(0, 0, 10), state: ActionState.WaitForGreenLight);
        world.Entities.Write<DestinationComponent>(person).DestinationLightEntity = light;
        world.Step(10);
        // The light is green for all of these 10 seconds, so the bus alone keeps him at the kerb.
        Assert.InRange(world.PlaceOf(person).Length(), 0, 0.3f);
        // A bus on a bridge above the crosswalk bars nothing.
        world.Entities.Write<LocalTransform>(bus).Position.Y = 5;
        // Only the height of the bus has changed. Its outline on the ground is the same, so he can
        // set out only if height is taken into account.
        world.Step(5);
        Assert.InRange(world.PlaceOf(person).Z, 5, 10);
    }

    /// <summary>He used to give up and walk back while the truck was still driving past.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(0.6f)]
    public void A_pedestrian_lets_a_long_slow_truck_pass_and_then_walks_on(float speed)
    {
        using var world = new PeopleWorld();
        // The truck covers x from -18 to 2 at first. Its rear leaves his line after 18 seconds at
        // 1 m/s and after 30 at 0.6, which leaves at least 15 of the 45 seconds for his 11 m.
        var truck = world.AddVehicle(new Vector3(-8, 0, 5), Vector3.UnitX, new Vector3(2.5f, 3, 20), new Vector3(speed, 0, 0));
        var target = new Vector3(0, 0, 11);
        var person = world.AddPerson(Vector3.Zero, target, state: ActionState.CrossingTheRoad);
        world.Entities.Write<DestinationComponent>(person).PreviousDestination = -Vector3.UnitZ;
        for (float time = 0; time < 45 && Vector3.Distance(world.PlaceOf(person), target) > 1; time += PeopleWorld.FrameTime)
        {
            // The position is moved by hand at the same speed as the velocity given above, so that
            // both tell the same story.
            world.Entities.Write<LocalTransform>(truck).Position.X += speed * PeopleWorld.FrameTime;
            world.Step(PeopleWorld.FrameTime);
            // Turning back would put the previous destination here, so this fails in the very
            // frame in which he gives up.
            Assert.Equal(target, world.Entities.Read<DestinationComponent>(person).Value);
        }
        Assert.InRange(Vector3.Distance(world.PlaceOf(person), target), 0, 1);
    }

    /// <summary>People used to climb over the drawbar, where the trailer hit them when the truck drove on.</summary>
    [Fact]
    public void A_pedestrian_does_not_walk_between_a_truck_and_its_trailer()
    {
        using var world = new PeopleWorld();
        var size = new Vector3(2.5f, 3, 6);
        // Truck and trailer are 6 m long around x = 3.5 and -3.5, which leaves a gap of 1 m at x =
        // 0, just where he walks. He would fit through.
        var truck = world.AddVehicle(new Vector3(3.5f, 0, 5), Vector3.UnitX, size);
        var trailer = world.AddVehicle(new Vector3(-3.5f, 0, 5), Vector3.UnitX, size);
        // Ties the trailer to the truck. Only this tells the gap between them from one between two
        // separate vehicles.
        world.Entities.Add(trailer, new TrailerDataComponent { Owner = truck, NextEntity = truck });
        var person = world.AddPerson(Vector3.Zero, new Vector3(0, 0, 11), state: ActionState.CrossingTheRoad);
        world.Entities.Write<DestinationComponent>(person).PreviousDestination = -Vector3.UnitZ;
        for (var frame = 0; frame < 30 * 50 && world.PlaceOf(person).Z < 9; frame++)
        {
            world.Step(PeopleWorld.FrameTime);
            var place = world.PlaceOf(person);
            // This area lies within the length of both vehicles, so it covers the gap between them
            // as well.
            Assert.False(MathF.Abs(place.X) < 6 && MathF.Abs(place.Z - 5) < 1, $"He is on the drawbar, at {place}.");
        }
        Assert.InRange(world.PlaceOf(person).Z, 9, 11);
    }

    /// <summary>He used to keep clear of each one by himself, and so walked right into the middle.</summary>
    [Fact]
    public void A_pedestrian_walks_round_a_group_that_stands_in_his_way()
    {
        using var world = new PeopleWorld();
        // Four people stand in a square with sides of 0.7 m. Between two bodies only 0.2 m is
        // free, while a person is 0.5 m wide.
        Vector3[] places = [new(-0.35f, 0, 5), new(0.35f, 0, 5), new(-0.35f, 0, 5.7f), new(0.35f, 0, 5.7f)];
        foreach (var place in places)
            world.AddPerson(place, place + Vector3.UnitZ, speed: 0, ActionState.Idle);
        var walker = world.AddPerson(Vector3.Zero, new Vector3(0, 0, 12));
        for (var frame = 0; frame < 10 * 50 && world.PlaceOf(walker).Z < 8; frame++)
        {
            world.Step(PeopleWorld.FrameTime);
            var place = world.PlaceOf(walker);
            // This is the inside of the square. To pass close by on the outside is allowed.
            Assert.False(place.Z is > 5 and < 5.7f && MathF.Abs(place.X) < 0.35f, $"He is in the middle of the group, at {place}.");
        }
        Assert.InRange(world.PlaceOf(walker).Z, 8, 9);
    }

    [Fact]
    public void A_pedestrian_whose_target_is_under_a_bus_does_not_spin_at_its_corner()
    {
        using var world = new PeopleWorld();
        world.AddVehicle(Vector3.Zero, Vector3.UnitZ, new Vector3(3, 3, 12.1f));
        // The bus covers x up to 1.5 and z up to 6.05, so the target is under it and can't be
        // reached. The person comes from beyond its corner.
        var person = world.AddPerson(new Vector3(2.6f, 0, 8.5f), new Vector3(0.9f, 0, 3.2f));
        // The sum may be one full turn in 4 seconds; whoever keeps turning to and fro or round and
        // round gets beyond that.
        Assert.InRange(Turned(world, person, 4, _ => { }), 0, 360);
    }

    [Fact]
    public void A_pedestrian_does_not_spin_beside_a_car_that_brakes_and_drives_on()
    {
        using var world = new PeopleWorld();
        var car = world.AddVehicle(Vector3.Zero, Vector3.UnitZ, new Vector3(2, 1.5f, 20));
        // The target is on the other side of the car, which is 20 m long, and so he has to choose
        // an end to go round.
        var person = world.AddPerson(new Vector3(1.8f, 0, 0), new Vector3(-6, 0, 1));
        var turned = Turned(
            world,
            person,
            4,
            frame => world.Entities.Write<VelocityComponent>(car).Value = new Vector3(0, 0, frame / 15 % 2 == 0 ? 0.2f : 1.5f));
        Assert.InRange(turned, 0, 270);
    }

    /// <summary>He used to turn round and walk back, to pass behind a car that only drove beside him.</summary>
    [Theory]
    [InlineData(10, 3)]
    [InlineData(25, 1.5f)]
    [InlineData(-170, -3)]
    public void A_pedestrian_does_not_turn_back_for_a_car_that_drives_beside_him(float turn, float speed)
    {
        using var world = new PeopleWorld();
        // In the third case the speed is negative: a heading of -170 degrees at -3 m/s gives the
        // same motion as 10 degrees at 3 m/s.
        var velocity = Vector3.Transform(Vector3.UnitZ, Engine.Rotations.Yaw(turn)) * speed;
        // Starting one second of driving earlier brings each car to (-1.8, 0, 4) after exactly one
        // second, whatever its speed.
        var start = new Vector3(-1.8f, 0, 4) - velocity;
        // Dividing by the signed speed gives back the heading, so in the third case the car drives
        // in reverse.
        var car = world.AddVehicle(start, velocity / speed, new Vector3(2, 1.5f, 5), velocity);
        var target = new Vector3(-0.5f, 0, 20);
        var person = world.AddPerson(Vector3.Zero, target);
        var nearest = target.Z;
        for (float time = 0; time < 6; time += PeopleWorld.FrameTime)
        {
            world.Entities.Write<LocalTransform>(car).Position = start + velocity * time;
            world.Step(PeopleWorld.FrameTime);
            var distance = Vector3.Distance(world.PlaceOf(person), target);
            // He may lose at most 0.2 m against the nearest that he has ever been to his target,
            // so a step aside is allowed but walking back is not.
            Assert.InRange(distance, 0, nearest + 0.2f);
            nearest = MathF.Min(nearest, distance);
        }
    }

    /// <summary>He used to walk on against the bus, which pushed him back for metres.</summary>
    [Theory]
    [InlineData(-0.2f)]
    [InlineData(0.6f)]
    [InlineData(1.4f)]
    public void A_pedestrian_steps_aside_for_a_bus_that_rolls_towards_him(float x)
    {
        using var world = new PeopleWorld();
        var start = new Vector3(x, 0, 8);
        var velocity = new Vector3(0, 0, -0.5f);
        // The front of the bus is at z = 2 at first and, at 0.5 m/s, at -1 after 6 seconds, so it
        // rolls over the place where he starts.
        var bus = world.AddVehicle(start, -Vector3.UnitZ, new Vector3(2.5f, 3, 12), velocity);
        // In all three cases the target is under the bus from the beginning, so he is drawn
        // towards what comes at him.
        var person = world.AddPerson(Vector3.Zero, new Vector3(0.5f, 0, 3));
        for (float time = 0; time < 6; time += PeopleWorld.FrameTime)
        {
            world.Entities.Write<LocalTransform>(bus).Position = start + velocity * time;
            world.Step(PeopleWorld.FrameTime);
            // A z below 0 would mean that the bus has pushed him back beyond his start.
            Assert.InRange(world.PlaceOf(person).Z, 0, 4);
        }
    }

    /// <summary>Half of them used to walk to and fro along the car, for good.</summary>
    [Fact]
    public void Pedestrians_pass_close_behind_a_parked_car()
    {
        using var world = new PeopleWorld();
        var people = new List<Entity>();
        for (var i = 0; i < 2; i++)
        {
            // The two cars are 60 m apart, so the two trials don't affect each other.
            var car = new Vector3(i * 60, 0, 0);
            world.AddVehicle(car, Vector3.UnitZ, new Vector3(2, 1.5f, 5));
            // His straight line runs only 0.05 m behind the rear of the car at z = -2.5. That is
            // less than half a body, so he must swing out a little and still not take it for a
            // barrier.
            people.Add(world.AddPerson(car + new Vector3(6, 0, -2.55f), car + new Vector3(-6, 0, -2.55f)));
        }
        world.Step(7);
        for (var i = 0; i < people.Count; i++)
            Assert.InRange(world.PlaceOf(people[i]).X - i * 60, -6, -2);
    }

    [Fact]
    public void People_who_wait_close_to_each_other_do_not_move()
    {
        using var world = new PeopleWorld();
        // The spacing is 0.52 m, so the bodies are 2 cm apart: close, but not touching.
        var places = Enumerable.Range(0, 4).Select(i => new Vector3((2 * HalfPerson + 0.02f) * i, 0, 0)).ToList();
        var people = places.ConvertAll(place => world.AddPerson(place, place + new Vector3(0, 0, 10), speed: 0, ActionState.Idle));
        world.Step(5);
        // The limit is as small as that gap, so they may not even drift together.
        for (var i = 0; i < people.Count; i++)
            Assert.InRange(Vector3.Distance(world.PlaceOf(people[i]), places[i]), 0, 0.02f);
    }

    /// <summary>A pedestrian who couldn't pass a group on either side used to push it for metres, or to walk through it.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_walker_squeezes_past_waiting_people_without_pushing_them_away(bool isCrowd)
    {
        using var world = new PeopleWorld(isCrowd);
        var kerb = new Vector3(0, 0, -10);
        // Neighbours are about 0.6 m apart from middle to middle. To pass between them without
        // touching he would need 1 m, so the group is a real obstacle.
        Vector3[] places = [Vector3.Zero, new(0.36f, 0, -0.49f), new(0.87f, 0, -0.21f)];
        var people = Array.ConvertAll(places, place => world.AddPerson(place, place + kerb, speed: 0, ActionState.Idle));
        var walker = world.AddPerson(new Vector3(-2, 0, -0.07f), new Vector3(10, 0, 0.6f));
        for (var frame = 0; frame < 6 * 50; frame++)
        {
            world.Step(PeopleWorld.FrameTime);
            // From 0.3 m on he may brush against them, as whole bodies are 0.5 m wide together,
            // but he may not walk through them.
            Assert.All(people, person => Assert.InRange(Vector3.Distance(world.PlaceOf(person), world.PlaceOf(walker)), 0.3f, 20));
        }
        for (var i = 0; i < people.Length; i++)
            Assert.InRange(Vector3.Distance(world.PlaceOf(people[i]), places[i]), 0, 0.2f);
        Assert.InRange(world.PlaceOf(walker).X, 3, 10);
    }

    /// <summary>People used to be pushed back as fast as they walked, so they trod on the spot before those who stand there.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Nobody_treads_on_the_spot_in_the_pocket_of_a_group(bool isCrowd)
    {
        using var world = new PeopleWorld(isCrowd);
        // Seven people stand in a half circle of 1 m round (0, 0, 4), open towards the walker.
        // Neighbours are 0.52 m apart, so he can get in but not through.
        for (var angle = -90; angle <= 90; angle += 30)
        {
            var place = new Vector3(0, 0, 4) + Vector3.Transform(Vector3.UnitZ, Engine.Rotations.Yaw(angle));
            world.AddPerson(place, new Vector3(0, 0, 20), speed: 0, ActionState.Idle);
        }
        var walker = world.AddPerson(Vector3.Zero, new Vector3(0, 0, 12));
        // The place where he last got on, and how long his legs have been moving since then
        // without bringing him anywhere.
        var (spot, seconds) = (Vector3.Zero, 0f);
        for (var frame = 0; frame < 20 * 50; frame++)
        {
            world.Step(PeopleWorld.FrameTime);
            var place = world.PlaceOf(walker);
            seconds += PeopleWorld.FrameTime;
            // Starts again when he is a metre farther or when his legs stand still: for somebody
            // who walks, MovesOtherwiseTag means that he takes no steps.
            if (Vector3.Distance(place, spot) > 1 || world.Entities.IsEnabled<MovesOtherwiseTag>(walker))
                (spot, seconds) = (place, 0);
            Assert.InRange(seconds, 0, 3);
        }
    }

    /// <summary>
    /// A truck that turned at a corner pushed a walker and two waiting people along. They only stepped to the side, with the truck, so he
    /// stayed in one of them.
    /// </summary>
    [Theory]
    [InlineData(0.6f, 18)]
    [InlineData(0.4f, 19)]
    [InlineData(0.8f, 16)]
    public void A_walker_whom_a_truck_presses_between_waiting_people_does_not_stay_in_them(float speed, float turn)
    {
        using var world = new PeopleWorld();
        var forward = Vector3.Transform(Vector3.UnitZ, Engine.Rotations.Yaw(turn));
        // At the turn of 18 degrees the side of the truck crosses z = 0 at about x = 0.29, which
        // is only a few centimetres from the walker's body.
        var truck = world.AddVehicle(new Vector3(1.55f, 0, 0), forward, new Vector3(2.4f, 3, 9));
        var waiting = Array.ConvertAll(
            (Vector3[])[new(0.07f, 0, 0.37f), new(-0.27f, 0, -0.06f)],
            place => world.AddPerson(place, place - 10 * Vector3.UnitZ, speed: 0, ActionState.Idle));
        var walker = world.AddPerson(Vector3.Zero, new Vector3(0, 0, 9));
        float within = 0;
        for (float time = 0; time < 4; time += PeopleWorld.FrameTime)
        {
            // The truck is moved sideways to x, not along its own heading, so its flank sweeps
            // over all three.
            world.Entities.Write<LocalTransform>(truck).Position -= Vector3.UnitX * (speed * PeopleWorld.FrameTime);
            world.Step(PeopleWorld.FrameTime);
            // Closer than 0.25 m means that the walker stands in one of them.
            if (waiting.Any(person => Vector3.Distance(world.PlaceOf(person), world.PlaceOf(walker)) < HalfPerson))
                within += PeopleWorld.FrameTime;
        }
        // The times are added up over the 4 seconds, even if they don't follow each other. A short
        // squeeze is allowed, but not to stay.
        Assert.InRange(within, 0, 0.7f);
    }

    /// <summary>Without crowd avoidance, pedestrians used to press into those who wait for a bus until they stood in one of them.</summary>
    [Fact]
    public void A_walker_does_not_step_into_those_who_stand_before_his_target()
    {
        using var world = new PeopleWorld(isCrowd: false);
        // The two stand side by side, 0.6 m before his target, with only 0.1 m free between their
        // bodies.
        Vector3[] places = [new(-0.3f, 0, 3.4f), new(0.3f, 0, 3.4f)];
        var people = Array.ConvertAll(places, place => world.AddPerson(place, place + Vector3.UnitZ, speed: 0, ActionState.Idle));
        var walker = world.AddPerson(Vector3.Zero, new Vector3(0, 0, 4));
        for (var frame = 0; frame < 6 * 50; frame++)
        {
            world.Step(PeopleWorld.FrameTime);
            // He can't reach the target without pushing through, so he has to stop before them.
            Assert.All(people, person => Assert.InRange(Vector3.Distance(world.PlaceOf(person), world.PlaceOf(walker)), 0.38f, 4));
        }
    }

    /// <summary>
    /// Whoever crosses a road walks on until he has left it. He used to push on even then, and at last went back over the road.
    /// </summary>
    [Theory]
    [InlineData(ActionState.MovingToNextTargetPoint, 9, 8.2f, 8.5f)]
    [InlineData(ActionState.MovingToNextTargetPoint, 8.1f, 7.3f, 7.7f)] // a large group reaches so far
    [InlineData(ActionState.CrossingTheRoad, 8.1f, 9, 10)]
    [InlineData(ActionState.CrossingTheRoad, 9.2f, 8.6f, 8.9f)]
    public void A_pedestrian_joins_those_who_wait_at_his_node(ActionState state, float others, float nearest, float farthest)
    {
        using var world = new PeopleWorld();
        world.Add(new DestinationConfigReference { Config = new DestinationConfig() });
        world.Create<ReachDestinationSystem>();
        var walker = world.AddPerson(Vector3.Zero, new Vector3(0, 0, 10), state: state);
        world.Entities.Add<ReachTargetTag>(walker);
        // The tag is there but off, because the system that notices arrivals switches it on.
        world.Entities.SetEnabled<ReachTargetTag>(walker, false);
        world.Entities.Write<DestinationComponent>(walker).DestinationNode =
            world.Entities.Create(ComponentType.Of<NodeSettingsComponent>());
        foreach (var x in (float[])[-0.3f, 0.3f])
            world.AddPerson(new Vector3(x, 0, others), new Vector3(x, 0, 20), speed: 0, ActionState.Idle);
        // Ends as soon as he counts as arrived, or after 12 seconds at most.
        for (var frame = 0; frame < 12 * 50 && !world.Entities.IsEnabled<ProcessEnterDefaultNodeTag>(walker); frame++)
            world.Step(PeopleWorld.FrameTime);
        // He stops a little before the others: at 8.2 to 8.5 if they are at 9. Somebody crossing
        // the road doesn't join those at 8.1 but goes on to 9 or more; if they are at 9.2 he does
        // stop behind them.
        Assert.InRange(world.PlaceOf(walker).Z, nearest, farthest);
    }

    /// <summary>The pedestrian used to turn back again and again, because the target lies beside the other half of the bus.</summary>
    [Theory]
    [InlineData(10, 1)]
    [InlineData(-10, -1)]
    public void A_pedestrian_walks_along_a_bus_that_narrows_the_pavement(float start, float target)
    {
        using var world = new PeopleWorld();
        world.AddVehicle(Vector3.Zero, Vector3.UnitZ, new Vector3(3, 3, 12.1f));
        // The side of the bus is at x = 1.5 and his target at 1.9, beside the half of the bus that
        // he comes to first. The second case is the mirror image.
        var person = world.AddPerson(new Vector3(2.2f, 0, start), new Vector3(1.9f, 0, target));
        for (var nearest = MathF.Abs(start); nearest > 1.5f;)
        {
            world.Step(1);
            var distance = MathF.Abs(world.PlaceOf(person).Z - target);
            // Each second must bring him at least half a metre nearer. This also ends the loop:
            // from 10 down to 1.5 there are at most 17 rounds.
            Assert.InRange(distance, 0, nearest - 0.5f);
            nearest = distance;
        }
    }

    /// <summary>People at a red light used to turn away and tread on the spot whenever somebody stopped beside them.</summary>
    [Fact]
    public void Waiting_people_make_a_little_room_without_taking_steps()
    {
        using var world = new PeopleWorld();
        var kerb = new Vector3(0, 0, 10);
        var person = world.AddPerson(Vector3.Zero, kerb, speed: 0, ActionState.Idle);
        // The two are 0.42 m apart, so their bodies overlap by 8 cm.
        world.AddPerson(new Vector3(2 * HalfPerson - 0.08f, 0, 0), kerb, speed: 0, ActionState.Idle);
        for (var frame = 0; frame < 3 * 50; frame++)
        {
            world.Step(PeopleWorld.FrameTime);
            // For somebody who stands, this tag means that he takes steps, so it must stay off
            // while he shifts a little.
            Assert.False(world.Entities.IsEnabled<MovesOtherwiseTag>(person));
        }
        Assert.InRange(world.PlaceOf(person).X, -0.1f, -0.02f);
        // A forward Z of 0.99 is a turn of about 8 degrees, so he goes on looking over the road.
        Assert.InRange(world.Entities.Read<LocalTransform>(person).Forward.Z, 0.99f, 1);
    }

    /// <summary>In a crowd, they used to walk on as one.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Two_who_walk_on_exactly_the_same_spot_part(bool isCrowd)
    {
        using var world = new PeopleWorld(isCrowd);
        // Both have the same place, target and default speed. The direction from one to the other
        // is zero, so their positions can't say who goes to which side.
        Entity[] people = [.. Enumerable.Range(0, 2).Select(_ => world.AddPerson(Vector3.Zero, new Vector3(0, 0, 20)))];
        world.Step(1);
        Assert.InRange(Vector3.Distance(world.PlaceOf(people[0]), world.PlaceOf(people[1])), 0.4f, 2);
    }

    /// <summary>Everybody who comes to a bus stop from the same side stops at the same place.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void People_who_stop_in_one_another_make_room(bool isCrowd)
    {
        using var world = new PeopleWorld(isCrowd);
        // The places are on a slight curve and all within 0.18 m: (0, 0), (0.02, 0.01), (0.04,
        // 0.04), (0.06, 0.09) and (0.08, 0.16). They overlap, yet no two are equal.
        var people = Enumerable.Range(0, 5).Select(i => new Vector3(0.02f * i, 0, 0.01f * i * i))
            .Select(place => world.AddPerson(place, place + Vector3.UnitZ, speed: 0, ActionState.Idle)).ToList();
        world.Step(5);
        foreach (var one in people)
            foreach (var other in people)
                Assert.True(one == other || Vector3.Distance(world.PlaceOf(one), world.PlaceOf(other)) > 1.5f * HalfPerson);
    }

    /// <summary>
    /// The ordinary movement leaves out those who talk. The states of two who pause say that they walk, so each used to let the other one
    /// pass. All of them stayed in one another.
    /// </summary>
    [Theory]
    [InlineData(true, true)]
    [InlineData(true, false)]
    [InlineData(false, true)]
    [InlineData(false, false)]
    public void People_who_talk_or_pause_in_one_another_step_apart(bool isCrowd, bool talk)
    {
        using var world = new PeopleWorld(isCrowd);
        Vector3[] places = [new(0, 0, -0.08f), new(0.05f, 0, 0.08f)];
        // The targets are 20 m away in opposite directions, and the two begin only 0.17 m apart.
        var people = Array.ConvertAll(places, place => world.AddPerson(place, place with { Z = 250 * place.Z }));
        for (float time = 0; time < 2.5f; time += PeopleWorld.FrameTime)
        {
            world.Step(PeopleWorld.FrameTime);
            for (var i = 0; i < people.Length; i++)
            {
                // Putting them back after each frame keeps them in one another and keeps them from
                // getting on, which is what makes walkers pause.
                world.Entities.Write<LocalTransform>(people[i]).Position = places[i];
                if (!talk)
                    continue;
                // Those who talk are handed over again in each frame and their state is written
                // anew, so nothing can take them back in the meantime.
                Leader.HandOver(world.Entities, people[i], TalkLeader.Instance);
                world.Entities.Write<StateComponent>(people[i]) =
                    new StateComponent { ActionState = ActionState.Talking, MovementState = MovementState.Idle };
            }
        }
        world.Step(0.8f);
        // First makes sure that the case is what it claims to be: walkers pause by now, and those
        // who talk don't.
        Assert.All(people, person => Assert.Equal(!talk, world.Entities.Read<WalkProgress>(person).Pauses));
        // From here on nobody has held them, and 0.8 seconds must be enough to part them.
        Assert.InRange(Vector3.Distance(world.PlaceOf(people[0]), world.PlaceOf(people[1])), 0.43f, 1);
    }

    /// <summary>People used to walk to and fro for as long as something barred their way.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_pedestrian_who_does_not_get_on_stops_for_a_moment_and_then_turns_back(bool isCrowd)
    {
        using var world = new PeopleWorld(isCrowd);
        var person = world.AddPerson(Vector3.Zero, new Vector3(0, 0, 20));
        // The times add up: after 2 seconds he still walks, after 3.2 he stands, after 4.5 he
        // tries again, and by 8.5 he has turned back.
        Walk(seconds: 2);
        Assert.False(world.Entities.IsEnabled<MovesOtherwiseTag>(person));
        Walk(seconds: 1.2f);
        Assert.True(world.Entities.IsEnabled<MovesOtherwiseTag>(person), "His legs still move.");
        Walk(seconds: 1.3f);
        Assert.False(world.Entities.IsEnabled<MovesOtherwiseTag>(person));
        Walk(seconds: 4);
        // His target is now the place where he started.
        Assert.Equal(Vector3.Zero, world.Entities.Read<DestinationComponent>(person).Value);

        void Walk(float seconds)
        {
            for (float time = 0; time < seconds; time += PeopleWorld.FrameTime)
            {
                world.Step(PeopleWorld.FrameTime);
                // Takes him back to the start whenever he is more than half a metre away. He can
                // move but never gets on, as if something barred his way.
                if (world.PlaceOf(person).Length() > 0.5f)
                    world.Entities.Write<LocalTransform>(person).Position = Vector3.Zero;
            }
        }
    }

    /// <summary>Somebody on a detour whose target was behind a car walked to and fro beside it, for good.</summary>
    [Fact]
    public void A_pedestrian_who_walks_to_and_fro_gives_up()
    {
        using var world = new PeopleWorld();
        var person = world.AddPerson(Vector3.Zero, new Vector3(0, 0, 20));
        var destination = world.Entities.Read<DestinationComponent>(person);
        var stood = false;
        for (var frame = 0; frame < 10 * 50; frame++)
        {
            // The end changes every 125 frames, which is 2.5 seconds, so he walks between z = 2.5
            // and -2.5. The route is written again each frame so that it stays in force.
            var end = frame / 125 % 2 == 0 ? 2.5f : -2.5f;
            world.Entities.Write<NavAgentSteeringComponent>(person) = new() { SteeringTargetValue = new(0, 0, end), SteeringTarget = 1 };
            world.Step(PeopleWorld.FrameTime);
            // Remembers whether he stood in any frame, since the pause may be over by the end.
            stood |= world.Entities.IsEnabled<MovesOtherwiseTag>(person);
        }
        Assert.True(stood);
        // Giving up means that target and previous destination have changed places, compared with
        // the copy from the start.
        Assert.Equal(destination.SwapBack(), world.Entities.Read<DestinationComponent>(person));
    }

    /// <summary>Frightened people used to turn back at once: the time for which they had walked counted as if they had run.</summary>
    [Fact]
    public void A_pedestrian_who_begins_to_run_does_not_give_up()
    {
        using var world = new PeopleWorld();
        var person = world.AddPerson(Vector3.Zero, new Vector3(0, 0, 20), speed: 0.5f);
        // At 0.5 m/s he has come only about 2.75 m by now. That is little for somebody who runs,
        // and it mustn't be held against him.
        world.Step(5.5f);
        world.Entities.Write<PedestrianMovementSettings>(person).RunningValue = 4;
        world.Entities.Write<NextStateComponent>(person).TryToSetNextState(ActionState.ScaryRunning);
        for (var frame = 0; frame < 2 * 50; frame++)
        {
            world.Step(PeopleWorld.FrameTime);
            Assert.False(world.Entities.Read<WalkProgress>(person).Pauses);
        }
        // Two seconds at 4 m/s add up to 8 m to the 2.75 before. At least 8 shows that he ran
        // almost all the time.
        Assert.InRange(world.PlaceOf(person).Z, 8, 20);
    }

    /// <summary>
    /// He used to stop again and again, and to turn back: nobody could gain a metre in three seconds at his speed. He also glided: his legs
    /// would have moved only if he had walked faster than he can.
    /// </summary>
    [Fact]
    public void A_pedestrian_who_walks_very_slowly_takes_steps_and_gets_on_without_a_pause()
    {
        using var world = new PeopleWorld();
        var person = world.AddPerson(Vector3.Zero, new Vector3(0, 0, 20), speed: 0.3f);
        // Gives him a moment to set out, as the checks below hold from the first frame on.
        world.Step(0.2f);
        for (var frame = 0; frame < 20 * 50; frame++)
        {
            world.Step(PeopleWorld.FrameTime);
            Assert.False(world.Entities.Read<WalkProgress>(person).Pauses);
            Assert.False(world.Entities.IsEnabled<MovesOtherwiseTag>(person), "He glides.");
        }
        // At 0.3 m/s he can cover 6.06 m in 20.2 seconds, so 5.5 leaves hardly any time for
        // standing.
        Assert.InRange(world.PlaceOf(person).Z, 5.5f, 6.1f);
    }

    /// <summary>People who turned round at a node used to stop a metre behind it, as if something had barred their way.</summary>
    [Fact]
    public void A_pedestrian_who_turns_round_at_a_node_walks_on_at_once()
    {
        using var world = new PeopleWorld();
        var person = world.AddPerson(Vector3.Zero, new Vector3(0, 0, 5), speed: 1.1f);
        // He turns 1.4 m before the target, while he is still on his way to it.
        while (world.PlaceOf(person).Z < 3.6f)
            world.Step(PeopleWorld.FrameTime);
        ref var destination = ref world.Entities.Write<DestinationComponent>(person);
        destination = destination.SwapBack();
        for (var frame = 0; frame < 3 * 50; frame++)
        {
            world.Step(PeopleWorld.FrameTime);
            // His distance from the start shrinks now, but this is progress towards the new target
            // and not a reason to pause.
            Assert.False(world.Entities.Read<WalkProgress>(person).Pauses);
        }
    }

    /// <summary>At bus stops, people who stepped aside for others touched the bus, and got stuck there.</summary>
    [Fact]
    public void A_pedestrian_does_not_step_aside_into_a_car()
    {
        using var world = new PeopleWorld(isCrowd: false);
        world.Create<CalculateCollisionSystem>();
        var walker = world.AddPerson(Vector3.Zero, new Vector3(0, 0, 11));
        // Read from his own transform, so the car is on his right whichever way x runs.
        var right = world.Entities.Read<LocalTransform>(walker).Right;
        // The side of the car is 0.7 m from his line. Between it and the body of the person who
        // stands there, 0.45 m is free, less than the 0.5 m he needs, so he has to pass on the
        // left.
        world.AddVehicle(right * 1.7f + new Vector3(0, 0, 5), Vector3.UnitZ, new Vector3(2, 1.5f, 10));
        world.AddPerson(new Vector3(0, 0, 5), new Vector3(0, 0, 11), state: ActionState.Idle);
        for (var frame = 0; frame < 15 * 50 && world.PlaceOf(walker).Z < 8; frame++)
        {
            world.Step(PeopleWorld.FrameTime);
            // Checked in each frame, because even a short touch counts.
            Assert.False(world.Entities.IsEnabled<HasCollisionTag>(walker));
        }
        Assert.InRange(world.PlaceOf(walker).Z, 8, 9);
    }

    /// <summary>Waiting people used to slide along in front of the car, with still legs.</summary>
    [Theory]
    [InlineData(0, 0.8f)]
    [InlineData(0.7f, 0.8f)]
    [InlineData(-1.1f, 2)]
    [InlineData(0.9f, 0.5f)]
    public void A_waiting_pedestrian_steps_out_of_the_way_of_a_car_that_rolls_up_to_him(float besideMiddle, float speed)
    {
        using var world = new PeopleWorld();
        var car = world.AddVehicle(new Vector3(0, 0, -6), Vector3.UnitZ, new Vector3(2.2f, 1.5f, 4.4f));
        var person = world.AddPerson(new Vector3(besideMiddle, 0, 0), new Vector3(10, 0, 0), state: ActionState.Idle);
        // Lets him settle before the car starts, so that earlier movement isn't taken for sliding.
        world.Step(1);
        const int quarterSecond = 12;
        var before = world.PlaceOf(person);
        var slid = false;
        for (var frame = 1; frame <= 15 * 50; frame++)
        {
            ref var place = ref world.Entities.Write<LocalTransform>(car);
            place.Position += new Vector3(0, 0, speed * PeopleWorld.FrameTime);
            // Position and velocity are written together, so the car is where its speed says it
            // should be.
            world.Entities.Write<VelocityComponent>(car).Value = new Vector3(0, 0, speed);
            world.Step(PeopleWorld.FrameTime);
            if (frame % quarterSecond != 0)
                continue;
            // He slides if he has moved more than 0.1 m within 12 frames while he takes no steps.
            // For somebody who stands, MovesOtherwiseTag means that his legs move.
            var slides = Vector3.Distance(before, world.PlaceOf(person)) > 0.1f && !world.Entities.IsEnabled<MovesOtherwiseTag>(person);
            // One such interval is allowed, as the legs may start or stop within it. Two in a row
            // are not.
            Assert.False(slides && slid, "He slides.");
            (before, slid) = (world.PlaceOf(person), slides);
        }
        Assert.InRange(world.PlaceOf(person).Z, -0.1f, 1);
        // The car is 2.2 m wide, so he must be at least 1.1 m from its middle line, but he mustn't
        // go much farther than needed.
        Assert.InRange(MathF.Abs(world.PlaceOf(person).X), 1.1f, 2);
        Assert.False(world.Entities.IsEnabled<MovesOtherwiseTag>(person));
    }

    /// <summary>Only the first twelve people around somebody used to count, so frightened crowds ran through each other.</summary>
    [Theory]
    [InlineData(0.02f)]
    [InlineData(0.1f)]
    public void People_of_a_crowd_that_runs_to_one_place_keep_apart(float frameTime)
    {
        using var world = new PeopleWorld();
        var target = new Vector3(0, 0, 30);
        // Six rows of six, 0.6 m apart: person 8 stands in column 2 of row 1, at (1.2, 0, 0.6).
        // All run to the same place, so they get crowded on the way.
        var people = Enumerable.Range(0, 36).Select(i => new Vector3(i % 6 * 0.6f, 0, i / 6 * 0.6f))
            .Select(place => world.AddPerson(place, target, speed: 3.5f)).ToArray();
        var least = float.PositiveInfinity;
        for (var time = 0f; time < 8; time += frameTime)
        {
            // Passes the frame time of the case straight to the world, so that the second case
            // really makes steps of 0.1 seconds.
            world.World.Update(frameTime);
            for (var i = 0; i < people.Length; i++)
                for (var other = 0; other < i; other++)
                    least = MathF.Min(least, Vector3.Distance(world.PlaceOf(people[i]), world.PlaceOf(people[other])));
        }
        // They start 0.6 m apart, so the least distance can't be more. Below 0.25 m one would run
        // through the other.
        Assert.InRange(least, HalfPerson, 0.6f);
    }

    /// <summary>Without crowd avoidance, people used to walk through each other.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void People_who_meet_walk_past_each_other(bool isCrowd)
    {
        using var world = new PeopleWorld(isCrowd);
        var one = world.AddPerson(new Vector3(0, 0, -4), new Vector3(0, 0, 20));
        // They meet almost head on: 0.05 m to the side is far too little to pass without giving
        // way.
        var other = world.AddPerson(new Vector3(0.05f, 0, 4), new Vector3(0, 0, -20));
        for (var frame = 0; frame < 5 * 50; frame++)
        {
            world.Step(PeopleWorld.FrameTime);
            Assert.True(Vector3.Distance(world.PlaceOf(one), world.PlaceOf(other)) > HalfPerson);
        }
        // He has come 6 to 8 m in 5 seconds, so he has got past the other one without stopping for
        // long.
        Assert.InRange(world.PlaceOf(one).Z, 2, 4);
    }

    /// <summary>People used to tread on the spot before a car that covers their target.</summary>
    [Fact]
    public void A_pedestrian_whose_target_is_under_a_car_stands_still_before_it()
    {
        using var world = new PeopleWorld();
        // The car covers z from 4.9 to 7.1, and the target at 6 is under its middle.
        world.AddVehicle(new Vector3(0, 0, 6), Vector3.UnitX, new Vector3(2.2f, 1.5f, 4.4f));
        var person = world.AddPerson(Vector3.Zero, new Vector3(0, 0, 6));
        world.Step(2);
        // After 2 seconds he is still on the way and takes steps. After 6 he must have stopped
        // them, because he can't get nearer.
        Assert.False(world.Entities.IsEnabled<MovesOtherwiseTag>(person));
        world.Step(4);
        Assert.True(world.Entities.IsEnabled<MovesOtherwiseTag>(person));
    }

    [Fact]
    public void A_crowd_moves_the_same_on_one_core_and_on_all()
    {
        // The number of threads is shared by all worlds, so the old value is put back in the end,
        // even if the comparison fails.
        var threads = JobScheduler.ThreadCount;
        try
        {
            JobScheduler.ThreadCount = 1;
            var alone = Places();
            JobScheduler.ThreadCount = Environment.ProcessorCount;
            var together = Places();
            // Looks for the first frame in which any position differs in the least. The default is
            // -1 because 0 is a frame too, and a failure thus shows where the runs part.
            Assert.Equal(-1, Enumerable.Range(0, alone.Count).FirstOrDefault(frame => !alone[frame].SequenceEqual(together[frame]), -1));
        }
        finally
        {
            JobScheduler.ThreadCount = threads;
        }
    }

    /// <summary>The positions of all pedestrians in each frame, on a crowded square with standing and driving cars.</summary>
    static List<Vector3[]> Places()
    {
        // The generator is made anew with the same seed, so both runs start with the same people
        // and cars.
        var random = new Random(3);
        using var world = new PeopleWorld();
        Vector3 Anywhere() => new((float)random.NextDouble() * 60, 0, (float)random.NextDouble() * 60);
        var people = Enumerable.Range(0, 1000).Select(_ => world.AddPerson(Anywhere(), Anywhere())).ToArray();
        for (var i = 0; i < 10; i++)
            world.AddVehicle(Anywhere(), Anywhere() - Anywhere(), new Vector3(2, 2, 5));
        var places = new List<Vector3[]>();
        for (var frame = 0; frame < 250; frame++)
        {
            world.Step(PeopleWorld.FrameTime);
            // Stores the places as values of their own for this frame, since the entities move on
            // in the next.
            places.Add(Array.ConvertAll(people, world.PlaceOf));
        }
        return places;
    }

    /// <summary>The sum of all turns of a person within these seconds, in degrees.</summary>
    static float Turned(PeopleWorld world, Entity person, int seconds, Action<int> beforeFrame)
    {
        // Adds up the size of each turn, so a swing to the left and back again counts twice and
        // doesn't cancel out.
        float turned = 0;
        for (var frame = 0; frame < seconds * 50; frame++)
        {
            var before = world.Entities.Read<LocalTransform>(person).Forward;
            // Runs before the step, so what it changes already counts in the same frame.
            beforeFrame(frame);
            world.Step(PeopleWorld.FrameTime);
            turned += Angles.Between(before, world.Entities.Read<LocalTransform>(person).Forward);
        }
        return turned;
    }

    /// <summary>
    /// Metres on the ground from a place to the outline of a vehicle, and 0 within it. The place is
    /// turned into the vehicle's own axes, and half its size is taken off: 1.3 m beside the middle
    /// of a car 2 m wide gives 0.3. Height is ignored.
    /// </summary>
    static float DistanceTo(PeopleWorld world, Entity vehicle, Vector3 place)
    {
        var transform = world.Entities.Read<LocalTransform>(vehicle);
        var beyond = Vector3.Abs(Vector3.Transform(place - transform.Position, Quaternion.Conjugate(transform.Rotation)))
            - world.Entities.Read<BoundsComponent>(vehicle).Extents;
        return Vector3.Max(beyond with { Y = 0 }, Vector3.Zero).Length();
    }

    /// <summary>
    /// At most 0.4 m from the middle, so a person starts with his centre well within the half width
    /// of 0.6 m.
    /// </summary>
    Vector3 OnPavement(float z) => new(Between(-0.4f, 0.4f), 0, z);
    float Between(float least, float most) => least + (most - least) * (float)random.NextDouble();
}
