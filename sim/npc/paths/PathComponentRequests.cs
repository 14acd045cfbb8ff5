using System.Collections.Concurrent;

namespace Streethaul.Sim.Npc;

/// <summary>
/// Requests to add or remove the components that an agent needs to follow a chosen route.
/// They are handled once a frame, when entities may be changed.
/// </summary>
public abstract class PathComponentRequests
{
    public enum EventType
    {
        AddComponents,
        RemoveComponents,

        // For agents that always have the components, which are only enabled and disabled.
        AddComponentsNoStructural,
        RemoveComponentsNoStructural,
    }

    readonly ConcurrentQueue<(Entity Agent, EventType Type)> eventQueue = new();

    internal bool IsEmpty => eventQueue.IsEmpty;

    public void AddComponents(Entity agent) => eventQueue.Enqueue((agent, EventType.AddComponents));
    public void RemoveComponents(Entity agent) => eventQueue.Enqueue((agent, EventType.RemoveComponents));
    public void AddComponentsNonStructural(Entity agent) => eventQueue.Enqueue((agent, EventType.AddComponentsNoStructural));
    public void RemoveComponentsNonStructural(Entity agent) => eventQueue.Enqueue((agent, EventType.RemoveComponentsNoStructural));

    /// <summary>Handles all requests. Agents that no longer exist are skipped.</summary>
    internal void Serve(EntityManager entities, Action<Entity, EventType> serve)
    {
        while (eventQueue.TryDequeue(out var request))
            if (entities.Exists(request.Agent))
                serve(request.Agent, request.Type);
    }
}
