/*
 * Requests to get in or out arrive in PlayerEnterCarStateComponent, and OnUpdate hands them to
 * Enter or Leave and then resets them. Enter takes the car that
 * PlayerGetAvailableCarForEnterSystem has found, has the ICarConverter make it the player's, and
 * moves the role of player from the character to the car. Leave takes that role from the car and
 * brakes it. Both change tags mostly through the command buffer, inform the user interface through
 * Notify and direct the squad, which MobEnterCarSystem then moves. Initialize must come first, as
 * the system is created disabled.
 */
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Sound;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Samples;

/// <summary>Makes the player get into the nearest car, or out of the player's car, when the player has asked for it.</summary>
[CreatedOnRequest]
[RunsIn<StructuralSystemGroup>]
public sealed class PlayerInteractCarSystem : BeginSimulationSystemBase
{
    Query requests = null!, playerGroup = null!, playerNpcGroup = null!, mobGroup = null!, messages = null!;
    IPlayerInteractCarService playerInteractCarService = null!;
    ICarConverter carConverter = null!;

    public void Initialize(IPlayerInteractCarService playerInteractCarService, ICarConverter carConverter)
    {
        this.playerInteractCarService = playerInteractCarService;
        this.carConverter = carConverter;
        Enabled = true;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        requests = Entities.Query().All<PlayerEnterCarStateComponent>();
        playerGroup = Entities.Query().All<PlayerTag>();
        playerNpcGroup = Entities.Query().All<PlayerTag, PlayerNpcComponent>();
        mobGroup = Entities.Query().All<PlayerMobNpcComponent>();
        messages = Entities.Query().All<PlayerInteractCarStateComponent>();
        RunsOnlyWith(playerGroup);
        Enabled = false;
    }

    protected override void OnUpdate()
    {
        foreach (var request in requests.ToArray())
        {
            var action = Entities.Read<PlayerEnterCarStateComponent>(request).EnterCarState;
            // While the player gets in, for a moment no entity has his tag, or two have it. He can get out once it is exactly one.
            if (action == EnterCarState.Default || action == EnterCarState.Leave && playerGroup.Count != 1)
                continue;
            if (action == EnterCarState.Leave)
                Leave(playerGroup.Single());
            else if (playerNpcGroup.Count == 1)
                Enter(playerNpcGroup.Single());
            // Also reached when nothing was done: a request to get in is dropped if there isn't
            // exactly one character on foot. A request to get out that has to wait skips this line
            // and is tried again in the next update.
            Entities.Write<PlayerEnterCarStateComponent>(request).EnterCarState = EnterCarState.Default;
        }
    }

    // ---- getting in ----

    void Enter(Entity player)
    {
        var car = Entities.Read<PlayerNpcComponent>(player).AvailableCar;
        var commands = GetCommandBuffer();
        if (!Entities.Has<CarModelComponent>(car))
            return; // the car was removed in the meantime
        var pose = Entities.Read<LocalTransform>(car);
        var model = Entities.Read<CarModelComponent>(car).Value;
        // The engine is started only in a car without a driver, and only if it is off or just
        // stopping. A driverless car whose engine runs and isn't stopping is entered without
        // ignition.
        var ignites = HasIgnition(car)
            && !IsDriven(car)
            && (Entities.Read<CarIgnitionData>(car).Stopping || !Entities.Has<CarEngineStartedTag>(car));
        // For a car that is the player's already, CarConvertService returns the existing hull, so
        // getting back into it takes the same path. On null the character stays on foot, and the
        // request is still used up.
        if (carConverter.ConvertCar(commands, car, CarType.Player) is not { } hull)
            return;
        InteractCarUtils.EnterCar(commands, SoundConfig, Sounds, car, inViewOfCamera: true, ignites, model, pose.Position);
        hull.Transform.Place(pose.Position, pose.Rotation);
        playerInteractCarService.EnterCar(hull, Entities.Read<SceneObjectRef>(player).GetValue());
        // Has to follow the call above, which reads the character's scene object from this entity.
        if (Entities.Has<PooledEventTag>(player))
            PoolEntityUtils.DestroyEntity(Entities, player);
        if (!Entities.Has<PlayerTag>(car))
            commands.Add<PlayerTag>(car);
        Notify(commands, PlayerInteractCarState.InCar);
        foreach (var member in mobGroup.ToArray())
        {
            // The target and the tag go together: MobEnterCarSystem walks tagged members to the
            // car and adds NpcEnterCarTag once they are beside it.
            commands.Set(member, Entities.Read<PlayerMobNpcComponent>(member) with { TargetCarEntity = car });
            commands.Add<NpcShouldEnterCarTag>(member);
        }
    }

    // ---- getting out ----

    void Leave(Entity car)
    {
        // On foot, the single entity with PlayerTag can be the character itself, so a request to
        // get out then ends here without effect.
        if (!Entities.Has<CarModelComponent>(car))
            return;
        var commands = GetCommandBuffer();
        // Disabled rather than removed: AbandonedCarsSystem recognises a car left behind by, among
        // other things, this tag being off.
        if (Entities.Has<HasDriverTag>(car))
            commands.SetEnabled<HasDriverTag>(car, false);
        commands.Remove<PlayerTag>(car);
        if (Entities.Has<VehicleInputReader>(car))
            commands.Set(car, VehicleInputReader.GetBrake());
        InteractCarUtils.ExitCar(
            SoundConfig,
            Sounds,
            Entities.Read<LocalTransform>(car).Position,
            Entities.Read<CarModelComponent>(car).Value);
        if (HasIgnition(car))
            InteractCarUtils.StopEngine(commands, car, removeDriverAfter: true);
        playerInteractCarService.ExitCar(Entities.Read<SceneObjectRef>(car).GetValue());
        Notify(commands, PlayerInteractCarState.CloseToCar);
        foreach (var member in mobGroup.ToArray())
        {
            commands.Set(member, Entities.Read<PlayerMobNpcComponent>(member) with { TargetCarEntity = Entity.Null });
            commands.Remove<NpcShouldEnterCarTag>(member);
            // A member may have both tags, since MobEnterCarSystem adds this one without removing
            // the other. If it stayed, the member would still count as waiting for a seat.
            commands.Remove<NpcEnterCarTag>(member);
        }
    }

    // ---- helpers ----

    void Notify(EntityCommandBuffer commands, PlayerInteractCarState state)
    {
        foreach (var message in messages.ToArray())
            commands.Set(message, new PlayerInteractCarStateComponent { PlayerInteractCarState = state });
    }

    bool HasIgnition(Entity car) =>
        Entities.TryGetSingleton(out CarIgnitionConfigReference ignition)
        && ignition.Config.HasIgnition
        && Entities.Has<CarIgnitionRequestData>(car);

    bool IsDriven(Entity car) => Entities.Has<HasDriverTag>(car) && Entities.IsEnabled<HasDriverTag>(car);

    /// <summary>
    /// Without the singleton, a newly constructed config is used, so getting in and out doesn't
    /// depend on the shared sound data.
    /// </summary>
    CarSharedConfig SoundConfig => Entities.TryGetSingleton(out CarSharedDataConfigReference cars) ? cars.Config : new();

    SoundEventPlaybackSystem.Singleton Sounds
    {
        get
        {
            Entities.TryGetSingleton(out SoundEventPlaybackSystem.Singleton sounds);
            return sounds;
        }
    }
}
