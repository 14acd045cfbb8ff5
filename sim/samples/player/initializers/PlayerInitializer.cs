/*
 * Chooses the player's systems by three questions: whether a player is selected at all, whether
 * the built-in solution is used, and whether cars and characters are simulated as entities
 * (KelvoSimulation) or as scene objects. Construct stores the services, and Initialize then hands
 * them to the systems as it creates them. Car entry needs entities, the systems for characters
 * need the built-in solution, and the rest differs between the two kinds of simulation. The state
 * of getting into cars and the list of the player's cars are set up in every case.
 */
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Samples;

/// <summary>
/// Creates the systems by which the player walks, aims, shoots and gets into cars. A scene with only a flying camera needs none of them.
/// </summary>
public sealed class PlayerInitializer : InitializerBase
{
    GeneralSettingData generalSettingData = null!;
    /// <summary>
    /// May be null only if CreateCarEntry doesn't run, because that method passes it on without a
    /// check.
    /// </summary>
    IPlayerInteractCarService? playerInteractCarService;
    ICarConverter carConverter = null!;
    IPlayerEntityTriggerProccesor playerEntityTriggerProccesor = null!;
    PlayerActorTracker playerTargetHandler = null!;
    PlayerCarPool playerCarPool = null!;
    PlayerEnterCarStatePresenter playerEnterCarStatePresenter = null!;
    IMotionInput motionInput = null!;
    ICarMotionInput carMotionInput = null!;
    IShootTargetProvider targetProvider = null!;
    PlayerSession playerSession = null!;

    /// <summary>No code calls this listener, because it only reacts to events.</summary>
    IPlayerSceneInteractListener? playerSceneInteractListener;

    public void Construct(
        GeneralSettingData generalSettingData,
        IPlayerInteractCarService? playerInteractCarService,
        ICarConverter carConverter,
        IPlayerEntityTriggerProccesor playerEntityTriggerProccesor,
        PlayerActorTracker playerTargetHandler,
        PlayerCarPool playerCarPool,
        PlayerEnterCarStatePresenter playerEnterCarStatePresenter,
        IMotionInput motionInput,
        ICarMotionInput carMotionInput,
        IShootTargetProvider targetProvider,
        PlayerSession playerSession,
        IPlayerSceneInteractListener? playerSceneInteractListener)
    {
        this.generalSettingData = generalSettingData;
        this.playerInteractCarService = playerInteractCarService;
        this.carConverter = carConverter;
        this.playerEntityTriggerProccesor = playerEntityTriggerProccesor;
        this.playerTargetHandler = playerTargetHandler;
        this.playerCarPool = playerCarPool;
        this.playerEnterCarStatePresenter = playerEnterCarStatePresenter;
        this.motionInput = motionInput;
        this.carMotionInput = carMotionInput;
        this.targetProvider = targetProvider;
        this.playerSession = playerSession;
        this.playerSceneInteractListener = playerSceneInteractListener;
    }

    public override void Initialize()
    {
        // Comes before the player is checked and before any listener system exists, so the
        // presenter has a defined state from the start, even with a flying camera.
        playerEnterCarStatePresenter.SwitchPlayerInteractState(PlayerInteractCarState.OutOfCar);
        if (generalSettingData.PlayerSelected)
        {
            // Both settings are needed. With entities but without the built-in interaction, the
            // player still gets his other systems but none for getting into cars.
            if (generalSettingData.KelvoSimulation && generalSettingData.BuiltInInteraction)
                CreateCarEntry();
            if (generalSettingData.BuiltInSolution)
                CreateCharacters();
            // Not the opposite of the condition above: with scene objects and the built-in
            // solution, both CreateCharacters and CreateForSceneObjects run.
            if (!generalSettingData.KelvoSimulation)
                CreateForSceneObjects();
            if (generalSettingData.PedestrianTriggerSystemSupport)
                World.CreateAndAddSystemManaged<PlayerScaryTriggerSystem>().Initialize(playerSession);
        }
        // Outside the condition, so the list exists even without a player. Each call creates
        // another entity with a list, so Initialize should run once per world.
        playerCarPool.Initialize();
    }

