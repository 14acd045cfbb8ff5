/*
 * Bakes one extra entity as the template that NavMeshObstacleLoader copies for each obstacle. The
 * copy follows its car through EntityTrackerComponent and passes its place on to the scene object.
 */
using Streethaul.Sim.Hybrid;

namespace Streethaul.Sim.Npc;

/// <summary>Adds the template for the entities that move the obstacles of cars.</summary>
public sealed class NavmeshObstacleEntityAuthoring : SceneComponent;

sealed class NavmeshObstacleEntityAuthoringBaker : Baker<NavmeshObstacleEntityAuthoring>
{
    protected override void Bake(NavmeshObstacleEntityAuthoring authored)
    {
        var template = CreateAdditionalEntity();
        AddComponent<EntityTrackerComponent>(template);
        AddComponent<CopyTransformToSceneObject>(template);
        // Only a placeholder, as the loader writes the car's position and rotation into each copy.
        AddComponent(template, LocalTransform.Identity);
        AddComponent<LocalToWorld>(template);
        AddComponent<NavMeshObstacleTemplateTag>(template);
        AddComponent<EntityTemplate>(template);
        HybridEntityUtils.AddAuthoringComponents(Entities, template);
        PoolEntityUtils.AddPoolComponents(Entities, template, EntityWorldType.HybridEntity);
    }
}
