namespace Streethaul.Sim;

/// <summary>Owns one pool for each template, and makes it when it is first asked for.</summary>
public class PoolManager : SingletonSceneComponent<PoolManager>
{
    const string RootName = "PoolObjectsRoot";

    readonly Dictionary<Template, ObjectPool> poolMap = [];
    SceneObject? poolObjectsRoot;

    /// <summary>Where copies lie whose pool has no place of its own yet.</summary>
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
        // Of several pools for a template, the first one serves.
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

    /// <summary>Forgets the pool; its objects stay.</summary>
    public void RemoveObjectPool(ObjectPool? pool)
    {
        if (pool?.template is { } template && poolMap.GetValueOrDefault(template) == pool)
            poolMap.Remove(template);
    }
}

/// <summary>On an object that a scene has placed. It stays there when the city has no more use for it.</summary>
public interface IPlacedByScene;

public static class ObjectPoolHelper
{
    /// <summary>A copy from the template's pool, or a plain one if it comes from no pool.</summary>
    public static SceneObject? Clone(Template template, bool autocreatepool = true, Action<SceneObject>? action = null)
    {
        if (PoolManager.Instance is not { } manager)
            return null;
        var pool = autocreatepool ? manager.PoolForObject(template) : null;
        return pool?.Pop(action) ?? manager.Object.Scene.Create(template);
    }

    /// <summary>Destroys what comes from no pool, unless a scene has placed it.</summary>
    public static void ReturnToPool(SceneObject o)
    {
        if (o.Get<PoolableObjectInfo>() is { } info)
            info.ReturnToPool();
        else if (o.Get<IPlacedByScene>() is null)
            o.Destroy();
    }
}
