/*
 * Runs short simulations of pedestrians and checks where they get to, or which state and tags they
 * hold, after some seconds. A test fills a PeopleWorld with people, cars, kerbs or lights, adds
 * the further systems and configs its case needs, steps the world and compares the outcome with a
 * range. Most ranges are speed times time, at 1.4 m/s for walking and 2.8 m/s for running, less a
 * little for starting or turning. Cars on a crosswalk are entries in the lane map, which tests
 * write through CarsOnLanes once AddKerb has given the cars their places. Cars that touch people
 * are vehicles with a transform and bounds.
 */
using System.Numerics;
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.CrowdAnim;
using Streethaul.Sim.Culling;
using Streethaul.Sim.Npc;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Sound;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>What pedestrians do besides walking, and how they return to it.</summary>
public sealed class PeopleStatesTest : IDisposable
{
    /// <summary>
    /// Even 20 s of running cover only 56 m, so people who are sent here are still on their way
    /// when a test looks at them.
    /// </summary>
    static readonly Vector3 North = new(0, 0, 100);

    /// <summary>
    /// xUnit makes a new instance of the class for each test case, so every case starts with a
    /// fresh world. Tests that need the movement without a crowd make a second world of their own.
    /// </summary>
    readonly PeopleWorld world = new();

    EntityManager Entities => world.Entities;

    public void Dispose() => world.Dispose();

    [Fact]
    public void Pedestrians_wait_at_red_and_cross_at_green()
    {
        var light = Entities.Create(ComponentType.Of<LightHandlerComponent>());
        var person = world.AddPerson(Vector3.Zero, North, state: ActionState.WaitForGreenLight);
        Entities.Write<DestinationComponent>(person).DestinationLightEntity = light;
        // The three states follow one another on the same person, so a step taken in any of them
        // still shows in his distance from the origin. Walking for one of these 3 s periods would
        // be 4.2 m.
        foreach (var state in (LightState[])[LightState.Red, LightState.RedYellow, LightState.Yellow])
        {
            Entities.Write<LightHandlerComponent>(light).State = state;
            world.Step(3);
            Assert.InRange(world.PlaceOf(person).Length(), 0, 0.1f);
        }
        Entities.Write<LightHandlerComponent>(light).State = LightState.Green;
        world.Step(3);
        Assert.Equal(ActionState.CrossingTheRoad, Entities.GetActionState(person));
        // 3 s at 1.4 m/s make 4.2 m. The lower bound leaves half a second for the change of state.
        Assert.InRange(world.PlaceOf(person).Z, 3.5f, 4.3f);
    }

    /// <summary>An author's own state that only makes people run used to count as flight, and they ran across at red.</summary>
    [Fact]
    public void A_jogger_waits_at_red_and_runs_across_at_green()
    {
        const ActionState jogging = (ActionState)512;
        // The state gets its meaning from these two entries: the first makes it additive, so that
        // it can be held along with waiting, and the second ties it to running.
        world.Add(new StateData { SourceState = jogging, StateType = StateType.Additive });
        world.Add(new MovementStateActionBindingData { PedestrianActionState = jogging, PedestrianMovementState = MovementState.Running });
        var light = Entities.Create(ComponentType.Of<LightHandlerComponent>());
        Entities.Write<LightHandlerComponent>(light).State = LightState.Red;
        var person = world.AddPerson(Vector3.Zero, North, speed: 1.4f, state: ActionState.WaitForGreenLight);
        Entities.Write<DestinationComponent>(person).DestinationLightEntity = light;
        Entities.TryToSetNextState(person, jogging);
        world.Step(5);
        Assert.InRange(world.PlaceOf(person).Length(), 0, 0.2f);
        Assert.True(Entities.Read<StateComponent>(person).IsMovementState(MovementState.Idle), "He would run on the spot.");
        Entities.Write<LightHandlerComponent>(light).State = LightState.Green;
        world.Step(5);
        // Running is twice the walking speed, so 5 s make 14 m at most. The lower bound allows for
        // about one second lost at the start.
        Assert.InRange(world.PlaceOf(person).Z, 11, 14.5f);
    }

    [Theory]
    [InlineData(LightState.Yellow)]
    [InlineData(LightState.Red)]
    public void A_pedestrian_who_is_still_on_the_pavement_when_green_ends_stays_there(LightState state)
    {
        var light = Entities.Create(ComponentType.Of<LightHandlerComponent>());
        Entities.Write<LightHandlerComponent>(light).State = state;
        // Both are already crossing when the light is no longer green. What differs is how far
        // they have come: 0.2 m against 3 m north of the kerb.
        var late = world.AddPerson(new Vector3(0, 0, 0.2f), North, state: ActionState.CrossingTheRoad);
        var early = world.AddPerson(new Vector3(5, 0, 3), North, state: ActionState.CrossingTheRoad);
        foreach (var person in (Entity[])[late, early])
        {
            Entities.Write<DestinationComponent>(person).DestinationLightEntity = light;
            // AddPerson has set this to each one's own place, which would put both right at their
            // kerb. The origin stands for the kerb instead.
            Entities.Write<DestinationComponent>(person).PreviousDestination = Vector3.Zero;
        }
        world.Step(3);
        Assert.InRange(world.PlaceOf(late).Z, 0, 0.5f);
        // He started at 3 m and goes on for 3 s, which makes 3 + 4.2 = 7.2 m.
        Assert.InRange(world.PlaceOf(early).Z, 6, 8);
    }

