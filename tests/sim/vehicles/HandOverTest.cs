/*
 * Tests how one car passes between its entity and its hull. The constructor lays the ground,
 * creates the systems and makes the entity, and the hull is created by a callback once a system
 * asks for it. A test then writes the cull state, input or lights of the entity, steps the host
 * and looks at the hull or at the speed of the entity. Out of view, Cruises stands in for the
 * traffic and moves the entity by its velocity.
 */
using System.Numerics;
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Culling;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>A car on a long street. Its entity moves it out of view, and its hull in view.</summary>
public sealed class HandOverTest : IDisposable
{
    const float Cruise = 12;

    readonly Host host = new() { Random = new SeededRandom(1), IsRepeatable = true };
    readonly EntityWorld world;
    readonly Entity car;
    /// <summary>
    /// Null until the host has been stepped and the callback in the constructor has run, so tests
    /// run for a moment before they use it.
    /// </summary>
    SceneObject? hull;

    /// <summary>How the last car moved that had this hull.</summary>
    Vector3 lastVelocity;

    EntityManager Entities => world.Entities;
    float Speed => Entities.Read<SpeedComponent>(car).Value;

    /// <summary>
    /// xUnit makes a new instance for each test case, so every case starts with a host, a world and
    /// a car of its own.
    /// </summary>
    public HandOverTest()
    {
        var scene = host.Load("Test", s =>
        {
            var ground = s.Create("ground");
            ground.Layer = Layers.Ground;
            // The box is 2 m high and its centre lies at -1, which puts the surface at a height of
            // 0. The height checks in the tests count on that.
            ground.Transform.Position = new Vector3(0, -1, 0);
            ground.Add<BoxCollider>(c => c.Size = new Vector3(4000, 2, 4000));
        });
        world = DefaultWorldHolder.Of(host);
        world.CreateAndAddSystemManaged<TrafficInitializeHybridHullSystem>().Initialize((_, _) =>
        {
            hull = MakeHull(scene);
            // Imitates a hull that was used before. The velocity is zero unless a test sets it, so
            // other tests get a hull at rest.
            hull.Get<Body>()!.Velocity = lastVelocity;
            return hull;
        });
        world.CreateAndAddSystemManaged<TrafficHybridSceneCullStateSystem>();
        world.CreateAndAddSystemManaged<TrafficHybridSceneCullUpdateStateSystem>();
        world.CreateAndAddSystemManaged<TrafficHybridSceneEnableInputSystem>();
        world.CreateAndAddSystemManaged<TrafficHybridSceneInputSystem>();
        world.CreateAndAddSystemManaged<TrafficHybridSceneUpdateLightSystem>();
        world.CreateAndAddSystemManaged<TrafficHybridSceneSyncSystem>();
        world.CreateAndAddSystemManaged<TrafficHybridSceneTransformInterpolationSystem>();
        world.CreateAndAddSystemManaged<Cruises>();
        car = MakeCar();
    }

    static SceneObject MakeHull(Scene scene) => scene.Create(CarHull.Templates[0]);

    /// <summary>
    /// The car starts out of view at cruising speed. Velocity and speed are separate components and
    /// have to agree from the start, because the tests compare speeds from one frame to the next.
    /// </summary>
    Entity MakeCar()
    {
        var made = Entities.Create();
        Entities.Add(made, LocalTransform.At(new Vector3(50, 0, 0), Quaternion.Identity));
        Entities.Add(made, new CarModelComponent());
        Entities.Add(made, new CarLoadHullTag { TrafficEntityType = EntityType.HybridEntityScenePhysics });
        Entities.Add(made, new VelocityComponent { Value = new Vector3(0, 0, Cruise) });
        Entities.Add(made, new SpeedComponent { Value = Cruise });
        Entities.Add(made, new VehicleInputReader());
        Entities.Add(made, new CullStateComponent { State = CullState.CloseToCamera });
        Entities.Add(made, new SceneAdapterComponent { Interpolate = true });
        Entities.Add(made, new SceneAdapterInputComponent());
        Entities.Add(made, new SceneAdapterCullStateComponent());
        Entities.Add(made, new VehicleLightComponent());
        Entities.Add<LocalToWorld>(made);
        Entities.Add<CullPhysicsTag>(made);
        Entities.Add<CopyTransformFromSceneObject>(made);
        Entities.Add<TrafficSceneMovementDisabled>(made);
        HybridEntityUtils.AddAuthoringComponents(Entities, made);
        PoolEntityUtils.AddPoolComponents(Entities, made);
        AddDisabled<UpdateCullStateTag>(made);
        AddDisabled<UpdateInputTag>(made);
        AddDisabled<VehicleLightUpdateTag>(made);
        return made;
    }

