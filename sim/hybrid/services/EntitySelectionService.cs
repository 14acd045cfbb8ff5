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
