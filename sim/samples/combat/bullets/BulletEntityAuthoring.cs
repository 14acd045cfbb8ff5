namespace Streethaul.Sim.Samples;

/// <summary>Makes an authored object the template of a bullet.</summary>
public sealed class BulletEntityAuthoring : SceneComponent
{
    /// <summary>
    /// Metres per second. Without raycasts, a bullet may miss its target if it flies farther in a frame than the target is wide.
    /// </summary>
    public float flySpeed;

    /// <summary>Seconds after which a bullet that hits nothing is removed.</summary>
    public float lifeTime = 6;
    public int damageValue = 1;
}

sealed class BulletEntityAuthoringBaker : Baker<BulletEntityAuthoring>
{
    protected override void Bake(BulletEntityAuthoring authored)
    {
        var entity = GetEntity();
        AddComponent<BulletComponent>(entity);
        AddComponent<PoseBefore>(entity);
        PoolEntityUtils.AddPoolComponents(Entities, entity, EntityWorldType.PureEntity);
        AddComponent(
            entity,
            new BulletStatsComponent { FlySpeed = authored.flySpeed, LifeTime = authored.lifeTime, Damage = authored.damageValue });
    }
}