    [Fact]
    public void Pedestrians_cross_a_road_without_lights_only_after_the_car_on_the_crosswalk_has_left()
    {
        // The car covers x from -1.5 to 3.5 and z from 3 to 5, so it bars the straight way along x
        // = 0.
        var (kerb, car) = AddKerbBehindCar();
        var person = world.AddPerson(Vector3.Zero, new Vector3(0, 0, 9), state: ActionState.WaitForGreenLight);
        Entities.Write<DestinationComponent>(person).DestinationNode = kerb;
        world.Step(5);
        Assert.InRange(world.PlaceOf(person).Length(), 0, 0.1f);
        // Only the entry in the lane map is moved, as this car has no transform. It now covers x
        // from 5.5 to 10.5 and leaves the way free.
        CarsOnLanes.PlaceOf(car).Position = new Vector3(8, 0, 4);
        world.Step(3);
        Assert.InRange(world.PlaceOf(person).Z, 3, 5);
    }

    /// <summary>Pedestrians used to wait for as long as a queue stood on the crosswalk, which could take minutes.</summary>
    /// <param name="gap">Metres between two bumpers.</param>
    [Theory]
    [InlineData(1.6f, 0, true)]
    [InlineData(0.3f, 0, false)]
    [InlineData(1.6f, 0.5f, false)]
    public void Pedestrians_cross_between_standing_cars_if_there_is_room(float gap, float speedOfFirst, bool crosses)
    {
        var size = new Vector3(2, 1.5f, 5);
        // Centres are 5 m plus the gap apart, the first at x = 8. With 1.6 m the second car covers
        // -1.1 to 3.9 and the third ends at -2.7, so the opening lies to the side of the walker.
        // With 0.3 m it lies right before him, from -0.1 to 0.2, but is too narrow.
        Entity[] queue = [.. Enumerable.Range(0, 4).Select(i => world.AddVehicle(new(8 - i * (size.Z + gap), 0, 4), Vector3.UnitX, size))];
        var kerb = AddKerb(queue);
        for (var i = 0; i < queue.Length; i++)
        {
            // The entry repeats the place of the vehicle, so that the lane map and the transform
            // agree. Each car but the first names the one ahead as its obstacle. In the third case
            // only the first car rolls, and that alone must keep people from walking into a gap of
            // 1.6 m.
            CarsOnLanes.PlaceOf(queue[i]) = OnCrosswalk(queue[i], Entities.Read<LocalTransform>(queue[i]).Position, size) with
            {
                Speed = i == 0 ? speedOfFirst : 0,
                ObstacleEntity = i == 0 ? Entity.Null : queue[i - 1],
            };
        }
        var person = world.AddPerson(Vector3.Zero, new Vector3(0, 0, 9), state: ActionState.WaitForGreenLight);
        Entities.Write<DestinationComponent>(person).DestinationNode = kerb;
        // The target is 9 m away, so 8 m means that he is past the cars, which end at z = 5.
        Assert.InRange(FarthestPlaceOf(person, 15), crosses ? 8 : 0, crosses ? 20 : 0.1f);
    }

    /// <summary>Pedestrians used to take a step towards the car each time it stopped. Now they take one at most.</summary>
    [Theory]
    [InlineData(0.2f, 0.1f)]
    [InlineData(0.6f, 0.7f)]
    public void A_pedestrian_who_waits_for_a_car_in_stop_and_go_traffic_stands_still(float stop, float farthest)
    {
        var (kerb, car) = AddKerbBehindCar();
        // The car now covers x from -7.5 to -2.5: it is short of the walker's path and faces it.
        CarsOnLanes.PlaceOf(car).Position = new Vector3(-5, 0, 4);
        var person = world.AddPerson(Vector3.Zero, new Vector3(0, 0, 9), state: ActionState.WaitForGreenLight);
        Entities.Write<DestinationComponent>(person).DestinationNode = kerb;
        // Ten rounds take 4 s with the short stop and 8 s with the long one. The test changes only
        // the speed and leaves the position alone, so the car is equally near in every round.
        for (var jolt = 0; jolt < 10; jolt++)
        {
            CarsOnLanes.PlaceOf(car).Speed = 0.9f;
            world.Step(0.2f);
            CarsOnLanes.PlaceOf(car).Speed = 0;
            world.Step(stop);
        }
        // Walking during every stop would add up to 2.8 m for stops of 0.2 s and 8.4 m for stops
        // of 0.6 s. The bound of 0.7 m has room for a single step.
        Assert.InRange(world.PlaceOf(person).Length(), 0, farthest);
        world.Step(3);
        // The last round left the speed at 0, so the car now stands for good and he can pass in
        // front of it: 3 s make 4.2 m.
        Assert.InRange(world.PlaceOf(person).Z, 3, 5);
    }

