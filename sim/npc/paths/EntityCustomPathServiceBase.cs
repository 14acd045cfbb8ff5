namespace Streethaul.Sim.Npc;

/// <summary>Sends cars or pedestrians along a chosen route, and reports their progress.</summary>
public abstract class EntityCustomPathServiceBase : SceneComponent
{
    public event Action<Entity, PathStatus>? OnStatusUpdated;

    /// <summary>Greatest number of requests that are handled in a frame.</summary>
    public int limitAgentCount = 50;

    /// <summary>Initial capacity of a search, in nodes.</summary>
    public int bufferSize = 2000;

    /// <summary>
    /// If true, agents get the components for a route when they are sent somewhere, and lose them in <see cref="RemoveFollowPath"/>. If
    /// false, they always have them.
    /// </summary>
    public bool allowStructuralChanges = true;
    public bool registerStatusEvents = true;

    Action? stopListening;

    protected EntityWorld World => DefaultWorldHolder.Of(Host);
    protected EntityManager EntityManager => World.Entities;
    protected PathAgentConfig Config => new() { AgentCount = limitAgentCount, BufferSize = bufferSize };

    /// <summary>
    /// Passes requests to the service's systems, as <see cref="ComponentRequests"/> does. A derived service sets both when it wakes.
    /// </summary>
    protected PathRequests Requests { get; set; } = null!;
    protected PathComponentRequests ComponentRequests { get; set; } = null!;

    public abstract bool EntityHasRouteComponent(Entity entity);
    public abstract bool IsFollowingPath(Entity entity);
    public abstract Entity[] GetAgentEntities();

    /// <summary>Replaces the points by those of the agent's route.</summary>
    public abstract void GetPathPoints(Entity entity, List<Vector3> points);

    /// <summary>Gives the agent the components for a route. Returns false if it was ready for one already.</summary>
    public abstract bool AddFollowPathComponents(Entity entity);

    /// <summary>Ends the route, so that the agent moves at random again. Returns false if the agent has no components for routes.</summary>
    public virtual bool RemoveFollowPath(Entity entity)
    {
        if (!EntityHasRouteComponent(entity))
            return false;
        Requests.Forget(entity);
        ForgetReport(entity);
        if (allowStructuralChanges)
            ComponentRequests.RemoveComponents(entity);
        else
            ComponentRequests.RemoveComponentsNonStructural(entity);
        return true;
    }

    /// <summary>Drops the news of the agent that nobody has heard yet. Whoever heard of an arrival now would make it stand again.</summary>
    protected virtual void ForgetReport(Entity entity)
    {
        if (EntityManager.IsEnabled<PathAgentUpdateState>(entity))
            EntityManager.SetEnabled<PathAgentUpdateState>(entity, false);
    }

    public virtual void RecalculateTarget(Entity entity) => Requests.RecalculatePath(entity);
    public virtual void StartPath(Entity entity) => Requests.StartPath(entity);
    public virtual void SetTargetInternal(Entity entity, Entity endNode) => Requests.FindPath(entity, endNode);

    /// <param name="destination">A point on the last path to the node, where the agent stops.</param>
    public virtual void SetTargetInternal(Entity entity, Entity endNode, Vector3 destination) =>
        throw new NotSupportedException($"{GetType().Name} can't stop agents before a node.");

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
        foreach (var agent in GetAgentEntities())
            RecalculateTarget(agent);
    }

    protected override void Removed() => stopListening?.Invoke();

    /// <summary>Raises <see cref="OnStatusUpdated"/> for everything that the system reports, until this service is removed.</summary>
    protected void ListenTo<TFollows>(PathStatusInvokerSystem<TFollows> system)
    {
        system.OnStateUpdated += RaiseStatusUpdate;
        stopListening = () => system.OnStateUpdated -= RaiseStatusUpdate;
    }

    /// <summary>Sets the config of the service's systems. If there are several services, their systems use that of the last one.</summary>
    protected void SetConfig<TReference>(TReference reference)
    {
        if (!EntityManager.HasSingleton<TReference>())
            EntityManager.Create(ComponentType.Of<TReference>());
        EntityManager.Singleton<TReference>() = reference;
    }

    protected TSystem CreateSystem<TSystem>() where TSystem : EntitySystem =>
        World.CreateAndAddSystemUnmanaged<TSystem>(ignoreDuplicate: true);
}