    /// <summary>
    /// Adds a tag that is switched off. It has to be on the entity already, because SetEnabled only
    /// switches a component and doesn't add it.
    /// </summary>
    void AddDisabled<T>(Entity made)
    {
        Entities.Add<T>(made);
        Entities.SetEnabled<T>(made, false);
    }

    /// <summary>Moves cars as the traffic does out of view.</summary>
    [CreatedOnRequest]
    [RunsIn<TrafficFixedUpdateGroup>]
    sealed class Cruises : EntitySystem
    {
        Query cars = null!;

        protected override void OnCreate() =>
            cars = Entities.Query().All<LocalTransform, VelocityComponent, TrafficSceneMovementDisabled>();

        protected override void OnUpdate()
        {
            // Adds velocity times step to each position: at 12 m/s, a step of 0.02 s moves the car
            // by 0.24 m. The velocity itself stays as it is.
            foreach (var chunk in cars)
                foreach (var i in chunk)
                    chunk.Write<LocalTransform>()[i].Position += chunk.Read<VelocityComponent>()[i].Value * World.Time.DeltaTime;
        }
    }

    [Theory]
    [InlineData(30)]
    [InlineData(60)]
    [InlineData(144)]
    public void A_car_keeps_its_speed_whenever_entity_and_hull_take_over_from_each_other(int framesPerSecond)
    {
        var frame = 1f / framesPerSecond;
        // The first second is spent out of view, which gives the hull time to be created. Its body
        // must not be simulated yet.
        Run(1, frame);
        Assert.False(hull!.Get<Body>()!.IsSimulated);
        for (var change = 0; change < 4; change++)
        {
            // Even changes bring the car into view and odd ones take it out again. Four changes
            // give two hand-overs in each direction.
            var isInView = change % 2 == 0;
            Entities.Write<CullStateComponent>(car).State = isInView ? CullState.InViewOfCamera : CullState.CloseToCamera;
            for (var time = 0f; time < 0.8f; time += frame)
            {
                var place = hull.Transform.Position;
                var speed = Speed;
                host.Step(frame);
                // Compares the hull's step with what the speed before it predicts, 0.2 m at 60
                // frames a second. A hand-over that throws the car forward or back by more than
                // half a metre fails here.
                Assert.InRange(hull.Transform.Position.Z - place.Z - speed * frame, -0.5f, 0.5f);
                Assert.InRange(Speed - speed, -2, 2);
            }
            Assert.Equal(isInView, hull.Get<Body>()!.IsSimulated);
            Assert.InRange(hull.Transform.Position.Y, -0.05f, 0.05f);
            Assert.InRange(Vector3.Distance(hull.Transform.Position, Entities.Read<LocalTransform>(car).Position), 0, 0.6f);
        }
        // No throttle is given, so the car may slow down while its hull drives, to 7.2 m/s at the
        // least. It must not gain speed from the hand-overs.
        Assert.InRange(Speed, Cruise * 0.6f, Cruise + 0.2f);
    }

    /// <summary>Such cars flew 160 m into the air, because the next one took over their velocity, too.</summary>
    [Fact]
    public void A_new_car_doesnt_move_as_the_last_one_did_that_had_its_hull()
    {
        // Has to be set before the first step, as the hull is created during the steps. At 30 m/s
        // upwards, a single step of 0.02 s would lift the car by 0.6 m, far beyond the 0.1 m
        // allowed.
        lastVelocity = new Vector3(0, 30, 0);
        Entities.Remove<CullPhysicsTag>(car);
        for (var step = 0; step < 20; step++)
        {
            Run(0.02f, frame: 0.02f);
            Assert.InRange(hull!.Transform.Position.Y, -0.1f, 0.1f);
        }
    }