    /// <summary>
    /// Cars creep past people who stand at the edge of the road. Some people used to wait for minutes until no car moved.
    /// </summary>
    [Fact]
    public void A_pedestrian_does_not_wait_for_minutes_while_cars_creep_past()
    {
        var (kerb, car) = AddKerbBehindCar();
        // The front of the car is at x = -1.5, close to the path, and its speed stays at 0.9 for
        // the whole test. So he can't be released by a stop, only by having waited long enough.
        CarsOnLanes.PlaceOf(car).Position = new Vector3(-4, 0, 4);
        CarsOnLanes.PlaceOf(car).Speed = 0.9f;
        var person = world.AddPerson(Vector3.Zero, new Vector3(0, 0, 9), state: ActionState.WaitForGreenLight);
        Entities.Write<DestinationComponent>(person).DestinationNode = kerb;
        world.Step(10);
        // The two checks enclose his patience: he must still stand after 10 s, and must have
        // crossed within the 50 s that follow.
        Assert.InRange(world.PlaceOf(person).Length(), 0, 0.1f);
        Assert.InRange(FarthestPlaceOf(person, 50), 8, 20);
    }

    /// <summary>The search for a path between the cars used to end at the car, and the pedestrian waited until it left.</summary>
    [Fact]
    public void A_pedestrian_walks_round_a_car_that_stands_on_the_far_side_of_a_wide_road()
    {
        const float width = 10.6f;
        // The car covers x from -1.3 to 2.9 and z from 6.85 to 8.95. It bars the straight way, but
        // leaves more than 1.6 m between itself and the far kerb at 10.6.
        Vector3 place = new(0.8f, 0, 7.9f), size = new(2.1f, 1.5f, 4.2f);
        var car = world.AddVehicle(place, Vector3.UnitX, size);
        var kerb = AddKerb(car);
        CarsOnLanes.PlaceOf(car) = OnCrosswalk(car, place, size);
        var person = world.AddPerson(Vector3.Zero, new Vector3(0, 0, width), state: ActionState.WaitForGreenLight);
        Entities.Write<DestinationComponent>(person).DestinationNode = kerb;
        // 9.6 m is beyond the far side of the car at 8.95, so he can't pass this check by stopping
        // beside it.
        Assert.InRange(FarthestPlaceOf(person, 50), width - 1, 20);
    }

    /// <summary>A car comes every three seconds, so that no gap is long enough to cross.</summary>
    [Fact]
    public void Drivers_let_a_pedestrian_cross_who_has_waited_for_long_in_steady_traffic()
    {
        // 30 m at 11 m/s are about 2.7 s from one arrival to the next.
        const float speed = 11, distance = 30;
        var (kerb, car) = AddKerbBehindCar();
        // Drive reads from this component the speed that is asked of the driver. The car is a bare
        // entity otherwise, so it has to be added here.
        Entities.Add<TrafficApproachDataComponent>(car);
        var person = world.AddPerson(Vector3.Zero, new Vector3(0, 0, 9), state: ActionState.WaitForGreenLight);
        Entities.Write<DestinationComponent>(person).DestinationNode = kerb;
        // The world runs on between the two calls, while each call measures anew. So he must wait
        // through the first 25 s and get across in the second 25 s.
        Assert.InRange(FarthestPlaceOf(person, 25, Drive), 0, 0.1f);
        Assert.InRange(FarthestPlaceOf(person, 25, Drive), 8, 20);

        // The car slows down when it is asked to, and stops for people on the road. When it has passed, it counts as the next one.
        void Drive()
        {
            // The request is read and then reset to -1, which Drive takes as no request. It
            // therefore holds for one frame unless it is made again.
            var limit = Entities.Read<TrafficApproachDataComponent>(car).ApproachSpeed;
            Entities.Write<TrafficApproachDataComponent>(car).ApproachSpeed = -1;
            // This must be a reference: the speed and position below have to reach the entry in
            // the lane map and not a copy.
            ref var onLane = ref CarsOnLanes.PlaceOf(car);
            // A person on the road comes first and stops the car. Otherwise a request sets the
            // speed, and without one the car goes on at 11 m/s, which is 0.22 m per frame.
            onLane.Speed = Entities.GetActionState(person) == ActionState.CrossingTheRoad ? 0 : limit < 0 ? speed : limit;
            onLane.Position.X += onLane.Speed * PeopleWorld.FrameTime;
            if (onLane.Position.X > 0)
                onLane.Position.X -= distance;
        }
    }

