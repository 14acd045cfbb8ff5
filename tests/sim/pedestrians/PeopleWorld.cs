/*
 * Sets up an entity world with the configs and systems that pedestrians need to walk, and lets
 * tests add people and vehicles and advance time. The constructor supplies the common configs and
 * systems and chooses between movement with crowd avoidance and plain movement. Tests may then add
 * more through Add, Create and FreePeopleFromCars before they call Step, which runs the world in
 * frames of fixed length. Everything is shared through the one World, which Dispose ends.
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
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Tests.Sim;

/// <summary>A world in which people stand and walk. They only get the targets that a test gives them.</summary>
sealed class PeopleWorld : IDisposable
{
    /// <summary>
    /// Seconds per update, 0.02. Tests that act on single frames build their times from this.
    /// </summary>
    public const float FrameTime = 1 / 50f;

    /// <summary>
    /// The property is initialised before the constructor's body runs, so the constructor can
    /// already add entities. The two assemblies are the one that holds EntityWorld and the one that
    /// holds InitGroup.
    /// </summary>
    public EntityWorld World { get; } = new(typeof(EntityWorld).Assembly, typeof(InitGroup).Assembly);
    public EntityManager Entities => World.Entities;

    public PeopleWorld(bool isCrowd = true, PedestrianCrowdAvoidanceBlob? avoidance = null)
    {
        new PedestrianStateAuthoring().AddTo(Entities);
        var settings = new PedestrianSpawnerConfigHolder { pedestrianSettingsConfig = new() };
        Add(new PedestrianSettingsReference
        {
            Config = PedestrianSettingsConfigAuthoring.CreateConfigBlob(
                settings.pedestrianSettingsConfig,
                new(),
                pedestrianSkinInfoProvider: null)
        });
        Add(new PedestrianCrowdAvoidanceReference { Config = avoidance ?? CrowdValues.Avoidance });
        Add(new MiscConversionSettingsReference { Config = PedestrianMiscConversionSettingsAuthoring.CreateBlobStatic(settings) });
        Add(new NpcCommonConfigReference { Config = new NpcCommonConfig { HashEnabled = true } });
        Add(new TrafficNpcObstacleConfigReference { Config = new TrafficNpcObstacleConfig() });
        Add(new TrafficSpawnerConfigBlobReference { Reference = new TrafficSpawnerConfigBlob() });
        Create<NpcHashMapSystem>();
        Create<PedestrianStateSystem>();
        Create<ProgressSystem>();
        // Just one of the two movement systems is created, so that a person isn't moved twice in a
        // frame.
        if (isCrowd)
        {
            Create<CrowdAvoidanceSystem>();
            Create<LeadBetweenCarsSystem>();
            Create<PedestrianAvoidanceMovementSystem>();
        }
        else
            Create<PedestrianMovementSystem>();
    }

    /// <summary>
    /// Each config gets an entity of its own. A second call with the same type adds another entity
    /// and doesn't replace the first.
    /// </summary>
    public void Add<T>(T config) => Entities.Add(Entities.Create(), config);

    public void Create<TSystem>() where TSystem : EntitySystem =>
        World.CreateAndAddSystemUnmanaged<TSystem>();

    /// <summary>Lets people who touch a car step away from it, as in all towns. Without this they would stop there.</summary>
    public void FreePeopleFromCars()
    {
        Add(new AntistuckConfigReference { Config = new AntistuckConfig() });
        Create<AntistuckActivateSystem>();
        Create<AntistuckTargetSystem>();
        Create<AntistuckMovementSystem>();
        Create<AntistuckDeactivateSystem>();
    }

    /// <summary>Adds a person who faces the target and walks to it.</summary>
    public Entity AddPerson(Vector3 place, Vector3 target, float speed = 1.4f, ActionState state = ActionState.MovingToNextTargetPoint)
    {
        var person = Entities.Create();
        var transform = LocalTransform.At(place, Rotations.Look(target - place));
        Entities.Add(person, transform);
        Entities.Add(person, new LocalToWorld { Value = transform.ToMatrix() });
        // The wanted state is only the next one. Except for Idle, the current state starts as
        // walking, so somebody who is to wait or talk changes to that during the first updates.
        Entities.Add(person, new NextStateComponent(state));
        Entities.Add(
            person,
            state == ActionState.Idle
                ? new StateComponent { ActionState = ActionState.Idle, MovementState = MovementState.Idle }
                : new StateComponent { ActionState = ActionState.MovingToNextTargetPoint, MovementState = MovementState.Walking });
        // Running is twice as fast as walking: the default of 1.4 m/s gives 2.8 m/s. With a speed
        // of 0 both are 0.
        Entities.Add(person, new PedestrianMovementSettings { WalkingValue = speed, RunningValue = 2 * speed, RotationSpeed = 4 });
        // The previous destination is where he stands. Tests in which he turns back, or in which
        // the distance from the kerb matters, overwrite it.
        Entities.Add(person, new DestinationComponent { Value = target, PreviousDestination = place });
        Entities.Add(person, new NpcTypeComponent { Type = NpcType.Pedestrian });
        Entities.Add(person, new CrowdAgent { Radius = CrowdValues.Avoidance.NpcRadius });
        Entities.Add(
            person,
            ComponentType.Of<AvoidanceSteeringData>(),
            ComponentType.Of<CrowdIntent>(),
            ComponentType.Of<CollisionComponent>(),
            ComponentType.Of<NavAgentSteeringComponent>(),
            ComponentType.Of<NavAgentComponent>(),
            ComponentType.Of<AnimationStateComponent>(),
            ComponentType.Of<AliveTag>(),
            ComponentType.Of<HasTargetTag>(),
            ComponentType.Of<TriggerConsumerTag>(),
            ComponentType.Of<DestinationDistanceComponent>(),
            ComponentType.Of<KerbCautionComponent>(),
            ComponentType.Of<WalkProgress>());
        Entities.Add(person, new CircleColliderComponent { Radius = 0.3f });
        Entities.Add(person, new HealthComponent(1000));
        // These tags are present but off, so that systems and tests can switch or read them
        // without adding them first.
        AddDisabled<PooledEventTag>(person);
        AddDisabled<HasCollisionTag>(person);
        AddDisabled<MovesOtherwiseTag>(person);
        Entities.Add<ActualMovement>(person);
        AddDisabled<CustomMovementTag>(person);
        AddDisabled<IdleTag>(person);
        AddDisabled<CrosswalkIdleTag>(person);
        AddDisabled<MovementStateChangedEventTag>(person);
        AddDisabled<ProcessEnterDefaultNodeTag>(person);
        AddDisabled<UpdateNavTargetTag>(person);
        return person;
    }

    /// <summary>Adds a vehicle that stands, or moves without being stopped by anything.</summary>
    public Entity AddVehicle(Vector3 place, Vector3 forward, Vector3 size, Vector3 velocity = default)
    {
        var vehicle = Entities.Create(ComponentType.Of<CarTag>());
        Entities.Add(vehicle, LocalTransform.At(place, Rotations.Look(forward)));
        Entities.Add(vehicle, new BoundsComponent { Size = size });
        Entities.Add(vehicle, new VelocityComponent { Value = velocity });
        return vehicle;
    }

    public Vector3 PlaceOf(Entity person) => Entities.Read<LocalTransform>(person).Position;

    public void Step(float seconds)
    {
        // Time is rounded to whole frames: 0.1 s gives 5 and 0.15 s gives 8. Cutting off instead
        // could lose a frame when the division ends just below a whole number. Less than half a
        // frame does nothing.
        for (var frames = (int)MathF.Round(seconds / FrameTime); frames > 0; frames--)
            World.Update(FrameTime);
    }

    public void Dispose() => World.Dispose();

    void AddDisabled<T>(Entity person)
    {
        // The component has to be there before it can be switched off.
        Entities.Add<T>(person);
        Entities.SetEnabled<T>(person, false);
    }
}
