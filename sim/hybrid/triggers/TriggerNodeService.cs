/*
 * Passes the arrivals that TriggerNodeSystem finds on to listeners. FirstFrame creates that system
 * only if the config is activated, and hands it this service; the system then calls RaiseEvent for
 * each arrival. Subscribers of the general event hear of it first, then the listeners stored under
 * the node's entity.
 */
namespace Streethaul.Sim.Hybrid;

/// <summary>The kind of entity that has reached a trigger node.</summary>
public enum TriggerNodeType
{
    Default = 0,
    Pedestrian = 1,
    Traffic = 2,
}

public delegate void TriggerNodeEvent(Entity entity, Entity nodeEntity, TriggerNodeType triggerNodeType);

public interface ITriggerNodeListener
{
    void RaiseEvent(Entity entity, Entity nodeEntity, TriggerNodeType triggerNodeType);
}

/// <summary>Tells listeners which pedestrian or car has reached a trigger node. They listen to all nodes or to a single one.</summary>
public sealed class TriggerNodeService : SingletonSceneComponent<TriggerNodeService>
{
    public TriggerNodeConfigAuthoring? triggerNodeConfig;

    readonly Dictionary<Entity, List<ITriggerNodeListener>> listeners = [];
    /// <summary>
    /// Set once in FirstFrame, whereas the property of the same name reads the config at each call.
    /// </summary>
    bool isActivated;

    public event TriggerNodeEvent? OnTriggerEnter;

    public override int Order => -10000;
    public bool IsActivated => triggerNodeConfig is { IsActivated: true };

    protected override void FirstFrame()
    {
        if (!IsActivated)
            return;
        isActivated = true;
        DefaultWorldHolder.Of(Host).CreateAndAddSystemManaged<TriggerNodeSystem>(ignoreDuplicate: true).Initialize(this);
    }

    public void AddListener(Entity nodeEntity, ITriggerNodeListener listener)
    {
        // Only a notice: the listener is stored all the same.
        if (!isActivated)
            Log.Info("TriggerNodeService. Trying to add listener but <b>TriggerNodeConfig</b> is not activated");
        if (!listeners.TryGetValue(nodeEntity, out var others))
            listeners[nodeEntity] = others = [];
        others.Add(listener);
    }

    public void RemoveListener(Entity nodeEntity, ITriggerNodeListener listener)
    {
        if (!listeners.TryGetValue(nodeEntity, out var all))
            return;
        // Removes one entry, so a listener that was added twice has to be removed twice.
        all.Remove(listener);
        if (all.Count == 0)
            listeners.Remove(nodeEntity);
    }

    public void RaiseEvent(Entity entity, Entity nodeEntity, TriggerNodeType triggerNodeType)
    {
        OnTriggerEnter?.Invoke(entity, nodeEntity, triggerNodeType);
        if (!listeners.TryGetValue(nodeEntity, out var all))
            return;
        // Loops over a copy, because a listener may remove itself or add others, and changing a
        // list during its own foreach throws. One that is removed meanwhile is still called this
        // time.
        foreach (var listener in all.ToArray())
            listener.RaiseEvent(entity, nodeEntity, triggerNodeType);
    }
}
