namespace Streethaul.Sim;

/// <summary>
/// Marks entities for removal. The pool systems remove them at the start of the next frame and return their scene objects to the pool.
/// </summary>
public static class PoolEntityUtils
{
    /// <summary>Bakers call it with the entities that they bake.</summary>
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

    /// <summary>Marks the entity at once. A parallel loop may call it for the entities that it runs over.</summary>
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
