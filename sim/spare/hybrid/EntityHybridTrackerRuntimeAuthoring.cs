namespace Streethaul.Sim.Hybrid;

/// <summary>
/// Makes <see cref="objectToTrack"/> follow the entity that this component's object creates. If the field is empty, this component's own
/// object follows the entity.
/// </summary>
public sealed class EntityHybridTrackerRuntimeAuthoring : SceneComponent, IRuntimeEntityComponentSetProvider
{
    public SceneObject? objectToTrack;

    public ComponentType[] GetComponentSet() =>
        [ComponentType.Of<CopyTransformToSceneObject>(), ComponentType.Of<TransformRef>(), ComponentType.Of<SceneObjectRef>()];

    protected override void FirstFrame()
    {
        var authoring = Get<RuntimeEntityAuthoring>()!;
        HybridEntityUtils.SetEntity(authoring.EntityManager, objectToTrack ?? Object, authoring.Entity, enableComponent: false);
    }
}

/// <summary>An effect whose entity can be removed with <see cref="PoolEntityUtils"/>.</summary>
public sealed class VfxAuthoring : SceneComponent
{
    public Particles? particleEffect;
}

sealed class VfxBaker : Baker<VfxAuthoring>
{
    protected override void Bake(VfxAuthoring effect) =>
        PoolEntityUtils.AddPoolComponents(Entities, GetEntity(), EntityWorldType.PureEntity);
}
