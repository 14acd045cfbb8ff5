namespace Streethaul.Sim;

/// <summary>Binds scene objects to entities and takes them off again. Main thread only.</summary>
public static class HybridEntityUtils
{
    /// <summary>Makes an entity ready to be bound. Bakers call it with their own entities.</summary>
    public static void AddAuthoringComponents(EntityManager entities, Entity entity)
    {
        entities.Add<TransformRef>(entity);
        entities.SetEnabled<TransformRef>(entity, false);
        entities.Add<SceneObjectRef>(entity);
    }

    public static void AddAuthoringComponents(EntityCommandBuffer commands, Entity entity)
    {
        commands.Add<TransformRef>(entity);
        commands.SetEnabled<TransformRef>(entity, false);
        commands.Add<SceneObjectRef>(entity);
    }

    /// <summary>Never disables the reference: an entity that follows its scene object goes on doing so.</summary>
    public static void SetEntity(EntityManager entities, SceneObject o, Entity entity, bool enableComponent)
    {
        entities.Write<TransformRef>(entity) = new TransformRef(o);
        entities.Write<SceneObjectRef>(entity) = new SceneObjectRef(o);
        if (enableComponent)
            entities.SetEnabled<TransformRef>(entity, true);
    }

    public static void SetEntity(EntityCommandBuffer commands, SceneObject o, Entity entity, bool enableTransform)
    {
        commands.Set(entity, new TransformRef(o));
        commands.Set(entity, new SceneObjectRef(o));
        if (enableTransform)
            commands.SetEnabled<TransformRef>(entity, true);
    }

    /// <summary>Gives the scene object back at once. What names it is cleared at once too.</summary>
    public static void ReturnToPool(EntityCommandBuffer commands, ref SceneObjectRef sceneObject, ref TransformRef transform, Entity entity)
    {
        if (sceneObject.GetValue() is { } o)
            ObjectPoolHelper.ReturnToPool(o);
        sceneObject.Value = null;
        transform.Value = null;
        commands.SetEnabled<TransformRef>(entity, false);
    }

    /// <summary>Gives the scene object back at once. The entity names it until the recorded changes are made.</summary>
    public static void ReturnToPool(EntityCommandBuffer commands, EntityManager entities, Entity entity)
    {
        if (entities.Read<SceneObjectRef>(entity).GetValue() is { } o)
            ObjectPoolHelper.ReturnToPool(o);
        commands.Set(entity, default(SceneObjectRef));
        commands.Set(entity, default(TransformRef));
        commands.SetEnabled<TransformRef>(entity, false);
    }
}
