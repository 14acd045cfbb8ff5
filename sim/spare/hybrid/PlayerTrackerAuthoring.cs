/*
 * Bakes an entity tagged as a player tracker, with references to the authored object and its
 * transform, through which CopyTransformToSceneObject can move that object along with the entity.
 */
namespace Streethaul.Sim.Hybrid;

/// <summary>Makes its object follow the player.</summary>
public sealed class PlayerTrackerAuthoring : SceneComponent;

sealed class PlayerTrackerAuthoringBaker : Baker<PlayerTrackerAuthoring>
{
    protected override void Bake(PlayerTrackerAuthoring authored)
    {
        var entity = GetEntity();
        AddComponent<CopyTransformToSceneObject>(entity);
        AddComponent<PlayerTrackerTag>(entity);
        AddComponent(entity, new TransformRef(authored.Object));
        AddComponent(entity, new SceneObjectRef(authored.Object));
    }
}
