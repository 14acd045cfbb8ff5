using Streethaul.Sim.Hybrid;

namespace Streethaul.Sim.Samples;

/// <summary>
/// Health of a traffic car that is a scene object. A destroyed car no longer follows its entity, and returns to its pool after a while.
/// </summary>
public sealed class HybridCarHealth : CarHealthBase
{
    HybridComponentRootBehaviour? hybridComponentRootBehaviour;

    protected override void Wake()
    {
        base.Wake();
        hybridComponentRootBehaviour = Get<HybridComponentRootBehaviour>();
    }

    protected override void Death()
    {
        base.Death();
        DisableComponents();
    }

    protected override void DeathVfxFinished()
    {
        base.DeathVfxFinished();
        ObjectPoolHelper.ReturnToPool(Object);
    }

    public void DisableComponents() => hybridComponentRootBehaviour?.DisableComponents();
}
