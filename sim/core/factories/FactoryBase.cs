namespace Streethaul.Sim;

/// <summary>The base of most factories. A factory sets the initial size of its pools, which the <see cref="PoolManager"/> owns.</summary>
public abstract class FactoryBase : SceneComponent
{
    /// <summary>The parent of pooled copies. If it is null, the factory is their parent.</summary>
    public Transform? poolParent;

    /// <summary>How many copies each pool creates at the start.</summary>
    public int poolSize;

    /// <summary>Whether the pools are created when the factory wakes.</summary>
    public bool autoPopulate = true;

    private protected abstract void CreatePools();

    protected override void Wake()
    {
        if (autoPopulate)
            CreatePools();
    }

    private protected ObjectPool SetUpPool(Template template)
    {
        var pool = PoolManager.Instance!.PoolForObject(template);
        pool.preInstantiateCount = poolSize;
        pool.Parent = poolParent ?? Transform;
        return pool;
    }

    private protected void SetUpPools<T>(IEnumerable<KeyValuePair<T, Template?>> templates, Dictionary<T, ObjectPool> pools)
        where T : notnull
    {
        foreach (var (key, template) in templates)
        {
            if (template is not null)
                pools.Add(key, SetUpPool(template));
            else
                Log.Error($"{Object.Name} Entry is null {key}");
        }
    }
}
