using Streethaul.Sim;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Content;

/// <summary>
/// Creates one entity each for the player's truck and trailer, so that the city's cars and pedestrians see them. The origin of an entity is
/// on the ground below the middle of its vehicle.
/// </summary>
static class PlayerVehicleEntities
{
    public static PlayerBehavior AddTruck(SceneObject truck)
    {
        var entity = Add<PlayerCarHybridComponent>(truck, TruckShape.HalfWidth, TruckShape.Height, TruckShape.Rear, TruckShape.Front);
        return entity.Object.Add<PlayerBehaviorSceneObject>(b => b.playerBehavior = ePlayerBehaviors.TrafficLogic);
    }

    /// <summary>
    /// Adds the trailer's entity, and returns the object that creates it. Traffic sees the trailer while that object is active.
    /// </summary>
    public static SceneObject AddTrailer(SceneObject trailer) =>
        Add<KnownCarHybridComponent>(trailer, TrailerShape.HalfWidth, TrailerShape.Height, TrailerShape.Rear, TrailerShape.Front).Object;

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
            // Without this, a request to remove the entity would also delete this object.
            e.CustomDispose = true;
            e.AddHybridComponent<CustomRaycastTargetHybridComponent>();
            e.AddHybridComponent<TKind>(); // right here, because a vehicle that is already active creates its entity now
        });
        place.Add<KnownSpeed>(k =>
        {
            k.Vehicle = vehicle.Get<Body>()!;
            k.Entity = entity;
        });
        vehicle.Add<ColliderLink>(link => link.HybridEntityRef = entity);
        return entity;
    }
}
