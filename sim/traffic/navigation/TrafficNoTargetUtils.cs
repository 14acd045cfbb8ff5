namespace Streethaul.Sim.Traffic;

public static class TrafficNoTargetUtils
{
    /// <summary>What a vehicle does that has nowhere to go: it leaves the city, or stands until there is a way on.</summary>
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
