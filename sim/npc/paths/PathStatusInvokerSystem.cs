namespace Streethaul.Sim.Npc;

/// <summary>Tells how those get on who were sent somewhere, and when one of them is gone.</summary>
/// <typeparam name="TFollows">Is enabled on whoever follows such a way. Cars have one tag for it, pedestrians another.</typeparam>
public abstract class PathStatusInvokerSystem<TFollows> : EntitySystem
{
    Query agents = null!;

    public event Action<Entity, PathStatus>? OnStateUpdated;

    protected override void OnCreate() =>
        RunsOnlyWith(agents = Entities.Query().All<PathAgentComponent>().Present<TFollows>().Any<PooledEventTag, PathAgentUpdateState>());

    protected override void OnUpdate()
    {
        // Those who are told may send others on their way at once.
        foreach (Entity agent in agents.ToArray())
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