    [Fact]
    public void A_pedestrian_who_is_scared_while_waiting_for_a_car_does_not_run_in_circles()
    {
        // The car stands across his way for the whole test, so he is sure to be idle when the
        // scare comes.
        var (kerb, _) = AddKerbBehindCar();
        var person = world.AddPerson(Vector3.Zero, new Vector3(0, 0, 9), state: ActionState.WaitForGreenLight);
        Entities.Write<DestinationComponent>(person).DestinationNode = kerb;
        world.Step(1);
        // Without this check the last one could pass because he had never been idle at all.
        Assert.True(Entities.IsEnabled<IdleTag>(person));
        Entities.TryToSetNextState(person, ActionState.ScaryRunning);
        world.Step(0.1f);
        Assert.False(Entities.IsEnabled<IdleTag>(person), "An idle pedestrian would never be seen to reach the target.");
    }

    [Fact]
    public void Talkers_change_their_gestures_and_walk_on_when_their_time_is_over()
    {
        world.Add(new TalkSpawnSettingsReference { Config = new TalkSpawnSettings() });
        world.Create<StopTalkStateSystem>();
        world.Create<DisableTalkStateSystem>();
        world.Create<SwitchTalkingKeySystem>();
        // He stops at 20 s, which is as long as the loop below runs.
        var talker = AddTalker(until: 20);
        var gestures = 0;
        for (var second = 0; second < 20; second++)
        {
            world.Step(1);
            // The test resets the tag, since the animation system that would do so doesn't run here.
            if (Entities.IsEnabled<UpdateCustomAnimationTag>(talker))
                gestures++;
            Entities.SetEnabled<UpdateCustomAnimationTag>(talker, false);
        }
        // 4 to 7 changes in 20 s mean one every 3 to 5 s. The loop looks once a second, so two
        // changes within the same second would count as one.
        Assert.InRange(gestures, 4, 7);
        Assert.InRange(world.PlaceOf(talker).Length(), 0, 0.1f);
        world.Step(3);
        Assert.False(Entities.Has<TalkComponent>(talker));
        // The 3 s after the talk make 4.2 m of walking at most, so he has to set off almost at
        // once.
        Assert.InRange(world.PlaceOf(talker).Z, 3, 4.3f);
    }

    /// <summary>People used to talk on while a bus swung over them.</summary>
    [Fact]
    public void A_talker_whom_a_car_touches_makes_room()
    {
        world.Create<StopTalkStateSystem>();
        world.FreePeopleFromCars();
        var talker = AddTalker(until: 20);
        world.Step(0.5f);
        Assert.True(Entities.Has<TalkComponent>(talker));
        // The car covers x from -0.1 to 1.9, so the talker at x = 0 is just inside its left side
        // and the shorter way out is towards negative x.
        world.AddVehicle(new Vector3(0.9f, 0, 0), Vector3.UnitZ, new Vector3(2, 1.5f, 4));
        world.Step(2);
        // Only 2.5 s have passed and his time would be over at 20 s, so it is the car that ended
        // the talk.
        Assert.False(Entities.Has<TalkComponent>(talker));
        Assert.InRange(world.PlaceOf(talker).X, -3, -0.2f);
    }

    [Fact]
    public void Pedestrians_run_from_a_scare_until_they_have_calmed_down()
    {
        const float Fright = 5; // seconds
        LetPeopleBeScared(Fright);
        // One walks towards the scare at the origin, one walks away from it near by, and one is 20
        // m off and must not notice it.
        var towards = world.AddPerson(new Vector3(0, 0, -8), North);
        var away = world.AddPerson(new Vector3(2, 0, 8), North + new Vector3(2, 0, 0));
        var farOff = world.AddPerson(new Vector3(4, 0, 20), North + new Vector3(4, 0, 0));
        // He turns back towards his previous destination. AddPerson sets that to the place where
        // he stands, so he needs one far behind him to have somewhere to run.
        Entities.Write<DestinationComponent>(towards).PreviousDestination = -North;

        world.World.Find<CustomAreaTriggerCreatorSystem>()!.CreateAreaTrigger(Vector3.Zero);
        world.Step(4);
        // 4 s of running make 11.2 m, which would take him to -19.2. He may lose about 1.5 s of
        // that by turning round, while the one who already walks the right way may lose only half
        // a second.
        Assert.InRange(world.PlaceOf(towards).Z, -8 - 4 * 2.8f, -15);
        Assert.InRange(world.PlaceOf(away).Z, 8 + 3.5f * 2.8f, 8 + 4 * 2.8f);
        Assert.InRange(world.PlaceOf(farOff).Z, 20 + 3.5f * 1.4f, 20 + 4 * 1.4f);

        world.Step(Fright);
        // 9 s have passed since a scare of 5 s, so over the next second he must cover about 1.4 m
        // and not 2.8 m.
        var calm = world.PlaceOf(away).Z;
        world.Step(1);
        Assert.InRange(world.PlaceOf(away).Z - calm, 1.2f, 1.5f);
        Assert.True(Entities.Query().All<TriggerComponent>().IsEmpty);
    }

