/*
 * Supplies the components with which a scene object follows a runtime entity, and has
 * HybridEntityUtils connect the two in Initialize.
 */
namespace Streethaul.Sim.Hybrid;

/// <summary>Makes the scene object follow its entity.</summary>
public sealed class CopyTransformToSceneObjectAuthoring : SceneComponent, IRuntimeEntityComponentSetProvider, IRuntimeInitEntity
{
    /// <summary>
    /// All instances return this same array, so a caller must not change it.
    /// </summary>
    static readonly ComponentType[] componentSet =
        [ComponentType.Of<CopyTransformToSceneObject>(), ComponentType.Of<TransformRef>(), ComponentType.Of<SceneObjectRef>()];

    public ComponentType[] GetComponentSet() => componentSet;

    public void Initialize(EntityManager entityManager, SceneObject root, Entity entity) =>
        HybridEntityUtils.SetEntity(entityManager, root, entity, enableComponent: false);
}
