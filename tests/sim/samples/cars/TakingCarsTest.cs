/*
 * Runs whole gameplay scenes in a simulated host, posts key and pointer events, steps time, and
 * checks both the scene objects and the entities behind them. Most tests load a scene, let it run
 * for some seconds, place the player beside a car with GoToNearest, and then Press E to get in or
 * out. The state is read back through Player, Offered and Entities, which look it up afresh at
 * each use. Since Player.Actor is the car while he sits in it and the walking character otherwise,
 * tests keep the car in a local before he leaves it. Time passes only when the host is stepped, so
 * a posted event has no effect until the next step.
 */
using System.Numerics;
using Streethaul.Content.Samples;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Samples;
using Streethaul.Sim.Sound;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>
/// The player takes cars out of the traffic with the E key, both where cars are scene objects and where they are entities.
/// </summary>
public sealed class TakingCarsTest : IDisposable
{
    /// <summary>
    /// Model names without their number. CanBeTaken strips the number before it looks a name up
    /// here.
    /// </summary>
    static readonly string[] taken = ["Sedan", "Hatchback", "Estate", "Taxi", "Pickup", "Van"];

    /// <summary>
    /// The fixed seed and the repeatable mode keep the traffic the same from run to run, so a
    /// failure can be reproduced.
    /// </summary>
    readonly Host host = new() { Random = new Random(3), IsRepeatable = true };

    /// <summary>
    /// Single makes these lookups fail loudly if the scene holds no tracker or more than one. Keep
    /// no result across a press of E, because Actor changes then.
    /// </summary>
    PlayerActorTracker Player => host.FindAll<PlayerActorTracker>().Single();
    PlayerInteractCarState Offered => host.FindAll<PlayerEnterCarStatePresenter>().Single().PlayerStateModel.PlayerInteractCarState;
    EntityManager Entities => host.EntityWorld!.Entities;

    public void Dispose() => host.Dispose();

    [Theory]
    [InlineData("chase")]
    [InlineData("on-foot")]
    public void The_player_takes_one_car_after_another_drives_it_and_gets_out_beside_it(string scene)
    {
        host.Load(scene, s => GameplayScene.Fill(s, scene));
        host.StepFor(3);
        for (var i = 0; i < 3; i++)
        {
            // Each round starts on foot beside a new choice of car, because the end of the round
            // before has put the player back in the street.
            GoToNearestCar();
            Press(Key.E);
            host.StepFor(3);
            Assert.Equal(PlayerInteractCarState.InCar, Offered);
            var car = Player.Actor!;
            // One occupied driver's seat proves that the player has replaced the former driver
            // rather than joined him.
            Assert.Equal(1, car.Get<CarSlots>()!.carSlots.Count(static seat => seat is { Driver: true, NpcInCar: not null }));
            // The tag marks what the player controls at the moment. Counting it here and again
            // after he leaves shows that it is handed over and neither lost nor doubled.
            Assert.Equal(1, Entities.Query().All<PlayerTag>().Count);

            var driven = Drive(car, Key.W) + Drive(car, Key.S);
            // The car may have little room, because the player left the last one in the street.
            Assert.True(driven > 3, $"The {car.Name} moves only {driven} m.");

            Press(Key.E);
            host.StepFor(3);
            Assert.NotEqual(car, Player.Actor);
            Assert.True(Player.Actor!.IsActiveInHierarchy);
            // The lower bound shows that he isn't left inside the car, and the upper one that he
            // isn't put down somewhere else.
            Assert.InRange(Vector3.Distance(Player.Actor.Transform.Position, car.Transform.Position), 1, 12); // the car may roll on
            Assert.Equal(0, car.Get<CarSlots>()!.TakenSeatsCount);
            Assert.Equal(1, Entities.Query().All<PlayerTag>().Count);
        }
        // Messages about sound ids are let through; an error of another kind during the three
        // rounds fails the test.
        Assert.Equal([], host.LogLines.Errors.Where(static line => !line.Contains("Sound id")));
    }

