namespace Streethaul.Sim.Npc;

/// <summary>Outlines selected agents. Colours can be set only for agents with an outline.</summary>
public abstract class BoundingRendererServiceBase : SceneComponent
{
    public abstract void Select(Entity entity);
    public abstract void Remove(Entity entity);
    public abstract bool IsCreated(Entity entity);
    public abstract void SetColor(Entity entity, Color color);
    public abstract void ResetColor(Entity entity);
}

/// <summary>Creates an outline from a template for each selected agent, and keeps it at the agent's position.</summary>
public class BoundingRendererService : BoundingRendererServiceBase
{
    readonly Dictionary<Entity, BoundingRendererBase> binding = [];

    /// <summary>A template with a <see cref="BoundingRendererBase"/>.</summary>
    public Template boundingRendererTemplate = null!;

    public override void Select(Entity entity)
    {
        if (IsCreated(entity))
        {
            ResetColor(entity);
            return;
        }
        var renderer = CreateTemplateInstance();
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
        var entities = DefaultWorldHolder.Of(Host).Entities;
        foreach (var (entity, renderer) in binding)
        {
            if (entities.TryRead(entity, out LocalTransform place))
                renderer.Tick(place.Position, place.Rotation);
            else if (!entities.Exists(entity))
                Remove(entity); // no event reports the removal of agents that are no longer on a chosen route
        }
    }
}
