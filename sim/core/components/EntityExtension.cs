namespace Streethaul.Sim;

/// <summary>Adds components that an entity lacks, removes those that it has, and makes one entity the child of another.</summary>
public static class EntityExtension
{
    public static void TryToAddComponent<T>(this EntityManager entities, Entity entity)
    {
        if (!entities.Has<T>(entity))
            entities.Add<T>(entity);
    }

    public static void TryToAddComponent(this EntityManager entities, Entity entity, ComponentType componentType) =>
        entities.Add(entity, [componentType]);

    public static void TryToRemoveComponent<T>(this EntityManager entities, Entity entity) =>
        entities.TryToRemoveComponent(entity, ComponentType.Of<T>());

    public static void TryToRemoveComponent(this EntityManager entities, Entity entity, ComponentType componentType)
    {
        if (entities.Exists(entity))
            entities.Remove(entity, componentType);
    }

    /// <summary>Checks at once whether the entity has the component, but removes it only when the command buffer is played back.</summary>
    public static void TryToRemoveComponent<T>(this EntityManager entities, EntityCommandBuffer commandBuffer, Entity entity) =>
        entities.TryToRemoveComponent(commandBuffer, entity, ComponentType.Of<T>());

    public static void TryToRemoveComponent(
        this EntityManager entities,
        EntityCommandBuffer commandBuffer,
        Entity entity,
        ComponentType componentType)
    {
        if (entities.Has(entity, componentType))
            commandBuffer.Remove(entity, componentType);
    }

    /// <summary>The child moves with its parent and is destroyed with it. The parent needs a buffer of <see cref="Companion"/>.</summary>
    public static void AssignChild(this EntityCommandBuffer commandBuffer, Entity parentEntity, Entity childEntity)
    {
        commandBuffer.Add(childEntity, new Parent(parentEntity));
        commandBuffer.Set(childEntity, LocalTransform.Identity);
        commandBuffer.Append(parentEntity, new Companion(childEntity));
    }

    public static void AssignChild(this EntityManager entities, Entity parentEntity, Entity childEntity)
    {
        entities.Buffer<Companion>(parentEntity).Add(new Companion(childEntity));
        entities.Add(childEntity, new Parent(parentEntity));
        entities.Write<LocalTransform>(childEntity) = LocalTransform.Identity;
    }

    public static void AssignChild(
        this EntityCommandBuffer commandBuffer,
        DynamicBuffer<Companion> companions,
        Entity parentEntity,
        Entity childEntity) =>
        throw new NotSupportedException("EntityExtension. AssignChild is deprecated with DynamicBuffer & EntityCommandBuffer");
}
