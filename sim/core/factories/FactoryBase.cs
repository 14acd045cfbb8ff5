namespace Streethaul.Sim;

/// <summary>
/// What all factories share: the templates' pools belong to the <see cref="PoolManager"/>, and the factory says how large they start.
/// </summary>
public abstract class FactoryBase : SceneComponent
{
    /// <summary>Parked copies lie below it; null takes the factory itself.</summary>
    public Transform? poolParent;

    /// <summary>How many copies each pool makes when it starts.</summary>
    public int poolSize;

    /// <summary>Make the pools as soon as the factory wakes.</summary>
    public bool autoPopulate = true;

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
