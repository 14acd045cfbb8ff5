namespace Streethaul.Visual;

/// <summary>
/// A pool of copies of one template, or of several looks of one thing. Without a template or a parent, the pool is empty and returns null.
/// </summary>
public sealed class MyObjectPool
{
    readonly Copies[] pools;

    public MyObjectPool(Template? template, Transform? defaultParent, int defaultCapacity, int maximum) =>
        pools = template is not null && defaultParent is not null ? [new(template, defaultParent, defaultCapacity, maximum)] : [];

    public MyObjectPool(Transform parent, Template[] looks, int defaultCapacity, int maximum) =>
        pools = Array.ConvertAll(looks, look => new Copies(look, parent, defaultCapacity, maximum));

    public bool initialized => pools.Length > 0;
    public int CountAll => pools.Sum(static pool => pool.CountAll);

    /// <param name="look">Any number from 0. The copy must be released with the same number.</param>
    public SceneObject? Get(int look = 0) => PoolOf(look)?.Get();
    public void Release(SceneObject o, int look = 0) => PoolOf(look)?.Release(o);
    public void Dispose() => Array.ForEach(pools, static pool => pool.Dispose());

    Copies? PoolOf(int look) => initialized ? pools[look % pools.Length] : null;

    sealed class Copies(Template template, Transform parent, int defaultCapacity, int maximum) : Pool<SceneObject>(defaultCapacity, maximum)
    {
        protected override SceneObject Create() => Copy(template, parent);
        protected override void Prepare(SceneObject o) => o.SetActive(true);

        protected override void Reset(SceneObject o)
        {
            if (parent.Object.IsActiveInHierarchy)
                o.Transform.SetParent(parent);
            o.SetActive(false);
        }

        protected override void Destroy(SceneObject o) => o.Destroy();
    }
}
