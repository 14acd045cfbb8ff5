namespace Streethaul.Sim;

/// <summary>Provides copies of one template. For each copy, it returns the component <typeparamref name="T"/>.</summary>
public abstract class SimpleFactoryBase<T> : FactoryBase where T : SceneComponent
{
    ObjectPool? objectPool;

    public Template template = null!;

    /// <summary>False while an object above the copies is switched off, so that none of them can be active.</summary>
    public bool IsSwitchedOn => objectPool is { Parent.Object.IsActiveInHierarchy: true };

    private protected override void CreatePools() => Populate();

    public void Populate() => objectPool = SetUpPool(template);

    /// <summary>Returns null before the factory is populated, or if the pool is empty and can't grow.</summary>
    public T? Get() => objectPool?.Pop()?.Get<T>();

    /// <summary>Returns the item to its pool. An item without a pool is only deactivated.</summary>
    public virtual void Reclaim(T? item)
    {
        if (item is null)
            return;
        if (item.Get<PoolableObjectInfo>() is { } info)
            info.ReturnToPool();
        else
            item.Object.SetActive(false);
    }
}
