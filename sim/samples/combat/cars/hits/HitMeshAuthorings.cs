/*
 * Bakes the one entity from which hit meshes are copied. The container's baker turns its template
 * object into an entity and stores that in HitReactionVehicleBodyTemplate, while the other baker
 * gives the object its components. CarHitReactProviderSystem later reads the stored entity with
 * Single, so exactly one container has to be baked.
 */
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Samples;

/// <summary>Marks an authored object as the template from which all hit meshes are copied.</summary>
public sealed class HitReactionVehicleBodyAuthoring : SceneComponent;

sealed class HitReactionVehicleBodyAuthoringBaker : Baker<HitReactionVehicleBodyAuthoring>
{
    /// <summary>
    /// BulletHitReactionSystem sets values on many of these after copying, so they have to exist
    /// here. CarHitReactionTakenIndex is left out and added to each copy, which keeps the template
    /// out of the animation's query. VehicleAnimatedHullTag tells CarHitReactionIndexCleanerSystem
    /// that a mesh still exists and keeps its slot.
    /// </summary>
    static readonly ComponentType[] hitMesh =
    [
        ComponentType.Of<VehicleAnimatedHullTag>(),
        ComponentType.Of<HitReactionMaterialDataComponent>(),
        ComponentType.Of<HitReactionStateComponent>(),
        ComponentType.Of<CarShaderDeviationData>(),
        ComponentType.Of<CarShaderLerpData>(),
        ComponentType.Of<AnimateHitReactionTag>(),
        ComponentType.Of<HitReactionInitComponent>(),
        ComponentType.Of<MeshInstance>(),
        ComponentType.Of<PoseBefore>(),
        ComponentType.Of<EntityTrackerComponent>(),
        ComponentType.Of<CarRelatedHullComponent>(),
        ComponentType.Of<HitReactionVehicleBodyTag>(),
    ];

    protected override void Bake(HitReactionVehicleBodyAuthoring authored)
    {
        var entity = GetEntity();
        Entities.Add(entity, hitMesh);
        // One means unstretched. The animation writes one plus rate times lerp, for example 1.025
        // for a rate of 0.05 at a lerp of 0.5.
        AddComponent(entity, new MeshStretch { Scale = Vector3.One });
        PoolEntityUtils.AddPoolComponents(Entities, entity, EntityWorldType.PureEntity);
    }
}

/// <summary>Bakes the template of the hit meshes.</summary>
public sealed class HitReactionTemplateContainerAuthoring : SceneComponent
{
    /// <summary>Makes an object with a <see cref="HitReactionVehicleBodyAuthoring"/>.</summary>
    public Template? template;
}

public struct HitReactionVehicleBodyTemplate
{
    public Entity TemplateEntity;
}

sealed class HitReactionTemplateContainerAuthoringBaker : Baker<HitReactionTemplateContainerAuthoring>
{
    protected override void Bake(HitReactionTemplateContainerAuthoring authored) =>
        AddComponent(
            CreateAdditionalEntity(),
            new HitReactionVehicleBodyTemplate { TemplateEntity = Baking.BakeTemplate(authored.template, authored.Object) });
}
