namespace Streethaul.Sim;

/// <summary>
/// Refers to a component of an object from a pool. It becomes empty when the object returns to its pool, so nobody keeps hold of what
/// already serves another purpose.
/// </summary>
public sealed class PoolableReference<T> where T : Component
{
    PoolableObject? pooledObject;
    int initialUsageCount;
    T? component;

    public PoolableReference() { }
    public PoolableReference(T? component) => Set(component);

    /// <summary>If the object has returned to its pool since the other reference was set, this one is empty too.</summary>
    public PoolableReference(PoolableReference<T> other) =>
        (pooledObject, initialUsageCount, component) = (other.pooledObject, other.initialUsageCount, other.component);

    /// <param name="allowNonePoolable">
    /// Whether the object may lack a <see cref="PoolableObject"/>. It is then referred to until it is destroyed.
    /// </param>
    public void Set(T? newComponent, bool allowNonePoolable = false)
    {
        Reset();
        if (!newComponent.Exists())
            return;
        component = newComponent;
        pooledObject = newComponent.Object.Get<PoolableObject>();
        initialUsageCount = pooledObject?.usageCount ?? 0;
        if (pooledObject is null && !allowNonePoolable)
            CustomDebug.LogError("Object for PoolableReference must be poolable");
    }

    /// <summary>Returns null if the object was destroyed or has returned to its pool.</summary>
    public T? Get()
    {
        if (!component.Exists() || pooledObject is { } pooled && (pooled.usageCount != initialUsageCount || pooled.isAvailableForPooling))
            Reset();
        return component;
    }

    public void Reset()
    {
        component = null;
        pooledObject = null;
        initialUsageCount = 0;
    }
}
