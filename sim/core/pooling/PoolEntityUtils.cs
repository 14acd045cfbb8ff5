namespace Streethaul.Sim;

/// <summary>
/// How entities that come and go in numbers are removed. To destroy one is only to ask for it: the pool systems answer at the start
/// of the next frame and give its scene object back.
/// </summary>
public static class PoolEntityUtils
{
    /// <summary>Bakers call it with their own entities.</summary>
    public static void AddPoolComponents(EntityManager entities, Entity entity, EntityWorldType entityWorldType)
    {
        entities.Add(entity, new WorldEntitySharedType(entityWorldType));
        AddPoolComponents(entities, entity);
    }

    public static void AddPoolComponents(EntityManager entities, Entity entity)
    {
        entities.Add<PoolableTag>(entity);
        entities.Add<PooledEventTag>(entity);
        entities.SetEnabled<PooledEventTag>(entity, false);
    }

    public static void AddPoolComponents(EntityCommandBuffer commands, Entity entity, EntityWorldType entityWorldType)
    {
        commands.Add(entity, new WorldEntitySharedType(entityWorldType));
        AddPoolComponents(commands, entity);
    }

    public static void AddPoolComponents(EntityCommandBuffer commands, Entity entity)
    {
        commands.Add<PoolableTag>(entity);
        commands.Add<PooledEventTag>(entity);
        commands.SetEnabled<PooledEventTag>(entity, false);
    }

    /// <summary>Asks at once. Safe in loops for entities of the loop's own.</summary>
    public static void DestroyEntity(EntityManager entities, Entity entity) => entities.SetEnabled<PooledEventTag>(entity, true);

    public static void DestroyEntity(EntityManager entities, ReadOnlySpan<Entity> all)
    {
        foreach (var entity in all)
            DestroyEntity(entities, entity);
    }

    public static void DestroyEntity(EntityCommandBuffer commands, Entity entity) => commands.SetEnabled<PooledEventTag>(entity, true);

    public static void DestroyEntity(EntityCommandBuffer commands, ReadOnlySpan<Entity> all)
    {
        foreach (var entity in all)
            DestroyEntity(commands, entity);
    }
}
