namespace Streethaul.Sim.Npc;

/// <summary>Who is to be sent where. Served once a frame, a limited number at a time.</summary>
public abstract class PathRequests
{
    enum EventType
    {
        FindPath,
        RecalculatePath,
        StartPath,
    }

    readonly record struct EventData(Entity Agent, EventType Type, Entity TargetNode = default, Vector3 Destination = default);

    readonly PacedRequests<EventData> eventQueue = new();

    internal bool IsEmpty => eventQueue.IsEmpty;

    /// <param name="destination">A point behind the node, for those who can go there.</param>
    public void FindPath(Entity agent, Entity targetNode, Vector3 destination = default) =>
        eventQueue.Add(new(agent, EventType.FindPath, targetNode, destination));

    public void RecalculatePath(Entity agent) => eventQueue.Add(new(agent, EventType.RecalculatePath));
    public void StartPath(Entity agent) => eventQueue.Add(new(agent, EventType.StartPath));

    /// <param name="setTarget">Notes down where the agent is to go.</param>
    /// <param name="search">Asks for the way there, and lets the agent follow it.</param>
    internal void Serve(EntityManager entities, PathAgentConfig config, Action<Entity, Entity, Vector3> setTarget, Action<Entity> search) =>
        eventQueue.Serve(config.AgentCount, request =>
        {
            if (!entities.Has<PathAgentComponent>(request.Agent))
                return false;
            ref PathStatus status = ref entities.Write<PathAgentComponent>(request.Agent).Status;
            switch (request.Type)
            {
                case EventType.StartPath:
                    status = PathStatus.OnTheWay;
                    entities.SetEnabled<PathAgentUpdateState>(request.Agent, true);
                    return true;
                case EventType.RecalculatePath when status == PathStatus.Complete:
                    return false;
                case EventType.FindPath:
                    setTarget(request.Agent, request.TargetNode, request.Destination);
                    break;
            }
            status = PathStatus.WaitingForPath;
            search(request.Agent);
            return true;
        });
}