    [Theory]
    [InlineData("chase")]
    [InlineData("on-foot")]
    public void The_player_can_start_in_a_car_and_leave_it(string scene)
    {
        var start = GameplayRecords.Of(host)[scene].Player;
        // The spawn type has to be set before the load, because the scene is filled from these
        // records.
        start.CurrentSpawnPlayerType = PlayerSpawnDataConfig.SpawnPlayerType.Car;
        host.Load(scene, s => GameplayScene.Fill(s, scene));
        host.StepFor(4);
        Assert.Equal(PlayerInteractCarState.InCar, Offered);
        var car = Player.Actor!;
        // The tagged entity is the car that he sits in, so it stays while the rest of the traffic
        // goes. That is why this test can ask for more than 5 m, where the one in full traffic
        // asks for 3.
        EmptyStreets(Entities.Query().All<PlayerTag>().Single());
        Assert.True(Drive(car, Key.W) + Drive(car, Key.S) > 5);

        Press(Key.E);
        host.StepFor(3);
        // A character's behaviour on the actor shows that the player controls a person again and
        // not the car.
        Assert.NotNull(Player.Actor!.Get<NpcBehaviourBase>());
        Assert.InRange(Vector3.Distance(Player.Actor.Transform.Position, car.Transform.Position), 1, 12);
        Assert.Equal(0, car.Get<CarSlots>()!.TakenSeatsCount);
    }

    [Fact]
    public void The_players_car_blows_up_throws_him_out_and_is_removed_with_its_entity()
    {
        host.Load("chase", static s => GameplayScene.Fill(s, "chase"));
        host.StepFor(3);
        GoToNearestCar();
        Press(Key.E);
        host.StepFor(3);
        var car = Player.Actor!;
        // The damage goes to the car, not to the player, because the car is the actor now.
        car.Get<IHealth>()!.TakeDamage(1000, Vector3.Zero, Vector3.Zero);
        host.StepFor(1);
        // He is thrown out within the first second, while the wreck itself is only expected to be
        // gone after three more.
        Assert.Equal(0, car.Get<CarSlots>()!.TakenSeatsCount);
        Assert.Equal(PlayerInteractCarState.Default, Offered);
        host.StepFor(3);
        Assert.True(car.IsDestroyed);
        // Comparing the entity as well shows that the tag has come back to the walking player and
        // hasn't vanished with the car.
        Assert.Equal(Player.PlayerEntity, Entities.Query().All<PlayerTag>().Single());
    }

    /// <summary>The shot turns him away from the car, and he used to be offered only a car that he looked at.</summary>
    [Fact]
    public void A_player_who_shoots_beside_a_car_can_get_in_and_in_again()
    {
        // The pointer position below is in pixels, so the window needs a known size: x = 200 lies
        // well left of the middle at 640, which makes him aim to the left.
        VisibleWorld.Of(host).WindowSize = new(1280, 720);
        host.Load("chase", static s => GameplayScene.Fill(s, "chase"));
        host.StepFor(3);
        // He walks up to the car by key instead of being placed there, so the key has to be
        // released once the car is offered.
        host.Input.Post(InputEvent.KeyDown(Key.D));
        host.StepUntil(() => Offered == PlayerInteractCarState.CloseToCar);
        host.Input.Post(InputEvent.KeyUp(Key.D));
        // No pointer-up follows, so the button stays down during both rounds of getting in and
        // out.
        host.Input.Post(InputEvent.PointerDown(new(200, 400)));
        host.StepFor(0.5f);
        // Makes sure that the shot has really turned him to the left; otherwise the rounds below
        // would prove nothing.
        Assert.True(Player.Actor!.Transform.Forward.X < -0.5f);
        for (var i = 0; i < 2; i++)
        {
            Press(Key.E);
            host.StepFor(3);
            Assert.Equal(PlayerInteractCarState.InCar, Offered);
            Press(Key.E);
            host.StepFor(3);
        }
    }

    /// <summary>The player used to find no car any more after he had been thrown out of one.</summary>
    [Fact]
    public void A_player_who_survives_the_explosion_of_his_car_can_take_another_one()
    {
        host.Load("chase", static s => GameplayScene.Fill(s, "chase"));
        host.StepFor(3);
        // With this much health he outlives the explosion, so that there is still a player to take
        // the second car.
        Player.Actor!.Get<NpcHealthBehaviour>()!.maxHp = 100_000;
        GoToNearestCar();
        Press(Key.E);
        host.StepFor(3);
        Player.Actor!.Get<IHealth>()!.TakeDamage(1000, Vector3.Zero, Vector3.Zero);
        // Leaves time for the explosion, for his being thrown out and for the removal of the
        // wreck, before he looks for the next car.
        host.StepFor(5);
        GoToNearestCar();
        Press(Key.E);
        host.StepFor(3);
        Assert.Equal(PlayerInteractCarState.InCar, Offered);
    }

