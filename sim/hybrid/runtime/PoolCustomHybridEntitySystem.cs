namespace Streethaul.Sim.Hybrid;

/// <summary>Removes entities that scene objects have made, and lets the service take care of the objects.</summary>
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