    /// <summary>One who was scared again just when he had got away from the car used to run for the rest of his life.</summary>
    [Fact]
    public void Pedestrians_who_are_scared_again_while_they_escape_from_a_car_calm_down_later()
    {
        const float Fright = 0.5f; // seconds
        const int People = 40; // each is scared again one frame later than the one before
        LetPeopleBeScared(Fright);
        world.FreePeopleFromCars();
        var scares = world.World.Find<CustomAreaTriggerCreatorSystem>()!;
        var people = new Entity[People];
        for (var i = 0; i < People; i++)
        {
            // People are 8 m apart and each scare reaches 2 m, so a scare meets only the person it
            // is meant for.
            var east = new Vector3(8 * i, 0, 0);
            people[i] = world.AddPerson(east + new Vector3(1.1f, 0, 0), east + North);
            scares.CreateAreaTrigger(world.PlaceOf(people[i]) - Vector3.UnitZ, distance: 2, 1.5f * PeopleWorld.FrameTime);
        }
        world.Step(0.2f);
        // The car is 2 m wide and its middle is 1.1 m to the side, so its flank is 0.1 m from the
        // person's middle, within his radius of 0.3 m. Places are read now because everybody has
        // moved since the first scare.
        foreach (var person in people)
            world.AddVehicle(world.PlaceOf(person) + new Vector3(-1.1f, 0, 1), Vector3.UnitZ, new Vector3(2, 1.5f, 4));
        world.Step(Fright);
        // One frame passes per person, so the second scares come from 0.5 s to 1.28 s after the
        // cars. That tries 40 successive frames of the escape.
        foreach (var person in people)
        {
            scares.CreateAreaTrigger(world.PlaceOf(person) - Vector3.UnitZ, distance: 2, 1.5f * PeopleWorld.FrameTime);
            world.Step(PeopleWorld.FrameTime);
        }
        world.Step(0.2f);
        // This shows that the second scare took effect. Otherwise all would be walking below even
        // if nobody had been scared twice.
        Assert.Equal(MovementState.Running, Entities.Read<StateComponent>(people[^1]).MovementState);
        world.Step(10);
        Assert.All(people, person => Assert.Equal(MovementState.Walking, Entities.Read<StateComponent>(person).MovementState));
    }

    /// <param name="duration">Seconds for which a scare lasts.</param>
    void LetPeopleBeScared(float duration)
    {
        // The duration goes into the second entry, at index 1. The first entry only fills index 0
        // and keeps its default values.
        world.Add(new TriggerConfigReference
        {
            Config = new TriggerConfig { TriggerDataConfigs = [default, new TriggerDataConfig { ImpactTriggerDuration = duration }] }
        });
        world.Create<AreaTriggerSystem>();
        world.Create<AreaTriggerPlaybackSystem>();
        world.Create<TriggerImpactSystem>();
        world.Create<ActivateRunningScaryStateSystem>();
        world.Create<DisableScaryStateSystem>();
        // Tests look this system up in the world to set off a scare, so they have to call this
        // method first.
        world.Create<CustomAreaTriggerCreatorSystem>();
    }

    /// <summary>He used to run on to the end of his path round a car, towards the danger.</summary>
    [Fact]
    public void A_scared_pedestrian_turns_back_at_once_also_on_his_way_round_a_car()
    {
        // Without a crowd, PedestrianMovementSystem moves him, and the steering target set below
        // stands for his way round a car.
        using var street = new PeopleWorld(isCrowd: false);
        street.Create<ActivateRunningScaryStateSystem>();
        var person = street.AddPerson(Vector3.Zero, North);
        street.Entities.Write<DestinationComponent>(person).PreviousDestination = -North;
        street.Entities.Add<EnabledNavigationTag>(person);
        street.Entities.Write<NavAgentSteeringComponent>(person) = new() { SteeringTargetValue = North, SteeringTarget = 1 };
        // The danger lies ahead, where he is steered to. The tag is added by hand, so the test
        // needs neither a trigger nor the systems that handle one.
        street.Entities.Add(person, new ProcessScaryRunningTag { TriggerPosition = North });
        street.Entities.Add<ScaryRunningTag>(person);
        street.Entities.SetEnabled<ScaryRunningTag>(person, false);
        street.Step(3);
        // 3 s of running make 8.4 m. The upper bound of -3 leaves almost 2 s for turning round.
        Assert.InRange(street.PlaceOf(person).Z, -3 * 2.8f, -3);
    }

