namespace Streethaul.Sim;

/// <summary>Adds components that an entity lacks, removes those that it has, and makes one entity the child of another.</summary>
public static class EntityExtension
{
    public static void TryToAddComponent<T>(this EntityManager world, Entity entity)
    {
        if (!world.Has<T>(entity))
            world.Add<T>(entity);
    }

    public static void TryToAddComponent(this EntityManager world, Entity entity, ComponentType componentType) =>
        world.Add(entity, [componentType]);

    public static void TryToRemoveComponent<T>(this EntityManager world, Entity entity) =>
        world.TryToRemoveComponent(entity, ComponentType.Of<T>());

    public static void TryToRemoveComponent(this EntityManager world, Entity entity, ComponentType componentType)
    {
        if (world.Exists(entity))
            world.Remove(entity, componentType);
    }

    /// <summary>Checks at once whether the entity has the component, but removes it only when the command buffer is played back.</summary>
    public static void TryToRemoveComponent<T>(this EntityManager world, EntityCommandBuffer commandBuffer, Entity entity) =>
        world.TryToRemoveComponent(commandBuffer, entity, ComponentType.Of<T>());

    public static void TryToRemoveComponent(
        this EntityManager world,
        EntityCommandBuffer commandBuffer,
        Entity entity,
        ComponentType componentType)
    {
        if (world.Has(entity, componentType))
            commandBuffer.Remove(entity, componentType);
    }

    /// <summary>The child moves with its parent and is destroyed with it. The parent needs a buffer of <see cref="Companion"/>.</summary>
    public static void AssignChild(this EntityCommandBuffer commandBuffer, Entity parentEntity, Entity childEntity)
    {
        commandBuffer.Add(childEntity, new Parent(parentEntity));
        commandBuffer.Set(childEntity, LocalTransform.Identity);
        commandBuffer.Append(parentEntity, new Companion(childEntity));
    }

    public static void AssignChild(this EntityManager world, Entity parentEntity, Entity childEntity)
    {
        world.Buffer<Companion>(parentEntity).Add(new Companion(childEntity));
        world.Add(childEntity, new Parent(parentEntity));
        world.Write<LocalTransform>(childEntity) = LocalTransform.Identity;
    }

    public static void AssignChild(
        this EntityCommandBuffer commandBuffer,
        DynamicBuffer<Companion> companions,
        Entity parentEntity,
        Entity childEntity) =>
        throw new NotSupportedException("EntityExtension. AssignChild is deprecated with DynamicBuffer & EntityCommandBuffer");
}