    [Fact]
    public void A_car_in_view_follows_its_drivers_input_and_shows_it_with_its_lamps()
    {
        Entities.Write<CullStateComponent>(car).State = CullState.InViewOfCamera;
        Run(0.5f);
        Entities.Write<VehicleInputReader>(car) = VehicleInputReader.GetBrake();
        // The input alone doesn't set the lights here, because the constructor doesn't create
        // TrafficLightIndicatorStateSystem. The test writes both.
        Entities.Write<VehicleLightComponent>(car) = new VehicleLightComponent
        {
            EngineOn = true,
            Braking = true,
            BlinkerState = BlinkerState.Right
        };
        Entities.SetEnabled<VehicleLightUpdateTag>(car, true);
        var lamps = hull!.Get<CarLightEntityAdapter>()!;
        var blinks = 0;
        // Counts the changes from dark to lit, so a lamp that stays lit for many frames is one
        // blink. Four or five in 4 s mean a blink about every 0.8 to 1 s.
        for (var (time, wasLit) = (0f, false); time < 4; time += 1 / 60f)
        {
            host.Step(1 / 60f);
            var isLit = lamps.rightBlinkers[0].IsActive;
            if (isLit && !wasLit)
                blinks++;
            wasLit = isLit;
        }
        Assert.Equal(0, Speed, 0.05f);
        Assert.InRange(blinks, 4, 5);
        Assert.True(lamps.brakingLights[0].IsActive);
        Assert.False(lamps.leftBlinkers[0].IsActive);
    }

    /// <summary>The lamps used to flicker, or lit up when the car stood almost still.</summary>
    [Fact]
    public void Brake_lamps_light_up_at_once_and_stay_lit_when_the_driver_stops_braking_for_a_moment()
    {
        Entities.Write<CullStateComponent>(car).State = CullState.InViewOfCamera;
        Run(0.5f);
        var lamps = hull!.Get<CarLightEntityAdapter>()!;
        Assert.False(lamps.brakingLights[0].IsActive);
        // Touches alternate between braking and not, 0.1 s each, starting with braking. The lamps
        // must light up within the first one and outlast each pause.
        for (var touch = 0; touch < 20; touch++)
        {
            Show(braking: touch % 2 == 0);
            Run(0.1f);
            Assert.True(lamps.brakingLights[0].IsActive);
        }
        // The last touch was a pause, so braking ended 0.5 s ago after this run. The lamps may
        // therefore stay on for longer than 0.1 s, but not for 0.5 s.
        Run(0.4f);
        Assert.False(lamps.brakingLights[0].IsActive);

        void Show(bool braking)
        {
            Entities.Write<VehicleLightComponent>(car) = new VehicleLightComponent { EngineOn = true, Braking = braking };
            Entities.SetEnabled<VehicleLightUpdateTag>(car, true);
        }
    }

    [Fact]
    public void A_car_in_view_that_reverses_has_its_reversing_lamps_on()
    {
        // Only this test adds the system that works out the lights. It doesn't write
        // VehicleLightComponent itself, so Reverse has to come from how the car is driven.
        world.CreateAndAddSystemManaged<TrafficLightIndicatorStateSystem>();
        Entities.Add<TrafficTag>(car);
        Entities.Add<TrafficTargetDirectionComponent>(car);
        Entities.Add<CarEngineStartedTag>(car);
        Entities.Write<CullStateComponent>(car).State = CullState.InViewOfCamera;
        Run(0.5f);
        Assert.False(Entities.Read<VehicleLightComponent>(car).Reverse);
        Entities.Write<VehicleInputReader>(car).Throttle = -1;
        // The car still rolls forward when the throttle is reversed, so these 4 s have to cover
        // both stopping and getting up to more than 1 m/s backwards.
        Run(4);
        Assert.True(Entities.Read<VelocityComponent>(car).Value.Z < -1);
        Assert.True(Entities.Read<VehicleLightComponent>(car).Reverse);
    }

    void Run(float seconds, float frame = 1 / 60f) => host.StepFor(seconds, frame);

    public void Dispose() => host.Dispose();
}