    [Fact]
    public void Only_a_few_scared_pedestrians_scream_and_only_in_view_of_the_player()
    {
        const int Limit = 3;
        // The chance is 1, so luck plays no part: only the limit and the view decide who screams.
        world.Add(new ScaryTriggerConfigReference
        {
            Config = new ScaryTriggerConfig { ScreamSoundId = 1, ChanceToScream = 1, ScreamEntityLimit = Limit }
        });
        var template = Entities.Create(
            ComponentType.Of<EntityTemplate>(),
            ComponentType.Of<SoundComponent>(),
            ComponentType.Of<SoundVolume>(),
            ComponentType.Of<TrackSoundComponent>());
        Entities.Add(template, new SoundSharedType(SoundType.Tracking));
        world.Create<ActivateRunningScaryStateSystem>();
        world.Create<LifeTimeEntitySystem>();
        // Of the 12 people, the 6 with even numbers are in view. That is twice the limit, so the
        // limit must take effect, and as many others are there who must stay silent.
        for (var i = 0; i < 4 * Limit; i++)
        {
            var person = world.AddPerson(new Vector3(4 * i, 0, 8), North);
            Entities.Add<InViewOfCameraTag>(person);
            Entities.SetEnabled<InViewOfCameraTag>(person, i % 2 == 0);
            Entities.Add<ScaryRunningTag>(person);
            Entities.SetEnabled<ScaryRunningTag>(person, false);
            Entities.Add<ProcessScaryRunningTag>(person);
        }
        world.Step(0.1f);
        var screams = Entities.Query().All<ScreamSoundTag, TrackSoundComponent>().ToArray();
        Assert.Equal(Limit, screams.Length);
        Assert.All(
            screams,
            scream => Assert.True(Entities.IsEnabled<InViewOfCameraTag>(Entities.Read<TrackSoundComponent>(scream).TargetEntity)));

        // When these screams are over, other pedestrians can scream.
        world.Step(4);
        Assert.True(Entities.Query().All<ScreamSoundTag>().IsEmpty);
    }

    [Fact]
    public void A_pedestrian_who_is_touched_by_a_car_steps_aside_and_walks_on()
    {
        world.FreePeopleFromCars();
        var person = world.AddPerson(new Vector3(1.1f, 0, 0), North);
        // The car covers x from -1 to 1 and z from -1 to 3. He stands 0.1 m from its flank and his
        // way leads along it.
        world.AddVehicle(new Vector3(0, 0, 1), Vector3.UnitZ, new Vector3(2, 1.5f, 4));
        world.Step(1);
        Assert.True(Entities.IsEnabled<CustomMovementTag>(person));
        world.Step(12);
        // He must have finished the escape, and not merely have been carried north by it.
        // Undisturbed walking for 13 s would be 18.2 m, which gives the upper bound.
        Assert.False(Entities.Has<AntistuckDestinationComponent>(person));
        Assert.InRange(world.PlaceOf(person).Z, 8, 18);
    }

    /// <summary>They all take the same way round the car, and used to walk it in one another.</summary>
    [Fact]
    public void Pedestrians_who_escape_from_the_same_car_keep_apart()
    {
        using var street = new PeopleWorld(isCrowd: false);
        street.FreePeopleFromCars();
        street.Create<CalculateCollisionSystem>();
        // The car lies across the way, with x from -3 to 3 and z from 4 to 6, and all three start
        // in front of it.
        street.AddVehicle(new Vector3(0, 0, 5), Vector3.UnitX, new Vector3(2, 1.5f, 6));
        Entity[] people =
        [
            street.AddPerson(new Vector3(0.2f, 0, 0.4f), North), street.AddPerson(new Vector3(0.8f, 0, 0), North),
            street.AddPerson(new Vector3(1.7f, 0, 0), North),
        ];
        var closest = float.MaxValue;
        for (var i = 0; i < 100; i++)
        {
            // 0.15 s are 7.5 frames, which Step rounds to 8. The loop thus covers 16 s and looks
            // at the distances every 0.16 s.
            street.Step(0.15f);
            foreach (var one in people)
                foreach (var other in people)
                    if (one != other)
                        closest = MathF.Min(closest, Vector3.Distance(street.PlaceOf(one), street.PlaceOf(other)));
        }
        Assert.All(people, person => Assert.InRange(street.PlaceOf(person).Z, 8, 30));
        // The two nearest start about 0.72 m apart, so they may close up on the way round, but not
        // to less than 0.3 m.
        Assert.InRange(closest, 0.3f, 1);
    }

