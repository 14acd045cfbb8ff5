namespace Streethaul.Sim.Hybrid;

/// <summary>Makes the scene object's entity follow the object.</summary>
public sealed class CopyTransformFromSceneObjectAuthoring : SceneComponent, IRuntimeEntityComponentSetProvider, IRuntimeInitEntity
{
    internal static readonly ComponentType[] ComponentSet =
        [ComponentType.Of<CopyTransformFromSceneObject>(), ComponentType.Of<TransformRef>(), ComponentType.Of<SceneObjectRef>()];

    public ComponentType[] GetComponentSet() => ComponentSet;

    public void Initialize(EntityManager entityManager, SceneObject root, Entity entity) => Bind(entityManager, root, entity);

    internal static void Bind(EntityManager entities, SceneObject root, Entity entity)
    {
        HybridEntityUtils.SetEntity(entities, root, entity, enableComponent: false);
        entities.Write<LocalTransform>(entity) = LocalTransform.At(root.Transform.Position, root.Transform.Rotation);
    }
}
