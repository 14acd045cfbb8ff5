using Streethaul.Engine;

namespace Streethaul.Entities;

/// <summary>Marks a component that is needed only while baking. It is removed from the baked scene.</summary>
[AttributeUsage(AttributeTargets.Struct | AttributeTargets.Class)]
public sealed class BakingOnlyAttribute : Attribute;

/// <summary>Marks an entity that is needed only while baking.</summary>
public struct BakingOnlyEntity;

/// <summary>Whether an entity gets a position from its scene object, and whether it moves with others.</summary>
public enum TransformUse
{
    /// <summary>The entity has no position.</summary>
    None,

    /// <summary>The entity gets the object's position in the world, and moves independently.</summary>
    World,

    /// <summary>
    /// The entity gets the object's position, and moves with the entity of the nearest object above that also uses this value.
    /// </summary>
    Dynamic,
}

/// <summary>Turns one type of authored scene component into entities.</summary>
public abstract class Baker
{
    /// <summary>The baking in progress, with the world that receives the entities.</summary>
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

    /// <summary>The entity of another authored object, or the null entity if there is no object.</summary>
    protected Entity GetEntity(SceneObject? o, TransformUse use = TransformUse.Dynamic) =>
        o is null ? Entity.Null : Baking.EntityOf(o, use);

    protected Entity GetEntity(Component? component, TransformUse use = TransformUse.Dynamic) => GetEntity(component?.Object, use);

    /// <summary>Creates a further entity that has no scene object and no position.</summary>
    protected Entity CreateAdditionalEntity() => Baking.CreateAdditional(authored.Object);

    protected void AddComponent<TComponent>(Entity entity) => Entities.Add<TComponent>(entity);
    protected void AddComponent<TComponent>(Entity entity, TComponent value) => Entities.Add(entity, value);

    /// <summary>Adds an empty buffer, or returns the existing one.</summary>
    protected DynamicBuffer<TElement> AddBuffer<TElement>(Entity entity)
    {
        Entities.Add<DynamicBuffer<TElement>>(entity);
        return Entities.Buffer<TElement>(entity);
    }

    protected void SetComponentEnabled<TComponent>(Entity entity, bool enabled) => Entities.SetEnabled<TComponent>(entity, enabled);
}
