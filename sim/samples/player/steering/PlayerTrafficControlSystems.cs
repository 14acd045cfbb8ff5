using Streethaul.Sim.Traffic;

namespace Streethaul.Sim.Samples;

/// <summary>
/// Gives the player control of the car that was spawned for him, when it is ready. His previous car becomes an ordinary car of the traffic.
/// </summary>
[CreatedOnRequest]
[RunsIn<StructuralSystemGroup>]
public sealed class PlayerTrafficControlInitSystem : BeginSimulationSystemBase
{
    PlayerSpawnTrafficControlService playerTrafficControlService = null!;
    Entity previousEntity;
    Query selectedCars = null!;

    public void Initialize(PlayerSpawnTrafficControlService service)
    {
        playerTrafficControlService = service;
        Enabled = true;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        selectedCars = Entities.Query().All<TrafficPlayerSelected>().None<TrafficInitTag>();
        Enabled = false;
    }

    protected override void OnUpdate()
    {
        foreach (var car in selectedCars.ToArray())
        {
            var commands = GetCommandBuffer();
            if (Entities.Has<TrafficTag>(previousEntity))
                ReturnToTraffic(commands, previousEntity);
            previousEntity = car;
            commands.Add<TrafficPlayerControlTag>(car);
            commands.Add<TrafficCustomTargetControlTag>(car);
            commands.Remove<TrafficPlayerSelected>(car);
            if (Entities.Has<TrafficDefaultTag>(car))
                commands.Remove<TrafficDefaultTag>(car);
            playerTrafficControlService.BindCar(commands, car);
        }
    }

    static void ReturnToTraffic(EntityCommandBuffer commands, Entity car)
    {
        commands.Add<TrafficDefaultTag>(car);
        commands.Remove<TrafficPlayerControlTag>(car);
        commands.Remove<TrafficCustomTargetControlTag>(car);
    }
}

/// <summary>Shows the next buttons when the player's car has entered the path that he chose.</summary>
[CreatedOnRequest]
[RunsIn<StructuralSystemGroup>]
[RunsAfter<PlayerTrafficSwitchTargetNodeSystem>]
public sealed class PlayerTrafficNextSwitchTargetNodeSystem : SimpleSystemBase
{
    PlayerSpawnTrafficControlService playerTrafficControlService = null!;
    Query requestingCars = null!;

    public void Initialize(PlayerSpawnTrafficControlService service) => playerTrafficControlService = service;

    protected override void OnCreate()
    {
        requestingCars = Entities.Query().All<TrafficPlayerControlTag, TrafficNextTrafficNodeRequestTag>();
        RunsOnlyWith(requestingCars);
    }

    protected override void OnUpdate()
    {
        foreach (var car in requestingCars.ToArray())
        {
            Entities.SetEnabled<TrafficNextTrafficNodeRequestTag>(car, false);
            playerTrafficControlService.UpdateNext();
        }
    }
}