    void CreateCarEntry()
    {
        // With traffic, TrafficInitializer is relied on for these systems. Creating them here as
        // well would repeat its work.
        if (!generalSettingData.HasTraffic)
            CreateForOnlyCar();
        World.CreateAndAddSystemManaged<PlayerInteractCarSystem>().Initialize(playerInteractCarService!, carConverter);
        World.CreateAndAddSystemManaged<PlayerInteractCarStateListenerSystem>().Initialize(playerEnterCarStatePresenter);
        World.CreateAndAddSystemUnmanaged<PlayerGetAvailableCarForEnterSystem>();
    }

    /// <summary>Creates what the traffic would have created: the player may start in a car even if there is no other one.</summary>
    void CreateForOnlyCar()
    {
        TrafficInitializer.InitCustomVehicleSystems(World);
        World.SwitchActiveUnmanagedSystem<CarHashMapSystem>(true); // it finds the car when he wants to get in again
    }

    /// <summary>
    /// Runs for both kinds of simulation. What only works with entities belongs in
    /// CreateForEntities, which is called near the end.
    /// </summary>
    void CreateCharacters()
    {
        World.CreateAndAddSystemUnmanaged<PlayerTargetSystem>();
        World.CreateAndAddSystemUnmanaged<PlayerMobTargetSystem>();
        World.CreateAndAddSystemUnmanaged<PlayerSoundFootstepsSystem>();
        World.CreateAndAddSystemManaged<CrossHairScaleSystem>();
        World.CreateAndAddSystemManaged<PlayerInitSoundSystem>();
        World.CreateAndAddSystemManaged<NpcAnimatorGroundSystem>();
        World.CreateAndAddSystemUnmanaged<NpcControllerSystem>();
        World.CreateAndAddSystemUnmanaged<NpcGroundStateSystem>();
        World.CreateAndAddSystemUnmanaged<NpcCustomTargetHandlerSystem>();
        World.CreateAndAddSystemUnmanaged<NpcFreezeVerticalRotationSystem>();
        World.CreateAndAddSystemManaged<NpcAnimatorMovementSystem>();
        World.CreateAndAddSystemManaged<NpcResetCustomTargetSystem>();
        World.CreateAndAddSystemManaged<NpcInitializeCustomTargetSystem>();
        World.CreateAndAddSystemManaged<ItemDestroySystem>();
        World.CreateAndAddSystemUnmanaged<NpcInputSystem>();
        World.CreateAndAddSystemUnmanaged<EnemyNpcTargetSystem>();
        // PlayerInputSystem is created once in either case: here through CreateForEntities if
        // KelvoSimulation is on, and in CreateForSceneObjects if it is off.
        if (generalSettingData.KelvoSimulation)
            CreateForEntities();
        World.CreateAndAddSystemManaged<PlayerVehicleInputSystem>().Initialize(carMotionInput);
    }

    void CreateForEntities()
    {
        // Has to come first, because the next step changes the settings of the path systems and
        // needs their singleton.
        NavigationSystems.CreatePaths(World);
        // Between cars that stand side by side, the nearest free ground is farther away than usual.
        World.Entities.Singleton<Npc.PathSettings>().MapLocationExtents = new Vector3(5);
        World.CreateAndAddSystemUnmanaged<NpcRaycastGroundSystem>();
        World.CreateAndAddSystemManaged<PlayerEnterTriggerSystem>().Initialize(playerEntityTriggerProccesor);
        // Gets the tracker of the player's actor, the same object that the services for getting
        // into cars update when the player becomes a car or a walker again.
        World.CreateAndAddSystemManaged<MobEnterCarSystem>().Initialize(playerTargetHandler);
        World.CreateAndAddSystemManaged<PlayerInputSystem>().Initialize(motionInput, targetProvider);
    }

    /// <summary>
    /// Runs only without KelvoSimulation. The system that syncs velocities is created even if the
    /// built-in solution is off, but the input system isn't.
    /// </summary>
    void CreateForSceneObjects()
    {
        World.CreateAndAddSystemManaged<PlayerCarSceneSyncVelocitySystem>();

        // Other systems read the player's input from his entity, even if a scene object moves him.
        if (generalSettingData.BuiltInSolution)
            World.CreateAndAddSystemManaged<PlayerInputSystem>().Initialize(motionInput, targetProvider);
    }
}
