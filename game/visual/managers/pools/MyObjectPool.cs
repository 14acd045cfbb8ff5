using System.Diagnostics.CodeAnalysis;

namespace Streethaul.Visual;

/// <summary>Copies of one template. Without a template or a parent it hands out nothing.</summary>
public sealed class MyObjectPool(Template? template, Transform? defaultParent, int defaultCapacity, int maximum)
{
    readonly Copies? pool = template is not null && defaultParent is not null ? new(template, defaultParent, defaultCapacity, maximum) : null;

    [MemberNotNullWhen(true, nameof(pool))]
    public bool initialized => pool is not null;

    public int CountAll => pool?.CountAll ?? 0;
    public SceneObject? Get() => pool?.Get();
    public void Release(SceneObject o) => pool?.Release(o);
    public void Dispose() => pool?.Dispose();

    sealed class Copies(Template template, Transform parent, int defaultCapacity, int maximum) : Pool<SceneObject>(defaultCapacity, maximum)
    {
        protected override SceneObject Create() => Copy(template, parent);
        protected override void Prepare(SceneObject o) => o.SetActive(true);

        protected override void Reset(SceneObject o)
        {
            if (parent.Object.IsActiveInHierarchy) o.Transform.SetParent(parent);
            o.SetActive(false);
        }

        protected override void Destroy(SceneObject o) => o.Destroy();
    }
}
