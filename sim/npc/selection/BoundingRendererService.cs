namespace Streethaul.Sim.Npc;

/// <summary>Marks agents by outlines. Colours can be set only for those who have one.</summary>
public abstract class BoundingRendererServiceBase : SceneComponent
{
    public abstract void Select(Entity entity);
    public abstract void Remove(Entity entity);
    public abstract bool IsCreated(Entity entity);
    public abstract void SetColor(Entity entity, Color color);
    public abstract void ResetColor(Entity entity);
}

/// <summary>Gives each selected agent a copy of one template, and lets it follow him.</summary>
public class BoundingRendererService : BoundingRendererServiceBase
{
    readonly Dictionary<Entity, BoundingRendererBase> binding = [];

    /// <summary>Carries a <see cref="BoundingRendererBase"/>.</summary>
    public Template boundingRendererTemplate = null!;

    public override void Select(Entity entity)
    {
        if (IsCreated(entity))
        {
            ResetColor(entity);
            return;
        }
        BoundingRendererBase renderer = CreateTemplateInstance();
        renderer.SelectEntity(entity);
        binding.Add(entity, renderer);
    }

    public override void Remove(Entity entity)
    {
        if (binding.Remove(entity, out var renderer))
            DestroyObj(renderer);
    }

    public override bool IsCreated(Entity entity) => binding.ContainsKey(entity);
    public override void SetColor(Entity entity, Color color) => binding[entity].SetColor(color);
    public override void ResetColor(Entity entity) => binding[entity].ResetColor();

    protected virtual BoundingRendererBase CreateTemplateInstance() =>
        Object.Scene.Create(boundingRendererTemplate, Object).Get<BoundingRendererBase>()!;

    protected virtual void DestroyObj(BoundingRendererBase renderer) => renderer.Object.Destroy();

    protected override void LateFrame()
    {
        EntityManager entities = DefaultWorldHolder.Of(Host).Entities;
        foreach (var (entity, renderer) in binding)
        {
            if (entities.TryRead(entity, out LocalTransform place))
                renderer.Tick(place.Position, place.Rotation);
            else if (!entities.Exists(entity))
                Remove(entity); // nobody reports those who went their own way again
        }
    }
}
