namespace Streethaul.Sim.Hybrid;

/// <summary>The entity follows its scene object.</summary>
public sealed class CopyTransformFromSceneObjectHybridComponent
    : HybridComponentBase, IRuntimeEntityComponentSetProvider, IRuntimeInitEntity
{
    public ComponentType[] GetComponentSet() => CopyTransformFromSceneObjectAuthoring.ComponentSet;

    public void Initialize(EntityManager entityManager, SceneObject root, Entity entity) =>
        CopyTransformFromSceneObjectAuthoring.Bind(entityManager, root, entity);
}

/// <summary>The entity knows its scene object's animator.</summary>
public sealed class AnimatorHybridComponent : HybridComponentBase, IRuntimeEntityComponentSetProvider, IRuntimeInitEntity
{
    public ComponentType[] GetComponentSet() => [ComponentType.Of<AnimatorRef>()];

    public void Initialize(EntityManager entityManager, SceneObject root, Entity entity) =>
        entityManager.Write<AnimatorRef>(entity) = new AnimatorRef { Value = root.Get<Animator>() };
}

/// <summary>The entity stays where its scene object is when it is made.</summary>
public sealed class StaticTransformHybridComponent : HybridComponentBase, IRuntimeEntityComponentSetProvider, IRuntimeInitEntity
{
    public ComponentType[] GetComponentSet() => [ComponentType.Of<Static>()];

    public void Initialize(EntityManager entityManager, SceneObject root, Entity entity)
    {
        entityManager.Write<LocalTransform>(entity) = LocalTransform.At(root.Transform.LocalPosition, root.Transform.LocalRotation);
        entityManager.Write<LocalToWorld>(entity).Value = root.Transform.World;
    }
}
