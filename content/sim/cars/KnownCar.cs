using Streethaul.Sim;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Content;

// For vehicles that the traffic doesn't drive, such as the player's truck or police cars, so that the city's cars and pedestrians see them.

/// <summary>Marks the vehicle as a car, so that none spawns or drives into it, and as an obstacle, so that traffic gets round it.</summary>
sealed class KnownCarHybridComponent : HybridComponentBase, IRuntimeEntityComponentSetProvider, IRuntimeInitEntity
{
    public ComponentType[] GetComponentSet() => [ComponentType.Of<CarTag>(), ComponentType.Of<TrafficObstacleTag>()];

    public void Initialize(EntityManager entityManager, SceneObject root, Entity entity) =>
        entityManager.Write<TrafficObstacleTag>(entity) = new TrafficObstacleTag { ObstacleType = TrafficObstacleType.Player };
}

/// <summary>Copies the vehicle's speed to its entity, because cars and pedestrians that avoid the vehicle need it.</summary>
sealed class KnownSpeed : SceneComponent
{
    public Body Vehicle = null!;
    public HybridEntityRuntimeAuthoring Entity = null!;

    protected override void EachFrame()
    {
        if (!Entity.HasEntity)
            return;
        var entities = DefaultWorldHolder.Of(Host).Entities;
        entities.Write<VelocityComponent>(Entity.RelatedEntity).Value = Vehicle.Velocity;
        entities.Write<SpeedComponent>(Entity.RelatedEntity).Value = Vector3.Dot(Vehicle.Velocity, Vehicle.Transform.Forward);
    }
}
