namespace Streethaul.Sim;

/// <summary>Connects scene objects to entities and disconnects them. For the main thread only.</summary>
public static class HybridEntityUtils
{
    /// <summary>Adds the components that an entity needs for a scene object. Bakers call it with the entities that they bake.</summary>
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

    /// <summary>Enables <see cref="TransformRef"/> if requested, but never disables it.</summary>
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

    /// <summary>Returns the scene object to its pool and clears the references to it, both at once.</summary>
    public static void ReturnToPool(EntityCommandBuffer commands, ref SceneObjectRef sceneObject, ref TransformRef transform, Entity entity)
    {
        if (sceneObject.GetValue() is { } o)
            ObjectPoolHelper.ReturnToPool(o);
        sceneObject.Value = null;
        transform.Value = null;
        commands.SetEnabled<TransformRef>(entity, false);
    }

    /// <summary>Returns the scene object to its pool at once. The entity refers to it until the command buffer is played back.</summary>
    public static void ReturnToPool(EntityCommandBuffer commands, EntityManager entities, Entity entity)
    {
        if (entities.Read<SceneObjectRef>(entity).GetValue() is { } o)
            ObjectPoolHelper.ReturnToPool(o);
        commands.Set(entity, default(SceneObjectRef));
        commands.Set(entity, default(TransformRef));
        commands.SetEnabled<TransformRef>(entity, false);
    }
}
