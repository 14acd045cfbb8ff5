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

/// <summary>A world in which people stand and walk as a crowd, and nobody gives them new targets.</summary>
sealed class PeopleWorld : IDisposable
{
    public const float FrameTime = 1 / 50f;

    readonly PedestrianCrowdAvoidanceBlob crowd;

    public EntityWorld World { get; } = new(typeof(EntityWorld).Assembly, typeof(InitGroup).Assembly);
    public EntityManager Entities => World.Entities;

    public PeopleWorld(PedestrianCrowdAvoidanceBlob? crowd = null)
    {
        this.crowd = crowd ?? CrowdValues.Avoidance;
        new PedestrianStateAuthoring().AddTo(Entities);
        Add(new PedestrianSettingsReference { Config = new PedestrianSettings() });
        Add(new PedestrianCrowdAvoidanceReference { Config = this.crowd });
        Add(new MiscConversionSettingsReference { Config = new MiscConversionSettings() });
        Add(new NpcCommonConfigReference { Config = new NpcCommonConfig { HashEnabled = true } });
        Add(new TrafficNpcObstacleConfigReference { Config = new TrafficNpcObstacleConfig() });
        Add(new TrafficSpawnerConfigBlobReference { Reference = new TrafficSpawnerConfigBlob() });
        Create<NpcHashMapSystem, HashMapGroup>();
        Create<PedestrianStateSystem, PreEarlyJobGroup>();
        Create<CrowdAvoidanceSystem, HashMapGroup>();
        Create<PedestrianAvoidanceMovementSystem, PedestrianFixedSimulationGroup>();
    }

    public void Add<T>(T config) => Entities.Add(Entities.Create(), config);

    public void Create<TSystem, TGroup>() where TSystem : EntitySystem where TGroup : SystemGroup =>
        DefaultWorldUtils.CreateAndAddSystemUnmanaged<TSystem, TGroup>(World);

    /// <summary>Somebody who looks and walks to a target.</summary>
    public Entity AddPerson(Vector3 place, Vector3 target, float speed = 1.4f, ActionState state = ActionState.MovingToNextTargetPoint)
    {
        var person = Entities.Create();
        Entities.Add(person, LocalTransform.At(place, Rotations.Look(target - place)));
        Entities.Add(person, new LocalToWorld());
        Entities.Add(person, new NextStateComponent(state));
        Entities.Add(person, new StateComponent { ActionState = ActionState.MovingToNextTargetPoint, MovementState = MovementState.Walking });
        Entities.Add(person, new PedestrianMovementSettings { WalkingValue = speed, RunningValue = 2 * speed, RotationSpeed = 4 });
        Entities.Add(person, new DestinationComponent { Value = target, PreviousDestination = place });
        Entities.Add(person, new NpcTypeComponent { Type = NpcType.Pedestrian });
        Entities.Add(person, new CrowdAgent { Radius = crowd.NpcRadius });
        Entities.Add(person, ComponentType.Of<AvoidanceSteeringData>(), ComponentType.Of<CollisionComponent>(), ComponentType.Of<NavAgentSteeringComponent>(),
            ComponentType.Of<NavAgentComponent>(), ComponentType.Of<AnimationStateComponent>(), ComponentType.Of<AliveTag>(),
            ComponentType.Of<HasTargetTag>(), ComponentType.Of<TriggerConsumerTag>());
        AddSwitchedOff<HasCollisionTag>(person);
        AddSwitchedOff<CustomMovementTag>(person);
        AddSwitchedOff<IdleTag>(person);
        AddSwitchedOff<CrosswalkIdleTag>(person);
        AddSwitchedOff<MovementStateChangedEventTag>(person);
        AddSwitchedOff<ProcessEnterDefaultNodeTag>(person);
        AddSwitchedOff<UpdateNavTargetTag>(person);
        return person;
    }

    /// <summary>A vehicle that stands, or moves as a ghost would.</summary>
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
        for (int i = 0; i < seconds / FrameTime; i++) World.Update(FrameTime);
    }

    public void Dispose() => World.Dispose();

    void AddSwitchedOff<T>(Entity person)
    {
        Entities.Add<T>(person);
        Entities.SetEnabled<T>(person, false);
    }
}
