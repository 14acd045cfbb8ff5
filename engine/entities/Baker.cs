using Streethaul.Engine;

namespace Streethaul.Entities;

/// <summary>Stays only while a scene is baked: the result doesn't have it. Put it on components and on tags that mark whole entities.</summary>
[AttributeUsage(AttributeTargets.Struct | AttributeTargets.Class)]
public sealed class BakingOnlyAttribute : Attribute;

/// <summary>Turns one kind of authored scene component into entities. One baker, one file, beside the component.</summary>
public abstract class Baker
{
    /// <summary>The world in which the scene is baked.</summary>
    public SceneBaking Baking { get; internal set; } = null!;

    protected EntityManager Entities => Baking.Entities;

    internal abstract Type Authored { get; }
    internal abstract void Bake(Component authored);
}

public abstract class Baker<T> : Baker where T : Component
{
    T authored = null!;

    internal override Type Authored => typeof(T);

    internal override void Bake(Component component)
    {
        authored = (T)component;
        Bake(authored);
    }

    protected abstract void Bake(T authored);

    /// <summary>The entity of the component's own object.</summary>
    protected Entity GetEntity() => Baking.EntityOf(authored.Object);

    /// <summary>The entity of another authored object; none for none.</summary>
    protected Entity GetEntity(SceneObject? o) => o is null ? Entity.Null : Baking.EntityOf(o);

    protected Entity GetEntity(Component? component) => GetEntity(component?.Object);

    /// <summary>A further entity that no authored object stands for, without a placement.</summary>
    protected Entity CreateAdditionalEntity() => Entities.Create();

    protected void AddComponent<TComponent>(Entity entity, TComponent value = default!) => Entities.Add(entity, value);

    protected DynamicBuffer<TElement> AddBuffer<TElement>(Entity entity)
    {
        Entities.Add(entity, new DynamicBuffer<TElement>());
        return Entities.Buffer<TElement>(entity);
    }

    protected void SetComponentEnabled<TComponent>(Entity entity, bool enabled) => Entities.SetEnabled<TComponent>(entity, enabled);
}
