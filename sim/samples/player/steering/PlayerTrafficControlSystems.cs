using Streethaul.Sim.Traffic;

namespace Streethaul.Sim.Samples;

/// <summary>
/// Hands the car that was made for the player over to him, once it is ready. The one that he had before drives on by itself.
/// </summary>
[CreatedOnRequest]
[RunsIn<StructuralSystemGroup>]
public sealed class PlayerTrafficControlInitSystem : BeginSimulationSystemBase
{
    PlayerSpawnTrafficControlService playerTrafficControlService = null!;
    Entity previousEntity;
    Query chosen = null!;

    public void Initialize(PlayerSpawnTrafficControlService service)
    {
        playerTrafficControlService = service;
        Enabled = true;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        chosen = Entities.Query().All<TrafficPlayerSelected>().None<TrafficInitTag>();
        Enabled = false;
    }

    protected override void OnUpdate()
    {
        foreach (Entity car in chosen.ToArray())
        {
            var commands = GetCommandBuffer();
            if (Entities.Has<TrafficTag>(previousEntity))
                LetGo(commands, previousEntity);
            previousEntity = car;
            commands.Add<TrafficPlayerControlTag>(car);
            commands.Add<TrafficCustomTargetControlTag>(car);
            commands.Remove<TrafficPlayerSelected>(car);
            if (Entities.Has<TrafficDefaultTag>(car))
                commands.Remove<TrafficDefaultTag>(car);
            playerTrafficControlService.BindCar(commands, car);
        }
    }

    static void LetGo(EntityCommandBuffer commands, Entity car)
    {
        commands.Add<TrafficDefaultTag>(car);
        commands.Remove<TrafficPlayerControlTag>(car);
        commands.Remove<TrafficCustomTargetControlTag>(car);
    }
}

/// <summary>Offers the player the next ways when his car has taken the one that he chose.</summary>
[CreatedOnRequest]
[RunsIn<StructuralSystemGroup>]
[RunsAfter<PlayerTrafficSwitchTargetNodeSystem>]
public sealed class PlayerTrafficNextSwitchTargetNodeSystem : SimpleSystemBase
{
    PlayerSpawnTrafficControlService playerTrafficControlService = null!;
    Query asking = null!;

    public void Initialize(PlayerSpawnTrafficControlService service) => playerTrafficControlService = service;

    protected override void OnCreate()
    {
        asking = Entities.Query().All<TrafficPlayerControlTag, TrafficNextTrafficNodeRequestTag>();
        RunsOnlyWith(asking);
    }

    protected override void OnUpdate()
    {
        foreach (Entity car in asking.ToArray())
        {
            Entities.SetEnabled<TrafficNextTrafficNodeRequestTag>(car, false);
            playerTrafficControlService.UpdateNext();
        }
    }
}
