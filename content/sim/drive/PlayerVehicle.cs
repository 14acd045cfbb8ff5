using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Content;

/// <summary>Lets the city know of the player's truck and trailer: each has one entity, on the ground below the middle of its box.</summary>
static class PlayerVehicle
{
    public static void AddTruck(SceneObject truck)
    {
        var entity = Add(truck, TruckShape.HalfWidth, TruckShape.Height, TruckShape.Rear, TruckShape.Front);
        entity.HybridComponents.Add(new PlayerCarHybridComponent());
    }

    public static void AddTrailer(SceneObject trailer)
    {
        var entity = Add(trailer, TrailerShape.HalfWidth, TrailerShape.Height, TrailerShape.Rear, TrailerShape.Front);
        entity.Object.Add<TrafficObstacleRuntimeAuthoring>(o => o.obstacleType = TrafficObstacleType.Player);
    }

    static HybridEntityRuntimeAuthoring Add(SceneObject vehicle, float halfWidth, float height, float rear, float front)
    {
        var place = Parts.Under(vehicle, "In traffic", new(0, 0, (rear + front) / 2));
        place.Add<CopyTransformFromSceneObjectAuthoring>();
        place.Add<BoundsRuntimeAuthoring>(b =>
        {
            b.boundsSize = new(2 * halfWidth, height, front - rear);
            b.boundsCenter = new(0, height / 2, 0);
        });
        place.Add<VelocityRuntimeAuthoring>(v => v.rb = vehicle.Get<Body>());
        return place.Add<HybridEntityRuntimeAuthoring>(e =>
        {
            // A request to remove the entity must not take the player's truck away.
            e.CustomDispose = true;
            e.AddHybridComponent<CustomRaycastTargetHybridComponent>();
        });
    }
}
