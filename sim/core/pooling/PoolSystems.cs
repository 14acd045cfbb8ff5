/*
 * Binds each entity world type to the removal logic of the base classes; the client variants
 * ignore culling and take only marked entities.
 */
namespace Streethaul.Sim;

public sealed class PoolEntitySystem() : PoolSystemBase(EntityWorldType.PureEntity);

public sealed class PoolClientEntitySystem() : PoolSystemBase(EntityWorldType.PureEntity, takesCulled: false);

public sealed class PoolHybridEntitySystem() : HybridPoolSystemBase(EntityWorldType.HybridEntity);

public sealed class PoolClientHybridEntitySystem() : HybridPoolSystemBase(EntityWorldType.HybridEntity, takesCulled: false);

/// <summary>Joins the parts of scene objects again before they are returned to their pool.</summary>
public sealed class PoolLinkedHybridEntitySystem() : HybridPoolSystemBase(EntityWorldType.LinkedHybridEntity)
{
    protected override void Release(SceneObject o)
    {
        // Must precede the base call, which hands the object back to the pool.
        o.Get<IHybridLinkEntity>()?.Destroy();
        base.Release(o);
    }
}
