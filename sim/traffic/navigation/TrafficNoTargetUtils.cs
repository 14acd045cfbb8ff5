namespace Streethaul.Sim.Traffic;

public static class TrafficNoTargetUtils
{
    /// <summary>Removes a vehicle that has no path to follow, or makes it stand until there is one.</summary>
    public static void AddNoTarget(
        EntityManager entities,
        EntityCommandBuffer commands,
        Entity vehicle,
        ref TrafficStateComponent state,
        TrafficDestinationConfig config)
    {
        switch (config.NoDestinationReact)
        {
            case NoDestinationReactType.DestroyVehicle:
                commands.SetEnabled<PooledEventTag>(vehicle, true);
                break;
            case NoDestinationReactType.Idle:
                state.AddIdleState<TrafficNoTargetTag>(entities, commands, vehicle, TrafficIdleState.NoTarget);
                break;
        }
    }
}
