namespace Streethaul.Sim;

/// <summary>Hands out copies of one template, known by one of its components.</summary>
public abstract class SimpleFactoryBase<T> : FactoryBase where T : SceneComponent
{
    ObjectPool? objectPool;

    public Template template = null!;

    protected override void Wake()
    {
        if (autoPopulate)
            Populate();
    }

    public void Populate() => objectPool = SetUpPool(template);

    /// <summary>Null before the factory is populated, or when its pool is empty and doesn't grow.</summary>
    public T? Get() => objectPool?.Pop()?.Get<T>();

    /// <summary>An item that comes from no pool is only switched off.</summary>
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

public abstract class SimpleSceneObjectFactoryBase : FactoryBase
{
    ObjectPool? objectPool;

    public Template template = null!;

    protected override void Wake()
    {
        if (autoPopulate)
            Populate();
    }

    public void Populate() => objectPool ??= SetUpPool(template);

    public SceneObject? Get() => objectPool?.Pop();
}
