namespace Streethaul.Sim;

/// <summary>Owns one pool for each template, and creates it when it is first needed.</summary>
public class PoolManager : SingletonSceneComponent<PoolManager>
{
    const string RootName = "PoolObjectsRoot";

    readonly Dictionary<Template, ObjectPool> poolMap = [];
    SceneObject? poolObjectsRoot;

    public override int Order => -10000;

    /// <summary>Holds the copies that are returned before their pool has started. From then on, the pool holds its own.</summary>
    public Transform PoolObjectsRoot
    {
        get
        {
            if (!poolObjectsRoot.Exists())
                poolObjectsRoot = Object.Scene.Create(RootName);
            return poolObjectsRoot.Transform;
        }
    }

    protected override void Wake()
    {
        base.Wake();
        // If a template has several pools, the first one is used.
        foreach (var pool in Object.GetInChildren<ObjectPool>())
            if (pool.template is not null)
                poolMap.TryAdd(pool.template, pool);
    }

    public ObjectPool? FindPool(Template template) => poolMap.GetValueOrDefault(template) is { IsDestroyed: false } pool ? pool : null;

    public ObjectPool PoolForObject(Template template)
    {
        if (FindPool(template) is { } existing)
            return existing;
        var pool = Object.Scene.Create(template.Name + "Pool", Object).Add<ObjectPool>(p =>
        {
            p.template = template;
            p.autoExtend = true;
        });
        return poolMap[template] = pool;
    }

    /// <summary>Removes the pool from the list, without destroying its objects.</summary>
    public void RemoveObjectPool(ObjectPool? pool)
    {
        if (pool?.template is { } template && poolMap.GetValueOrDefault(template) == pool)
            poolMap.Remove(template);
    }
}

/// <summary>Marks an object that belongs to the scene, so that <see cref="ObjectPoolHelper.ReturnToPool"/> doesn't destroy it.</summary>
public interface IPlacedByScene;

public static class ObjectPoolHelper
{
    /// <summary>
    /// Returns a copy from the template's pool, which is created if necessary. If <paramref name="autocreatepool"/> is false, or if the
    /// pool is empty and doesn't grow, creates an object that belongs to no pool.
    /// </summary>
    public static SceneObject? Clone(Template template, bool autocreatepool = true, Action<SceneObject>? action = null)
    {
        if (PoolManager.Instance is not { } manager)
            return null;
        var pool = autocreatepool ? manager.PoolForObject(template) : null;
        return pool?.Pop(action) ?? manager.Object.Scene.Create(template);
    }

    /// <summary>An object without a pool is destroyed, unless it belongs to the scene.</summary>
    public static void ReturnToPool(SceneObject o)
    {
        if (o.Get<PoolableObjectInfo>() is { } info)
            info.ReturnToPool();
        else if (o.Get<IPlacedByScene>() is null)
            o.Destroy();
    }
}