    [Fact]
    public void The_players_car_is_drawn_once_even_after_a_shot()
    {
        host.Load("on-foot", static s => GameplayScene.Fill(s, "on-foot"));
        host.StepFor(3);
        GoToNearestCar();
        Press(Key.E);
        host.StepFor(3);
        // Asking for both components finds the car that the player drives, and Single fails if he
        // isn't in one.
        var car = Entities.Query().All<PlayerTag, CarRelatedHullComponent>().Single();
        // The pattern "is var body" matches whatever it is given and merely names the hull entity
        // for the two checks after it. The body counts as drawn only if it has a mesh and the mesh
        // is enabled.
        bool HasTrafficBody() =>
            Entities.Read<CarRelatedHullComponent>(car).HullEntity is var body
            && Entities.Has<MeshInstance>(body)
            && Entities.IsEnabled<MeshInstance>(body);
        Assert.False(HasTrafficBody());
        // The hit is written to the queue of the damage system, as a bullet's would be, and takes
        // effect in the steps that follow. One point of damage is enough to set off the reaction
        // without wrecking the car.
        host.EntityWorld!
            .GetOrCreate<EntityDamageEventConsumerSystem>().CreateConsumerWriter()
            .Add(new DamageHitData { DamagedEntity = car, Damage = 1 });
        host.StepFor(2);
        Assert.False(HasTrafficBody());
    }

    /// <summary>He used to be offered it only as long as he ran against the car.</summary>
    [Fact]
    public void A_player_who_stands_at_the_rear_corner_of_a_car_can_get_in()
    {
        host.Load("on-foot", static s => GameplayScene.Fill(s, "on-foot"));
        host.StepFor(3);
        GoToNearestCar();
        // GoToNearestCar has just asserted that a car is offered, so this component names that
        // car.
        var car = Entities.Read<PlayerNpcComponent>(Player.PlayerEntity).AvailableCar;
        // Twenty steps of 0.02 s hold him at the corner for 0.4 s. The place is worked out anew
        // each time, because the car may move.
        for (var i = 0; i < 20; i++)
        {
            var at = Entities.Read<LocalTransform>(car);
            // Extents are half sizes. With 0.9 across and 2.2 along, for example, he stands 1 m to
            // the left of the middle and 2.55 m behind it, and looks the way the car does, not at
            // it.
            var corner = Entities.Read<BoundsComponent>(car).Extents + new Vector3(0.1f, 0, 0.35f);
            GoTo(at.Position - at.Right * corner.X - at.Forward * corner.Z, at.Forward);
            host.Step(0.02f);
        }
        Assert.Equal(PlayerInteractCarState.CloseToCar, Offered);
    }

    [Fact]
    public void The_players_mates_get_in_after_him_and_out_with_him()
    {
        host.Load("on-foot", static s => GameplayScene.Fill(s, "on-foot"));
        host.StepFor(3);
        GoToNearestCar();
        Press(Key.E);
        // The mates have to walk to the car and climb in one after the other, hence the long wait.
        // Three taken seats are the player and his two mates.
        host.StepFor(15);
        Assert.Equal(3, Player.Actor!.Get<CarSlots>()!.TakenSeatsCount);
        Press(Key.E);
        host.StepFor(2);
        var place = Player.Actor!.Transform.Position;
        var mates = host.FindAll<NpcBehaviourEntity>().Where(static npc => npc.npcType == NpcEntityShapeType.Mob).ToArray();
        Assert.Equal(2, mates.Length);
        // The lower bound rules out mates who stand inside the player, the upper one mates who
        // were left behind.
        Assert.All(mates, mate => Assert.InRange(Vector3.Distance(place, mate.Transform.Position), 0.4f, 6));
    }

