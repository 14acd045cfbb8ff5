namespace Streethaul.Sim.Hybrid;

/// <summary>Makes the entity follow its scene object.</summary>
public sealed class CopyTransformFromSceneObjectHybridComponent
    : HybridComponentBase, IRuntimeEntityComponentSetProvider, IRuntimeInitEntity
{
    public ComponentType[] GetComponentSet() => CopyTransformFromSceneObjectAuthoring.ComponentSet;

    public void Initialize(EntityManager entityManager, SceneObject root, Entity entity) =>
        CopyTransformFromSceneObjectAuthoring.Bind(entityManager, root, entity);
}

/// <summary>Gives the entity a reference to its scene object's animator.</summary>
public sealed class AnimatorHybridComponent : HybridComponentBase, IRuntimeEntityComponentSetProvider, IRuntimeInitEntity
{
    public ComponentType[] GetComponentSet() => [ComponentType.Of<AnimatorRef>()];

    public void Initialize(EntityManager entityManager, SceneObject root, Entity entity) =>
        entityManager.Write<AnimatorRef>(entity) = new AnimatorRef { Value = root.Get<Animator>() };
}

/// <summary>Fixes the entity at the position that its scene object has when the entity is created.</summary>
public sealed class StaticTransformHybridComponent : HybridComponentBase, IRuntimeEntityComponentSetProvider, IRuntimeInitEntity
{
    public ComponentType[] GetComponentSet() => [ComponentType.Of<Static>()];

    public void Initialize(EntityManager entityManager, SceneObject root, Entity entity)
    {
        // The entity has no parent, so its own transform has to be the one in the world.
        var world = root.Transform.World;
        entityManager.Write<LocalTransform>(entity) = LocalTransform.At(world.Translation, root.Transform.Rotation, world.X.Length());
        entityManager.Write<LocalToWorld>(entity).Value = world;
    }
}
