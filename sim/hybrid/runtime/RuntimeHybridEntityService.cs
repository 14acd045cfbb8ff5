namespace Streethaul.Sim.Hybrid;

/// <summary>
/// Knows all scene objects that created entities for themselves. It returns an object to its pool when the entity is removed.
/// </summary>
public sealed class RuntimeHybridEntityService : SingletonSceneComponent<RuntimeHybridEntityService>
{
    readonly HashSet<HybridEntityRuntimeAuthoring> entities = [];

    public override int Order => -10000;

    /// <summary>Raised when an entity is removed whose object has <see cref="HybridEntityRuntimeAuthoring.CustomDispose"/>.</summary>
    public event Action<HybridEntityRuntimeAuthoring>? OnDisposeRequested;

    public void RegisterEntity(HybridEntityRuntimeAuthoring entity)
    {
        // The world is looked up each time, because it may have been replaced.
        var world = DefaultWorldHolder.Of(Host);
        world.CreateAndAddSystemUnmanaged<PoolLinkedHybridEntitySystem>(ignoreDuplicate: true);
        world.CreateAndAddSystemUnmanaged<PoolCustomHybridEntitySystem>(ignoreDuplicate: true);
        entities.Add(entity);
    }

    public bool UnregisterEntity(HybridEntityRuntimeAuthoring entity) => entities.Remove(entity);

    public void DestroyEntity(HybridEntityRuntimeAuthoring entity)
    {
        UnregisterEntity(entity);
        if (entity.CustomDispose)
            OnDisposeRequested?.Invoke(entity);
        else
            ObjectPoolHelper.ReturnToPool(entity.Object);
    }

    /// <summary>Objects of other scenes keep their entities, and remove them themselves when they are switched off.</summary>
    protected override void TurnedOff() => entities.Clear();
}
