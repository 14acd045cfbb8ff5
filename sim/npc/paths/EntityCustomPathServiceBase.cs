namespace Streethaul.Sim.Npc;

/// <summary>Sends cars or pedestrians along a way of somebody's choice, and tells how they get on.</summary>
public abstract class EntityCustomPathServiceBase : SceneComponent
{
    public event Action<Entity, PathStatus>? OnStatusUpdated;

    /// <summary>How many searches may run in a frame.</summary>
    public int limitAgentCount = 50;

    /// <summary>For how many places a search has room from the start.</summary>
    public int bufferSize = 2000;

    /// <summary>Whoever is sent somewhere gets what he needs for it then. Without it everybody has to carry it from the start.</summary>
    public bool allowStructuralChanges = true;
    public bool registerStatusEvents = true;

    protected EntityWorld World => DefaultWorldHolder.Of(Host);
    protected EntityManager EntityManager => World.Entities;
    protected PathAgentConfig Config => new() { AgentCount = limitAgentCount, BufferSize = bufferSize };

    /// <summary>Through these a service asks its systems for their work. It makes the systems when it wakes, and sets both then.</summary>
    protected PathRequests Requests { get; set; } = null!;
    protected PathComponentRequests ComponentRequests { get; set; } = null!;

    public abstract bool EntityHasRouteComponent(Entity entity);
    public abstract bool IsFollowingPath(Entity entity);
    public abstract Entity[] GetAgentEntities();

    /// <summary>Replaces the points by those of the agent's way.</summary>
    public abstract void GetPathPoints(Entity entity, List<Vector3> points);

    /// <summary>Asks for what the agent needs to follow a way. False if he has it.</summary>
    public abstract bool AddFollowPathComponents(Entity entity);

    /// <summary>Gives the agent back to his usual life. False if he wasn't sent anywhere.</summary>
    public virtual bool RemoveFollowPath(Entity entity)
    {
        if (!EntityHasRouteComponent(entity))
            return false;
        if (allowStructuralChanges)
            ComponentRequests.RemoveComponents(entity);
        else
            ComponentRequests.RemoveComponentsNonStructural(entity);
        return true;
    }

    public virtual void RecalculateTarget(Entity entity) => Requests.RecalculatePath(entity);
    public virtual void StartPath(Entity entity) => Requests.StartPath(entity);
    public virtual void SetTargetInternal(Entity entity, Entity endNode) => Requests.FindPath(entity, endNode);

    /// <param name="destination">A point behind the node.</param>
    public virtual void SetTargetInternal(Entity entity, Entity endNode, Vector3 destination) =>
        throw new NotSupportedException($"{GetType().Name} sends nobody beyond a node.");

    public virtual void RaiseStatusUpdate(Entity entity, PathStatus status) => OnStatusUpdated?.Invoke(entity, status);

    public void SetFollowPath(Entity entity, Entity endNode)
    {
        AddFollowPathComponents(entity);
        SetTargetInternal(entity, endNode);
    }

    public void SetFollowPath(Entity entity, Entity endNode, Vector3 destination)
    {
        AddFollowPathComponents(entity);
        SetTargetInternal(entity, endNode, destination);
    }

    public PathStatus GetStatus(Entity entity) =>
        EntityManager.TryRead(entity, out PathAgentComponent agent) ? agent.Status : PathStatus.AgentNotExist;

    public void RecalculateAllTargets()
    {
        foreach (Entity agent in GetAgentEntities())
            RecalculateTarget(agent);
    }

    protected TSystem CreateSystem<TSystem>() where TSystem : EntitySystem =>
        World.CreateAndAddSystemUnmanaged<TSystem>(ignoreDuplicate: true);
}
