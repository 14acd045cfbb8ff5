using Streethaul.Sim;
using Streethaul.Sim.Npc;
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

    /// <summary>Whether the vehicle would soon drive into somebody.</summary>
    public bool HasSomebodyAhead(bool isBackwards)
    {
        const float ahead = 2, beside = 0.5f; // metres
        var way = new Bounds(
            box.Center + Vector3.UnitZ * (isBackwards ? -ahead : ahead) / 2,
            box.Size + new Vector3(2 * beside, 0, ahead));
        if (!Entities.TryGetSingleton(out NpcHashMapSystem.Singleton people))
            return false;
        foreach (var cell in GroundCells.Around(Transform.Position))
            foreach (ref readonly var person in people.NpcMultiHashMap[cell])
                if (way.Contains(Transform.ToLocal(person.Position + Vector3.UnitY)))
                    return true;
        return false;
    }

    protected override void TurnedOff() => Entities.Destroy(entity);
}
