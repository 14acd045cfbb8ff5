namespace Streethaul.Sim.Hybrid;

/// <summary>Raises events on a scene object when a pedestrian or car reaches one trigger node.</summary>
public sealed class TriggerNodeHybridListener : SceneComponent, IEntityListener, ITriggerNodeListener
{
    public EntityWeakRef entityNodeRef = new();

    /// <summary>For scene actions that don't need to know which entity reached the node.</summary>
    public Action? onTriggerEnter;

    Entity entity;

    public event TriggerNodeEvent? OnTriggerEnter;

    protected override void TurnedOn() => entityNodeRef.SubscribeBinding(this);

    protected override void TurnedOff()
    {
        entityNodeRef.UnsubscribeBinding(this);
        Forget();
    }

    void IEntityListener.OnInitialized(EntityWeakRef entityWeakRef)
    {
        Forget();
        entity = entityWeakRef.Entity;
        TriggerNodeService.Instance?.AddListener(entity, this);
    }

    void IEntityListener.OnUnload(EntityWeakRef entityWeakRef) => Forget();

    void Forget()
    {
        if (entity != Entity.Null)
            TriggerNodeService.InstanceIfExist?.RemoveListener(entity, this);
        entity = Entity.Null;
    }

    public void RaiseEvent(Entity entity, Entity nodeEntity, TriggerNodeType triggerNodeType)
    {
        OnTriggerEnter?.Invoke(entity, nodeEntity, triggerNodeType);
        onTriggerEnter?.Invoke();
    }
}
