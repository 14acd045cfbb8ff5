using Streethaul.Sim.Hybrid;

namespace Streethaul.Sim.Samples;

public enum PlayerActorType
{
    Npc = 0,
    Car = 1,
    FreeFly = 2,

    /// <summary>An object that the camera follows. It moves with a car of the traffic.</summary>
    TrackingCamera = 3,
}

/// <summary>
/// Marks a scene object that the player can control: a character, a car or a camera. It tells which of these the object is, and collects
/// the components that other code needs.
/// </summary>
public sealed class PlayerActor : SceneComponent
{
    EntityManager entityManager = null!;
    IHybridEntityRef? hybridEntityRef;

    public PlayerActorType actorType = PlayerActorType.Npc;

    public PlayerActorType CurrentActorType { get => actorType; set => actorType = value; }

    public void SetCar() => actorType = PlayerActorType.Car;

    // Each is null if the object has no such component.
    public CarSlots? CarSlots { get; set; }
    public PlayerNpcCarBehaviour? PlayerNpcCarBehaviour { get; set; }
    public NpcWeaponHolder? WeaponHolder { get; set; }
    public IHealth? Health { get; set; }

    /// <summary>Metres per second.</summary>
    public float MaxSpeed { get; set; }

    public bool IsCamera => actorType is PlayerActorType.FreeFly or PlayerActorType.TrackingCamera;
    public Entity RelatedEntity => hybridEntityRef?.RelatedEntity ?? Entity.Null;

    /// <summary>Metres per second; zero for an object without an entity.</summary>
    public Vector3 Velocity => hybridEntityRef is { HasEntity: true } entity && entityManager.Has<VelocityComponent>(entity.RelatedEntity)
        ? entityManager.Read<VelocityComponent>(entity.RelatedEntity).Value : Vector3.Zero;
    public float Speed => Velocity.Length();

    protected override void Wake()
    {
        entityManager = DefaultWorldHolder.Of(Host).Entities;
        hybridEntityRef = Get<IHybridEntityRef>();
        CarSlots = Get<CarSlots>();
        PlayerNpcCarBehaviour = Get<PlayerNpcCarBehaviour>();
        Health = Get<IHealth>();
        WeaponHolder = Get<NpcWeaponHolder>();
    }
}
