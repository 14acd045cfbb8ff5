using Streethaul.Sim.Npc;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Hybrid;

/// <summary>Finds the pedestrians and cars near a position, for example where the player clicks.</summary>
public sealed class EntitySelectionService : SingletonSceneComponent<EntitySelectionService>
{
    [Flags]
    public enum EntityType
    {
        Pedestrian = 1,
        Traffic = 2,
        Any = Pedestrian | Traffic,
    }

    /// <summary>The space that a standing person takes up.</summary>
    static readonly Bounds person = new(new(0, 0.9f, 0), new(0.6f, 1.8f, 0.6f));

    EntityManager EntityManager => DefaultWorldHolder.Of(Host).Entities;

    /// <summary>
    /// Returns the nearest entity in the position's cell and its eight neighbours, or the null entity. So it finds all within ten metres.
    /// </summary>
    /// <param name="maxSelectionRadius">Metres; 0 for no limit inside the nine cells.</param>
    public Entity SelectEntity(Vector3 position, EntityType entityType, float maxSelectionRadius = 0)
    {
        if (maxSelectionRadius < 0)
            return Entity.Null;
        var nearest = maxSelectionRadius == 0 ? float.MaxValue : maxSelectionRadius * maxSelectionRadius;
        var found = Entity.Null;
        foreach (var (entity, place) in FindAround(position, entityType))
        {
            var distance = Vector3.DistanceSquared(position, place);
            if (distance < nearest)
            {
                found = entity;
                nearest = distance;
            }
        }
        return found;
    }

    /// <summary>Returns the first entity that a ray hits within its length in metres, or the null entity.</summary>
    public Entity SelectEntity(Ray ray, float length, EntityType entityType)
    {
        var found = Entity.Null;
        foreach (var (entity, box) in ListBoxes(entityType))
        {
            var pose = EntityManager.Read<LocalTransform>(entity);
            var toEntity = Quaternion.Inverse(pose.Rotation);
            var distance = box.DistanceAlong(
                Vector3.Transform(ray.Origin - pose.Position, toEntity),
                Vector3.Transform(ray.Direction, toEntity));
            if (distance >= length)
                continue;
            found = entity;
            length = distance;
        }
        return found;
    }

    IEnumerable<(Entity Entity, Bounds Box)> ListBoxes(EntityType entityType)
    {
        if (entityType.HasFlag(EntityType.Pedestrian))
            foreach (var npc in EntityManager.Query().All<NpcTypeComponent, LocalTransform>().ToArray())
                yield return (npc, person);
        if (entityType.HasFlag(EntityType.Traffic))
            foreach (var car in EntityManager.Query().All<CarTag, LocalTransform, BoundsComponent>().ToArray())
                yield return (car, EntityManager.Read<BoundsComponent>(car).Bounds);
    }

    /// <summary>Returns null if there is none.</summary>
    public List<Entity>? SelectEntities(Vector3 position, EntityType entityType, float selectionDistance)
    {
        List<Entity>? found = null;
        SelectEntitiesNonAlloc(ref found, position, entityType, selectionDistance);
        return found;
    }

    public void SelectEntitiesNonAlloc(ref List<Entity>? entities, Vector3 position, EntityType entityType, float selectionDistance)
    {
        entities?.Clear();
        foreach (var (entity, place) in FindAround(position, entityType))
            if (Vector3.DistanceSquared(position, place) < selectionDistance * selectionDistance)
                (entities ??= []).Add(entity);
    }

    /// <summary>Lists the pedestrians, then the cars, in the nine cells round the position.</summary>
    List<(Entity Entity, Vector3 Place)> FindAround(Vector3 position, EntityType entityType)
    {
        var found = new List<(Entity, Vector3)>();
        var keys = HashMapHelper.GetHashMapPosition9Cells(position with { Y = 0 });
        if (entityType.HasFlag(EntityType.Pedestrian) && EntityManager.HasSingleton<NpcHashMapSystem.Singleton>())
            foreach (var key in keys)
                foreach (ref readonly var npc in EntityManager.Singleton<NpcHashMapSystem.Singleton>().NpcMultiHashMap[key])
                    found.Add((npc.Entity, npc.Position));
        if (entityType.HasFlag(EntityType.Traffic) && EntityManager.HasSingleton<CarHashMapSystem.Singleton>())
            foreach (var key in keys)
                foreach (ref readonly var car in EntityManager.Singleton<CarHashMapSystem.Singleton>().CarHashMap![key])
                    found.Add((car.Entity, car.Position));
        return found;
    }
}