    /// <summary>They used to keep to the way that they had planned at first, and walked against a car on it for good.</summary>
    [Fact]
    public void The_players_mates_walk_round_what_stops_on_their_way_to_his_car()
    {
        host.Load("on-foot", static s => GameplayScene.Fill(s, "on-foot"));
        host.StepFor(3);
        var mates = host.FindAll<NpcBehaviourEntity>().Where(static npc => npc.npcType == NpcEntityShapeType.Mob).ToArray();
        var start = mates[0].Transform.Position;
        // The car has to be more than 22 m from the first mate, so that he is still on his way
        // when the obstacle appears.
        GoToNearest(car => CanBeTaken(car) && Vector3.Distance(Entities.Read<LocalTransform>(car).Position, start) > 22);
        Press(Key.E);
        host.ExpectWithin(1, () => Offered == PlayerInteractCarState.InCar);
        var car = Player.Actor!;
        EmptyStreets(Entities.Query().All<PlayerTag>().Single());
        // At 12 m the mate has a path planned and is walking it. The obstacle then goes 4 m from
        // the car on the straight line towards him, across his way.
        host.ExpectWithin(30, () => Vector3.Distance(mates[0].Transform.Position, car.Transform.Position) < 12);
        var behind = (mates[0].Transform.Position - car.Transform.Position).Flat().Normalized();
        var obstacle = host.ActiveScene!.Create("Obstacle");
        obstacle.Transform.Place(car.Transform.Position + behind * 4, Rotations.Look(behind));
        obstacle.Add<NavigationObstacle>(static hole =>
        {
            // The wall is turned to face the mate, so it blocks 5 m across his way and is 1 m
            // thick along it.
            hole.Size = new(5, 6, 1);
            hole.Carving = true;
        });
        // The condition is evaluated again and again while time passes, so the assertions inside
        // watch the whole walk and not just its end.
        host.ExpectWithin(15, () =>
        {
            // Mates whose objects are inactive are skipped, since they have no place of their own
            // in the street.
            foreach (var mate in mates.Where(static mate => mate.Object.IsActiveInHierarchy))
            {
                var offset = mate.Transform.Position - obstacle.Transform.Position;
                float along = Vector3.Dot(offset, behind), across = Vector3.Dot(offset, obstacle.Transform.Right);
                // Half of the wall's size in each direction: a mate 0.3 m along and 2 m across
                // would stand inside it, one 0.3 m along and 3 m across walks past its end.
                Assert.False(MathF.Abs(along) < 0.5f && MathF.Abs(across) < 2.5f);
            }
            return car.Get<CarSlots>()!.TakenSeatsCount == 3;
        });
    }

    /// <summary>The car used to have no driver any more, and blocked the street for good.</summary>
    [Theory]
    [InlineData("chase")]
    [InlineData("on-foot")]
    public void A_car_that_the_player_leaves_in_the_street_drives_on_once_he_is_away(string scene)
    {
        host.Load(scene, s => GameplayScene.Fill(s, scene));
        host.StepFor(3);
        // A car that already has no driver would prove nothing, so one with a driver is chosen.
        GoToNearest(car => CanBeTaken(car) && Entities.IsEnabled<HasDriverTag>(car));
        Press(Key.E);
        host.StepFor(3);
        // Has to be read while he sits in the car, because the tag leaves it when he gets out.
        var car = Entities.Query().All<PlayerTag>().Single();
        Press(Key.E);
        host.StepFor(3);
        var place = Entities.Read<LocalTransform>(car).Position;
        // Takes him 45 m away, since the car is expected to go on only when he isn't near.
        GoTo(place + new Vector3(0, 0, 45), Vector3.UnitZ);
        // The car has driven off once its entity is gone. After that, no other car may stay within
        // 2 m of the spot, which would mean that the street is still blocked there.
        host.ExpectWithin(300, () => !Entities.Exists(car));
        host.ExpectWithin(60, () => !Cars.Any(other => Vector3.Distance(place, Entities.Read<LocalTransform>(other).Position) < 2));
    }

