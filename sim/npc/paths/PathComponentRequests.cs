using System.Collections.Concurrent;

namespace Streethaul.Sim.Npc;

/// <summary>
/// Who is to get what one needs to follow a way of one's own, and from whom it
/// is taken again. Served once a frame, when entities may change.
/// </summary>
public abstract class PathComponentRequests
{
    public enum EventType
    {
        AddComponents,
        RemoveComponents,

        // For those who always carry the components: only switch them on and off.
        AddComponentsNoStructural,
        RemoveComponentsNoStructural,
    }

    readonly ConcurrentQueue<(Entity Agent, EventType Type)> eventQueue = new();

    internal bool IsEmpty => eventQueue.IsEmpty;

    public void AddComponents(Entity agent) => eventQueue.Enqueue((agent, EventType.AddComponents));
    public void RemoveComponents(Entity agent) => eventQueue.Enqueue((agent, EventType.RemoveComponents));
    public void AddComponentsNonStructural(Entity agent) => eventQueue.Enqueue((agent, EventType.AddComponentsNoStructural));
    public void RemoveComponentsNonStructural(Entity agent) => eventQueue.Enqueue((agent, EventType.RemoveComponentsNoStructural));

    /// <summary>Those who are gone are passed over.</summary>
    internal void Serve(EntityManager entities, Action<Entity, EventType> serve)
    {
        while (eventQueue.TryDequeue(out var request))
            if (entities.Exists(request.Agent))
                serve(request.Agent, request.Type);
    }
}
