namespace Streethaul.Sim.Traffic;

/// <summary>Tells how vehicles that were sent somewhere get on, and when one of them is gone.</summary>
[CreatedOnRequest]
[RunsIn<BeforeDestroyGroup>]
public sealed class TrafficCustomPathEventInvokerSystem : EntitySystem
{
    Query vehicles = null!;

    public event Action<Entity, PathStatus>? OnStateUpdated;

    protected override void OnCreate() =>
        RunsOnlyWith(vehicles = Entities.Query().All<PathAgentComponent, TrafficFixedRouteTag>().Any<PooledEventTag, PathAgentUpdateState>());

    protected override void OnUpdate()
    {
        // Those who are told may send vehicles on at once.
        foreach (Entity vehicle in vehicles.ToArray())
        {
            bool isReport = Entities.IsEnabled<PathAgentUpdateState>(vehicle);
            if (isReport) Entities.SetEnabled<PathAgentUpdateState>(vehicle, false);
            RaiseEvent(vehicle, isReport ? Entities.Read<PathAgentComponent>(vehicle).Status : PathStatus.AgentNotExist);
        }
    }

    public void RaiseEvent(Entity vehicle, PathStatus status) => OnStateUpdated?.Invoke(vehicle, status);
}