    /// <summary>The player used to hang beside the seat for good, and the camera stayed where the car had been.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_player_walks_on_if_his_car_is_removed_while_he_gets_in_or_out(bool getsOut)
    {
        host.Load("chase", static s => GameplayScene.Fill(s, "chase"));
        host.StepFor(3);
        GoToNearestCar();
        Press(Key.E);
        // Press steps the host for 0.08 s, by which time the car has the tag, although he is still
        // getting in.
        var car = Entities.Query().All<PlayerTag, CarModelComponent>().Single();
        // Without getsOut the car goes 0.3 s after he starts to get in. With it he first sits
        // down, and the car goes 0.3 s after he starts to get out.
        if (getsOut)
        {
            host.StepFor(3);
            Press(Key.E);
        }
        host.StepFor(0.3f);
        PoolEntityUtils.DestroyEntity(Entities, car);
        host.StepFor(3);
        var walker = Player.Actor!;
        // The ground is at height 0, so this shows that he stands on it and doesn't hang at the
        // height of the seat.
        Assert.InRange(walker.Transform.Position.Y, -0.1f, 0.1f);
        Assert.True(Drive(walker, Key.W) + Drive(walker, Key.S) > 2);
        // The call ends with an assertion that a car is offered, so it is a check in itself.
        GoToNearestCar();
    }

    /// <summary>He used to stand 800 m away, or to hang beside the seat for good.</summary>
    [Fact]
    public void A_player_who_is_sent_out_while_he_still_gets_in_stands_beside_the_car_and_can_take_another()
    {
        host.Load("chase", static s => GameplayScene.Fill(s, "chase"));
        host.StepFor(3);
        GoToNearestCar();
        Press(Key.E);
        // Short enough that he is still getting in when everybody is sent out.
        host.StepFor(0.3f);
        var car = Player.Actor!;
        car.Get<CarSlots>()!.ExitCarAll(includeDrive: true);
        // Two seconds are checked step by step, so that even a single frame far away from the car
        // fails the test.
        for (var i = 0; i < 100; i++)
        {
            host.Step(0.02f);
            Assert.InRange(Vector3.Distance(Player.Actor!.Transform.Position, car.Transform.Position), 0, 5);
        }
        Assert.True(Drive(Player.Actor!, Key.W) + Drive(Player.Actor!, Key.S) > 2);
        GoToNearestCar();
        Press(Key.E);
        host.ExpectWithin(3, () => Offered == PlayerInteractCarState.InCar);
    }

    /// <summary>He used to get in, and to vanish with the car three seconds later.</summary>
    [Fact]
    public void Nobody_gets_into_a_car_that_has_just_blown_up()
    {
        host.Load("chase", static s => GameplayScene.Fill(s, "chase"));
        host.StepFor(3);
        GoToNearestCar();
        var walker = Player.Actor!;
        // The target is the car that is offered to him. E follows without a step in between, so
        // that he tries to get in before the game has had time to withdraw the offer.
        walker.Get<IPlayerInteractCaster>()!.Interactable!.Get<IHealth>()!.TakeDamage(1000, Vector3.Zero, Vector3.Zero);
        Press(Key.E);
        Assert.Equal(walker, Player.Actor);
        host.ExpectWithin(1, () => Offered == PlayerInteractCarState.Default);
    }

    /// <summary>
    /// Of two cars that collide, the one with the lower number reports it. The player's car reports nothing, so cars with a higher number
    /// than his used to notice nothing.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Every_car_that_the_player_rams_notices_it(bool hasHigherNumber)
    {
        host.Load("on-foot", static s => GameplayScene.Fill(s, "on-foot"));
        host.StepFor(3);
        // The choice already demands that a fitting second car exists, so that First below finds
        // one.
        GoToNearest(car => CanBeTaken(car) && OthersThan(car).Any());
        Press(Key.E);
        host.StepFor(3);
        var own = Entities.Query().All<PlayerTag, CarCollisionComponent>().Single();
        var other = OthersThan(own).First();
        // Both cars are kept, and with the others gone nothing else can be hit on the way.
        EmptyStreets(own, other);
        var at = Entities.Read<LocalTransform>(own);
        Entities.Write<LocalTransform>(other) = LocalTransform.At(at.Position + at.Forward * 7, at.Rotation);
        host.StepFor(0.2f); // far away, the other car had no physics
        // Adding the other car's own speed means that the gap closes by at least 12 m/s even if it
        // drives straight ahead: at 5 m/s the player's car gets 17.
        var speed = Entities.Read<PhysicsVelocity>(other).Linear.Length() + 12;
        Entities.Write<PhysicsVelocity>(own) = new PhysicsVelocity { Linear = at.Forward * speed };
        host.ExpectWithin(5, () => Entities.Read<CarCollisionComponent>(other).LastCollisionEntity == own);

        IEnumerable<Entity> OthersThan(Entity own) =>
            Cars.Where(car => car.Index > own.Index == hasHigherNumber && !Entities.Has<TrailerOwnerComponent>(car));
    }

