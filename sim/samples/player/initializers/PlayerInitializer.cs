using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Samples;

/// <summary>Makes the player's own systems: how he walks, aims, shoots and gets into cars. A camera that flies needs none of them.</summary>
public sealed class PlayerInitializer : InitializerBase
{
    GeneralSettingData generalSettingData = null!;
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

    /// <summary>Works by itself; kept here so that it lives as long as the scene.</summary>
    IPlayerSceneInteractListener? playerSceneInteractListener;

    public void Construct(GeneralSettingData generalSettingData, IPlayerInteractCarService? playerInteractCarService, ICarConverter carConverter,
        IPlayerEntityTriggerProccesor playerEntityTriggerProccesor, PlayerActorTracker playerTargetHandler, PlayerCarPool playerCarPool,
        PlayerEnterCarStatePresenter playerEnterCarStatePresenter, IMotionInput motionInput, ICarMotionInput carMotionInput, IShootTargetProvider targetProvider,
        PlayerSession playerSession, IPlayerSceneInteractListener? playerSceneInteractListener)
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
        playerEnterCarStatePresenter.SwitchPlayerInteractState(PlayerInteractCarState.OutOfCar);
        if (generalSettingData.PlayerSelected)
        {
            if (generalSettingData.KelvoSimulation && generalSettingData.BuiltInInteraction) CreateCarEntry();
            if (generalSettingData.BuiltInSolution) CreateCharacters();
            if (!generalSettingData.KelvoSimulation) CreateForSceneObjects();
        }
        playerCarPool.Initialize();
    }

    void CreateCarEntry()
    {
        DefaultWorldUtils.CreateAndAddSystemManaged<PlayerInteractCarSystem, StructuralSystemGroup>().Initialize(playerInteractCarService!, carConverter);
        DefaultWorldUtils.CreateAndAddSystemManaged<PlayerInteractCarStateListenerSystem, MainThreadInitGroup>().Initialize(playerEnterCarStatePresenter);
        DefaultWorldUtils.CreateAndAddSystemUnmanaged<PlayerGetAvailableCarForEnterSystem, HashMapGroup>();
    }

    void CreateCharacters()
    {
        DefaultWorldUtils.CreateAndAddSystemUnmanaged<PlayerTargetSystem, LateSimulationGroup>();
        DefaultWorldUtils.CreateAndAddSystemUnmanaged<PlayerMobTargetSystem, LateSimulationGroup>();
        DefaultWorldUtils.CreateAndAddSystemUnmanaged<PlayerSoundFootstepsSystem, SimulationGroup>();
        DefaultWorldUtils.CreateAndAddSystemManaged<CrossHairScaleSystem, StructuralSystemGroup>();
        DefaultWorldUtils.CreateAndAddSystemManaged<PlayerInitSoundSystem, StructuralInitGroup>();
        DefaultWorldUtils.CreateAndAddSystemManaged<NpcAnimatorGroundSystem, MainThreadInitGroup>();
        DefaultWorldUtils.CreateAndAddSystemUnmanaged<NpcControllerSystem, FixedStepGroup>();
        DefaultWorldUtils.CreateAndAddSystemUnmanaged<NpcGroundStateSystem, SimulationGroup>();
        DefaultWorldUtils.CreateAndAddSystemUnmanaged<NpcCustomTargetHandlerSystem, SimulationGroup>();
        DefaultWorldUtils.CreateAndAddSystemUnmanaged<NpcFreezeVerticalRotationSystem, BeginSimulationGroup>();
        DefaultWorldUtils.CreateAndAddSystemManaged<NpcAnimatorMovementSystem, MainThreadInitGroup>();
        DefaultWorldUtils.CreateAndAddSystemManaged<NpcResetCustomTargetSystem, StructuralSystemGroup>();
        DefaultWorldUtils.CreateAndAddSystemManaged<NpcInitializeCustomTargetSystem, StructuralSystemGroup>();
        DefaultWorldUtils.CreateAndAddSystemManaged<ItemDestroySystem, StructuralSystemGroup>();
        DefaultWorldUtils.CreateAndAddSystemUnmanaged<NpcInputSystem, SimulationGroup>();
        DefaultWorldUtils.CreateAndAddSystemUnmanaged<EnemyNpcTargetSystem, SimulationGroup>();
        if (generalSettingData.KelvoSimulation) CreateForEntities();
        DefaultWorldUtils.CreateAndAddSystemManaged<PlayerVehicleInputSystem, MainThreadInitGroup>().Initialize(carMotionInput);
    }

    void CreateForEntities()
    {
        DefaultWorldUtils.CreateAndAddSystemUnmanaged<NpcRaycastGroundSystem, RaycastGroup>();
        DefaultWorldUtils.CreateAndAddSystemManaged<PlayerEnterTriggerSystem, PhysicsTriggerGroup>().Initialize(playerEntityTriggerProccesor);
        DefaultWorldUtils.CreateAndAddSystemManaged<MobEnterCarSystem, StructuralSystemGroup>().Initialize(playerTargetHandler);
        DefaultWorldUtils.CreateAndAddSystemManaged<PlayerInputSystem, InitGroup>().Initialize(motionInput, targetProvider);
    }

    void CreateForSceneObjects()
    {
        DefaultWorldUtils.CreateAndAddSystemManaged<PlayerCarSceneSyncVelocitySystem, SceneSyncGroup>();

        // Whoever watches what he does asks his entity, also where a scene object does it.
        if (generalSettingData.BuiltInSolution)
            DefaultWorldUtils.CreateAndAddSystemManaged<PlayerInputSystem, InitGroup>().Initialize(motionInput, targetProvider);
        if (generalSettingData.PedestrianTriggerSystemSupport)
            DefaultWorldUtils.CreateAndAddSystemManaged<PlayerScaryTriggerSystem, BeginSimulationGroup>().Initialize(playerSession);
    }
}
