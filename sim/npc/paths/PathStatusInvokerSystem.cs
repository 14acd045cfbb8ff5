namespace Streethaul.Sim.Npc;

/// <summary>Reports the progress of agents on a chosen route, and when such an agent is removed.</summary>
/// <typeparam name="TFollows">The tag that is enabled while an agent follows its route.</typeparam>
public abstract class PathStatusInvokerSystem<TFollows> : EntitySystem
{
    Query agents = null!;

    public event Action<Entity, PathStatus>? OnStateUpdated;

    protected override void OnCreate() =>
        RunsOnlyWith(agents = Entities.Query().All<PathAgentComponent>().Present<TFollows>().Any<PooledEventTag, PathAgentUpdateState>());

    protected override void OnUpdate()
    {
        // The query is copied first, because event handlers may send other agents on their way at once.
        foreach (var agent in agents.ToArray())
            if (Entities.IsEnabled<PathAgentUpdateState>(agent))
            {
                Entities.SetEnabled<PathAgentUpdateState>(agent, false);
                RaiseEvent(agent, Entities.Read<PathAgentComponent>(agent).Status);
            }
            else if (Entities.IsEnabled<TFollows>(agent))
                RaiseEvent(agent, PathStatus.AgentNotExist);
    }

    public void RaiseEvent(Entity agent, PathStatus status) => OnStateUpdated?.Invoke(agent, status);
}
