using Streethaul.Sim;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Content;

/// <summary>Lets the city know of the player's truck and trailer: each has one entity, on the ground below the middle of its box.</summary>
static class PlayerVehicle
{
    public static PlayerBehavior AddTruck(SceneObject truck)
    {
        var entity = Add<PlayerCarHybridComponent>(truck, TruckShape.HalfWidth, TruckShape.Height, TruckShape.Rear, TruckShape.Front);
        return entity.Object.Add<PlayerBehaviorSceneObject>(b => b.playerBehavior = ePlayerBehaviors.TrafficLogic);
    }

    /// <summary>What makes traffic see the trailer, as long as it is switched on.</summary>
    public static SceneObject AddTrailer(SceneObject trailer) =>
        Add<TrailerHybridComponent>(trailer, TrailerShape.HalfWidth, TrailerShape.Height, TrailerShape.Rear, TrailerShape.Front).Object;

    static HybridEntityRuntimeAuthoring Add<TKind>(SceneObject vehicle, float halfWidth, float height, float rear, float front)
        where TKind : HybridComponentBase, new()
    {
        var place = Parts.AddChild(vehicle, "In traffic", new(0, 0, (rear + front) / 2));
        place.Add<CopyTransformFromSceneObjectAuthoring>();
        place.Add<BoundsRuntimeAuthoring>(b =>
        {
            b.boundsSize = new(2 * halfWidth, height, front - rear);
            b.boundsCenter = new(0, height / 2, 0);
        });
        place.Add<VelocityRuntimeAuthoring>(v => v.rb = vehicle.Get<Body>());
        var entity = place.Add<HybridEntityRuntimeAuthoring>(e =>
        {
            // A request to remove the entity must not take the player's truck away.
            e.CustomDispose = true;
            e.AddHybridComponent<CustomRaycastTargetHybridComponent>();
            e.AddHybridComponent<TKind>(); // at once: a vehicle that is switched on makes its entity here
        });
        place.Add<KnownSpeed>(k =>
        {
            k.Vehicle = vehicle.Get<Body>()!;
            k.Entity = entity;
        });
        vehicle.Add<ColliderLink>(link => link.HybridEntityRef = entity);
        return entity;
    }

    /// <summary>Whoever is in the way has to know how fast the vehicle comes.</summary>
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

    /// <summary>Files the trailer among the cars, so that nobody appears in it, and lets traffic look out for it.</summary>
    sealed class TrailerHybridComponent : HybridComponentBase, IRuntimeEntityComponentSetProvider, IRuntimeInitEntity
    {
        public ComponentType[] GetComponentSet() => [ComponentType.Of<CarTag>(), ComponentType.Of<TrafficObstacleTag>()];

        public void Initialize(EntityManager entityManager, SceneObject root, Entity entity) =>
            entityManager.Write<TrafficObstacleTag>(entity) = new TrafficObstacleTag { ObstacleType = TrafficObstacleType.Player };
    }
}