    /// <summary>Only cars of the traffic used to be heard.</summary>
    [Fact]
    public void The_players_car_is_heard_when_it_hits_a_wall()
    {
        host.Load("on-foot", static s => GameplayScene.Fill(s, "on-foot"));
        host.StepFor(3);
        GoToNearestCar();
        Press(Key.E);
        host.StepFor(3);
        var own = Entities.Query().All<PlayerTag, CarModelComponent>().Single();
        var at = Entities.Read<LocalTransform>(own);
        var wall = host.ActiveScene!.Create("Wall");
        // At 12 m/s the 7 m to the wall take about 0.6 s, which fits into the one second that is
        // stepped.
        wall.Transform.Place(at.Position + at.Forward * 7, at.Rotation);
        wall.Add<BoxCollider>(static box => box.Size = new(2, 6, 1));
        var crash = Entities.Singleton<CarSoundCommonConfigReference>().Config.CollisionSoundId;
        var sounds = new Crashes(crash);
        // The recorder has to be in place before the crash, or the sound would go to the player
        // set up with the scene.
        host.EntityWorld!.Find<SoundEventPlaybackSystem>()!.Initialize(sounds);
        Entities.Write<PhysicsVelocity>(own) = new PhysicsVelocity { Linear = at.Forward * 12 };
        host.StepFor(1);
        Assert.Contains(sounds.Places, place => Vector3.Distance(place, wall.Transform.Position) < 3);
    }

    /// <summary>Notes where a crash is heard.</summary>
    sealed class Crashes(int crash) : ISoundPlayer
    {
        public List<Vector3> Places { get; } = [];

        public void PlayOneShot(SoundData soundData, Vector3 position, float volume) { }

        public void PlayOneShot(int id, Vector3 position, float volume)
        {
            // Engines, horns and other sounds may play in the same second, so only the id of the
            // collision sound is noted.
            if (id == crash)
                Places.Add(position);
        }

        public void PlayLoop(int id, object owner, Transform? followTransform) { }
        public void StopLoop(object owner) { }
    }

    /// <summary>The player used to be unable to enter cars with a trailer.</summary>
    [Fact]
    public void A_pickup_that_the_player_takes_keeps_its_trailer()
    {
        host.Load("on-foot", static s => GameplayScene.Fill(s, "on-foot"));
        // A car with a trailer may not be there at the start. GoToNearest would throw without one
        // that also has room, so both conditions are awaited.
        host.StepUntil(() => Player.Actor is not null && Cars.Any(car => IsTowing(car) && HasRoom(car)));
        GoToNearest(IsTowing);
        Press(Key.E);
        host.StepFor(3);
        var car = Player.Actor!;
        // While he drives, the tagged entity is the pickup, which knows its trailer by this
        // component.
        var trailer = Entities.Read<TrailerOwnerComponent>(Entities.Query().All<PlayerTag>().Single()).TrailerEntity;
        Assert.True(Drive(car, Key.W) + Drive(car, Key.S) > 3);
        // Less than 3 m would mean that the trailer is pushed into the pickup, more than 6 m that
        // it has been left behind.
        Assert.InRange(Vector3.Distance(car.Transform.Position, Entities.Read<LocalTransform>(trailer).Position), 3, 6);

        bool IsTowing(Entity car) => NameOf(car).StartsWith("Pickup") && NameOf(car).EndsWith("Trailer");
    }

    /// <summary>
    /// The array is a snapshot, so callers may move or destroy cars while they go through it.
    /// </summary>
    IEnumerable<Entity> Cars => Entities.Query().All<TrafficTag, CarModelComponent, LocalTransform>().ToArray();

    string NameOf(Entity car) =>
        host.FindAll<VehicleDataHolder>().Single().VehicleDataCollection!.GetName(Entities.Read<CarModelComponent>(car).Value);

    /// <summary>
    /// Strips the whole run of these digits at the end, so Sedan2 becomes Sedan. A name that ends
    /// in Trailer keeps its ending and isn't in the list, so these cars have to be asked for on
    /// their own.
    /// </summary>
    bool CanBeTaken(Entity car) => taken.Contains(NameOf(car).TrimEnd('0', '1', '2'));

