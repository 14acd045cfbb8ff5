namespace Streethaul.Sim.Hybrid;

/// <summary>
/// Removes entities that scene objects created for themselves. <see cref="RuntimeHybridEntityService"/> then returns the objects to their
/// pools.
/// </summary>
public sealed class PoolCustomHybridEntitySystem() : HybridPoolSystemBase(EntityWorldType.HybridRuntimeEntity)
{
    protected override void Release(SceneObject o)
    {
        if (o.Get<HybridEntityRuntimeAuthoring>() is not { } authoring)
            return;
        authoring.Destroyed = true;
        authoring.ResetEntity();
        RuntimeHybridEntityService.Instance?.DestroyEntity(authoring);
    }
}
