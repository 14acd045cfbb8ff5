using Streethaul.Sim;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Content;

/// <summary>
/// Makes pedestrians avoid a vehicle that isn't part of the traffic: it counts as a car, and as an obstacle on the navigation mesh.
/// </summary>
public sealed class VehicleObstacle : SceneComponent
{
    public Bounds box;
    Entity entity;

    EntityManager Entities => DefaultWorldHolder.Of(Host).Entities;

    protected override void Wake() => Object.Add<NavigationObstacle>(o =>
    {
        o.Center = box.Center;
        o.Size = box.Size + new Vector3(0.5f, 0, 0.5f);
        o.Carving = o.CarveOnlyStationary = true;
    });

    protected override void TurnedOn()
    {
        entity = Entities.Create(ComponentType.Of<CarTag>(), ComponentType.Of<LocalToWorld>(), ComponentType.Of<VelocityComponent>());
        Entities.Add(entity, new BoundsComponent { Center = box.Center, Extents = box.Extents });
        Entities.Add(entity, LocalTransform.At(Transform.Position, Transform.Rotation));
    }

    protected override void EachFrame()
    {
        ref var transform = ref Entities.Write<LocalTransform>(entity);
        if (Host.Time.Delta > 0)
            Entities.Write<VelocityComponent>(entity).Value = (Transform.Position - transform.Position) / Host.Time.Delta;
        transform = LocalTransform.At(Transform.Position, Transform.Rotation);
    }

    protected override void TurnedOff() => Entities.Destroy(entity);
}