    /// <summary>Those who waited at a kerb, or whom a game had taken over, used to stay under a car that had got there.</summary>
    /// <param name="least">Metres from the car's middle to where he gets at least.</param>
    [Theory]
    [InlineData(false, 1.2f)]
    [InlineData(true, 1.1f)]
    public void A_pedestrian_who_stands_makes_room_for_a_car_that_touches_him(bool isTakenOver, float least)
    {
        world.FreePeopleFromCars();
        // He starts 0.1 m inside the car that comes later, whose flank is at x = 1. Both lower
        // bounds therefore ask him to get clear of it.
        var person = world.AddPerson(new Vector3(0.9f, 0, 0), North, state: ActionState.WaitForGreenLight);
        world.Step(0.1f);
        // The handover comes after he has begun to wait and before the car is there, so the escape
        // has to work while another leader has him.
        if (isTakenOver)
            Leader.HandOver(Entities, person, GameLeader.Instance);
        world.AddVehicle(new Vector3(0, 0, 1), Vector3.UnitZ, new Vector3(2, 1.5f, 4));
        world.Step(2);
        Assert.InRange(world.PlaceOf(person).X, least, 2);
    }

    /// <summary>The position of a car isn't exactly its middle. People used to stand in the end that reaches farther.</summary>
    [Fact]
    public void A_pedestrian_who_stands_makes_room_for_the_whole_car()
    {
        world.FreePeopleFromCars();
        var person = world.AddPerson(new Vector3(0, 0, 1.9f), North, speed: 0, ActionState.Idle);
        var car = world.AddVehicle(Vector3.Zero, Vector3.UnitZ, new Vector3(2, 1.5f, 4));
        // With this shift the car reaches from z = -1.75 to 2.25. Someone who reckons from its
        // position would take 2 for the front end and stop too early, so the check asks for 2.45.
        Entities.Write<BoundsComponent>(car).Center = new Vector3(0, 0, 0.25f);
        world.Step(4);
        Assert.InRange(world.PlaceOf(person).Z, 2.45f, 2.8f);
    }

