namespace Streethaul.Sim;

/// <summary>Makes an object's entity follow another one, which is set at run time.</summary>
public sealed class EntityTrackerAuthoring : SceneComponent
{
    public bool addPoolableComponent;
}

sealed class EntityFollowerAuthoringBaker : Baker<EntityTrackerAuthoring>
{
    protected override void Bake(EntityTrackerAuthoring authored)
    {
        var entity = GetEntity();
        AddComponent<EntityTrackerComponent>(entity);
        if (authored.addPoolableComponent)
            PoolEntityUtils.AddPoolComponents(Entities, entity, EntityWorldType.PureEntity);
    }
}
