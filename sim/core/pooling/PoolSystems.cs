namespace Streethaul.Sim;

public sealed class PoolEntitySystem() : PoolSystemBase(EntityWorldType.PureEntity);

public sealed class PoolClientEntitySystem() : PoolSystemBase(EntityWorldType.PureEntity, takesCulled: false);

public sealed class PoolHybridEntitySystem() : HybridPoolSystemBase(EntityWorldType.HybridEntity);

public sealed class PoolClientHybridEntitySystem() : HybridPoolSystemBase(EntityWorldType.HybridEntity, takesCulled: false);

/// <summary>Scene objects of several parts are put together again before they go into their pool.</summary>
public sealed class PoolLinkedHybridEntitySystem() : HybridPoolSystemBase(EntityWorldType.LinkedHybridEntity)
{
    protected override void Release(SceneObject o)
    {
        o.Get<IHybridLinkEntity>()?.Destroy();
        base.Release(o);
    }
}