    [Fact]
    public void A_pedestrian_gets_away_from_a_car_that_slides_over_him_on_its_side()
    {
        var person = world.AddPerson(new Vector3(0.3f, 0, 0), North, speed: 0, ActionState.Idle);
        var car = world.AddVehicle(new Vector3(0, 0.9f, 0), Vector3.UnitZ, new Vector3(2, 1.5f, 4));
        // On its side, the car's height of 1.5 m lies along x, so it covers -0.75 to 0.75 there,
        // and its width of 2 m stands upright.
        Entities.Write<LocalTransform>(car).Rotation *= Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.PI / 2);
        // The test reports the collision itself, since it creates no system that would find it.
        Entities.SetEnabled<HasCollisionTag>(person, true);
        world.Step(2);
        Assert.InRange(world.PlaceOf(person).X, 1, 2);
    }

    /// <summary>Moving away from the car used to end the fall: the pedestrian never got up, and the car waited for good.</summary>
    [Fact]
    public void A_pedestrian_on_the_ground_does_not_move_away_from_a_car()
    {
        world.FreePeopleFromCars();
        var person = world.AddPerson(new Vector3(1.1f, 0, 0), North);
        world.AddVehicle(new Vector3(0, 0, 1), Vector3.UnitZ, new Vector3(2, 1.5f, 4));
        // The fall has to begin before the escape is asked for, as the test is about which of the
        // two wins.
        Assert.True(Leader.HandOver(Entities, person, FallLeader.Instance));
        var commands = new EntityCommandBuffer(Entities);
        AntistuckUtils.ActivateAntistuck(commands, person);
        // The buffer only records the request. It reaches the person on playback, and without that
        // the check below would not test this request.
        commands.Playback();
        world.Step(2);
        Assert.InRange(Vector3.Distance(world.PlaceOf(person), new Vector3(1.1f, 0, 0)), 0, 0.01f);

        // Once he is let go he must get away from the car and walk on: 12 s make 16.8 m at most.
        FallLeader.Instance.LetGo(Entities, person);
        world.Step(12);
        Assert.InRange(world.PlaceOf(person).Z, 8, 18);
    }

    [Fact]
    public void Pedestrians_sit_down_with_their_backs_to_the_bench_and_get_up_again()
    {
        var bench = new Vector3(5, 0, 5.6f);
        world.Add(new BenchConfigReference { Config = new BenchConfig() });
        world.Create<PedestrianMovementSittingSystem>();
        var person = world.AddPerson(new Vector3(5, 0, 5), North);
        Entities.SetEnabled<CustomMovementTag>(person, true);
        Entities.Add(person, ComponentType.Of<BenchCustomMovementTag>(), ComponentType.Of<SeatAchievedTargetTag>());
        // The second round starts where the first one ended: he sits down on the bench 0.6 m
        // behind the place of entry, then returns to that place.
        foreach (var (state, target) in (ReadOnlySpan<(SitState, Vector3)>)
        [
            (SitState.SittingIn, bench),
            (SitState.SittingOut, new Vector3(5, 0, 5))
        ])
        {
            // This has to be cleared in each round, or the tag from the round before would satisfy
            // the check at once.
            Entities.SetEnabled<SeatAchievedTargetTag>(person, false);
            Entities.Add(person, new SeatSlotLinkedComponent
            {
                SitState = state,
                SeatPosition = bench,
                SeatRotation = Engine.Rotations.Yaw(180),
                EnterSeatPosition = new Vector3(5, 0, 5),
            });
            world.Step(5);
            Assert.True(Entities.IsEnabled<SeatAchievedTargetTag>(person));
            Assert.InRange(Vector3.Distance(world.PlaceOf(person), target), 0, 0.15f);
            // He came facing roughly north and must now face south, to within about 11 degrees.
            // This holds after getting up too, so he doesn't turn round while he leaves the seat.
            Assert.InRange(Entities.Read<LocalTransform>(person).Forward.Z, -1, -0.98f);
        }
    }

    /// <summary>Returns how far north somebody gets. People who have reached their target don't stay there in these tests.</summary>
    float FarthestPlaceOf(Entity person, float seconds, Action? eachFrame = null)
    {
        // Starting from 0 means that a person who only moves south yields 0 and not a negative
        // number.
        float farthest = 0;
        for (float time = 0; time < seconds; time += PeopleWorld.FrameTime)
        {
            // This runs before the step, so that what it changes already counts in the same frame.
            eachFrame?.Invoke();
            world.Step(PeopleWorld.FrameTime);
            farthest = MathF.Max(farthest, world.PlaceOf(person).Z);
        }
        return farthest;
    }

    CarHashMap CarsOnLanes => Entities.Singleton<TrafficObstacleSystem.Singleton>().CarHashMap;

    /// <summary>Adds the kerb of a crosswalk without lights that leads north, and a car that stands on the crosswalk.</summary>
    (Entity Kerb, Entity Car) AddKerbBehindCar()
    {
        // The car has no transform and no bounds of its own. People can only learn of it from the
        // lane map.
        var car = Entities.Create();
        var kerb = AddKerb(car);
        // The entry can only be filled after AddKerb, which files the car and gives out the
        // places.
        CarsOnLanes.PlaceOf(car) = OnCrosswalk(car, new Vector3(1, 0, 4), new(2, 2, 5));
        return (kerb, car);
    }

    Entity AddKerb(params ReadOnlySpan<Entity> cars)
    {
        world.Add(new CrosswalkConfigReference { Config = PeopleValues.CrosswalksOfDrive });
        var kerb = Entities.Create(ComponentType.Of<DynamicBuffer<NodeCrosswalkRelatedPathElement>>());
        // Path 0 is the one on which the cars are filed below. The two numbers must match, or the
        // kerb would not be linked to these cars.
        Entities.Buffer<NodeCrosswalkRelatedPathElement>(kerb).Add(new NodeCrosswalkRelatedPathElement(0));
        foreach (var car in cars)
            CarsOnLanes.File(car, 0);
        // Places are given out once, after all cars have been filed. Callers then write their
        // entries.
        CarsOnLanes.GivePlaces();
        return kerb;
    }

    /// <summary>
    /// The rotation and the forward direction must agree: the length, which is the Z of the size,
    /// lies along x. For a size of (2, 2, 5) the car covers 2.5 m to each side in x and 1 m in z.
    /// The speed stays 0 unless the caller sets it.
    /// </summary>
    static CarHashData OnCrosswalk(Entity car, Vector3 place, Vector3 size) => new()
    {
        Entity = car,
        Position = place,
        Rotation = Rotations.Yaw(90),
        Forward = Vector3.UnitX,
        Bounds = new BoundsComponent { Size = size }
    };

    Entity AddTalker(double until)
    {
        var talker = world.AddPerson(Vector3.Zero, North, state: ActionState.Talking);
        Entities.Add(talker, new TalkComponent { StopTalkingTime = until });
        Entities.Add(
            talker,
            ComponentType.Of<CustomAnimatorStateTag>(),
            ComponentType.Of<HasCustomAnimationTag>(),
            ComponentType.Of<WaitForCustomAnimationTag>(),
            ComponentType.Of<UpdateCustomAnimationTag>(),
            ComponentType.Of<ExitCustomAnimationTag>());
        // The handover comes last, when the talk component and the tags for the gestures are in
        // place.
        Leader.HandOver(Entities, talker, TalkLeader.Instance);
        return talker;
    }
}
