namespace Streethaul.Sim.Npc;

/// <summary>Requests to send agents to a node. A limited number is handled in each frame.</summary>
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

    /// <param name="destination">A point on the last path to the node, for agents that can stop there.</param>
    public void FindPath(Entity agent, Entity targetNode, Vector3 destination = default) =>
        eventQueue.Add(new(agent, EventType.FindPath, targetNode, destination));

    public void RecalculatePath(Entity agent) => eventQueue.Add(new(agent, EventType.RecalculatePath));
    public void StartPath(Entity agent) => eventQueue.Add(new(agent, EventType.StartPath));

    /// <summary>Drops what was requested for the agent and hasn't been handled yet.</summary>
    public void Forget(Entity agent) => eventQueue.RemoveAll(request => request.Agent == agent);

    /// <param name="setTarget">Stores the destination of the agent.</param>
    /// <param name="search">Requests the route, which the agent then follows.</param>
    internal void Serve(EntityManager entities, PathAgentConfig config, Action<Entity, Entity, Vector3> setTarget, Action<Entity> search) =>
        eventQueue.Serve(config.AgentCount, request =>
        {
            if (!entities.Has<PathAgentComponent>(request.Agent))
                return false;
            ref var status = ref entities.Write<PathAgentComponent>(request.Agent).Status;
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