    void GoToNearestCar() => GoToNearest(CanBeTaken);

    /// <summary>Keeps beside the car until the player is offered to get in.</summary>
    void GoToNearest(Func<Entity, bool> isWanted)
    {
        var from = Entities.Read<LocalTransform>(Player.PlayerEntity).Position;
        // Tries the cars from the nearest outwards and takes the first with a free road. It throws
        // if none is wanted and free.
        var car = Cars.Where(isWanted)
            .OrderBy(car => Vector3.Distance(Entities.Read<LocalTransform>(car).Position, from))
            .First(HasRoom);
        // The && binds before the ||: at least 20 steps (0.4 s) run, so an offer left from before
        // can't end the loop at once, and then up to 500 (10 s) until a car is offered.
        for (var i = 0; i < 20 || i < 500 && Offered != PlayerInteractCarState.CloseToCar; i++)
        {
            var at = Entities.Read<LocalTransform>(car);
            // Beside the left flank, 0.7 m off it, and facing the car. The place is taken from the
            // car anew in each step, because traffic keeps moving.
            var place = at.Position - at.Right * (Entities.Read<BoundsComponent>(car).Extents.X + 0.7f);
            GoTo(place, at.Right);
            host.Step(0.02f);
        }
        Assert.Equal(PlayerInteractCarState.CloseToCar, Offered);
    }

    /// <summary>Removes all other cars, so that none is in the way.</summary>
    void EmptyStreets(params Entity[] remaining)
    {
        // Entities whose PooledEventTag is on are passed over. The array is complete before the
        // first car is destroyed, since destroying changes what the query finds.
        foreach (var car in Entities.Query().All<TrafficTag>().Off<PooledEventTag>().ToArray().Except(remaining))
            PoolEntityUtils.DestroyEntity(Entities, car);
    }

    void GoTo(Vector3 place, Vector3 looks)
    {
        // Without a CharacterController he is moved by his entity, so the position is written
        // there and the direction is not used. With one, the scene object itself has to be placed.
        if (Player.Actor!.Get<CharacterController>() is null)
            Entities.Write<LocalTransform>(Player.PlayerEntity).Position = place;
        else
            Player.Actor.Transform.Place(place, Rotations.Look(looks));
    }

    /// <summary>Whether the road ahead of the car is free. The player couldn't drive a car out of a queue.</summary>
    bool HasRoom(Entity car)
    {
        const float ahead = 14; // metres between the middles of two cars
        var at = Entities.Read<LocalTransform>(car);
        foreach (var other in Entities.Query().All<CarModelComponent, LocalTransform>().ToArray())
        {
            var offset = Entities.Read<LocalTransform>(other).Position - at.Position;
            // Ahead means in front of the middle and less than 2 m to the side. A car 10 m ahead
            // and 1.5 m aside blocks the way; one 3 m aside or 15 m ahead doesn't.
            var isInFront = Vector3.Dot(offset, at.Forward) > 0 && MathF.Abs(Vector3.Dot(offset, at.Right)) < 2;
            if (other != car && offset.Length() < ahead && isInFront)
                return false;
        }
        return true;
    }

    /// <returns>Metres.</returns>
    float Drive(SceneObject car, Key key)
    {
        float driven = 0;
        host.Input.Post(InputEvent.KeyDown(key));
        // Holds the key for 3 s and adds up 30 stretches, so it measures the way covered and not
        // the distance from the start: forwards and back again doesn't cancel out. It serves for a
        // walking player too.
        for (var i = 0; i < 30; i++)
        {
            var before = car.Transform.Position;
            host.StepFor(0.1f);
            driven += Vector3.Distance(before, car.Transform.Position);
        }
        host.Input.Post(InputEvent.KeyUp(key));
        return driven;
    }

    /// <summary>
    /// The key is held for 0.06 s so that some frames see it down, and one more step lets the
    /// release take effect before the caller goes on.
    /// </summary>
    void Press(Key key)
    {
        host.Input.Post(InputEvent.KeyDown(key));
        host.StepFor(0.06f);
        host.Input.Post(InputEvent.KeyUp(key));
        host.Step(0.02f);
    }
}
