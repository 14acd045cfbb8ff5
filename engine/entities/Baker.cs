using Streethaul.Engine;

namespace Streethaul.Entities;

/// <summary>Marks a component that only baking needs: the baked scene doesn't have it.</summary>
[AttributeUsage(AttributeTargets.Struct | AttributeTargets.Class)]
public sealed class BakingOnlyAttribute : Attribute;

/// <summary>Marks an entity that only baking needs.</summary>
public struct BakingOnlyEntity;

/// <summary>What becomes of an authored object's place.</summary>
public enum TransformUse
{
    /// <summary>The entity has no place.</summary>
    None,

    /// <summary>It stands where the object stood, on its own.</summary>
    World,

    /// <summary>It also moves with the entity of the nearest object above that is baked so.</summary>
    Dynamic,
}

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
    protected Entity GetEntity(TransformUse use = TransformUse.Dynamic) => Baking.EntityOf(authored.Object, use);

    /// <summary>The entity of another authored object; none for none.</summary>
    protected Entity GetEntity(SceneObject? o, TransformUse use = TransformUse.Dynamic) =>
        o is null ? Entity.Null : Baking.EntityOf(o, use);

    protected Entity GetEntity(Component? component, TransformUse use = TransformUse.Dynamic) => GetEntity(component?.Object, use);

    /// <summary>A further entity that no authored object stands for, without a place.</summary>
    protected Entity CreateAdditionalEntity() => Baking.CreateAdditional(authored.Object);

    protected void AddComponent<TComponent>(Entity entity) => Entities.Add<TComponent>(entity);
    protected void AddComponent<TComponent>(Entity entity, TComponent value) => Entities.Add(entity, value);

    /// <summary>Adds an empty buffer, or returns the one that is there.</summary>
    protected DynamicBuffer<TElement> AddBuffer<TElement>(Entity entity)
    {
        Entities.Add<DynamicBuffer<TElement>>(entity);
        return Entities.Buffer<TElement>(entity);
    }

    protected void SetComponentEnabled<TComponent>(Entity entity, bool enabled) => Entities.SetEnabled<TComponent>(entity, enabled);
}
