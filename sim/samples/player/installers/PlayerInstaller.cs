using Streethaul.Sim.Samples.Demos;

namespace Streethaul.Sim.Samples;

/// <summary>Chooses by the settings who makes the player and how he gets into cars, and hands that to everybody who needs it.</summary>
public sealed class PlayerInstaller : ManualReferenceInstaller
{
    public SceneObject playerSpawnerService = null!;

    /// <summary>May carry an <see cref="IPlayerInteractCarService"/>.</summary>
    public SceneObject? playerInteractCarService;

    /// <summary>May carry a converter of the scene's own.</summary>
    public SceneObject? sceneCarConverterService;
    public PlayerActorTracker playerTargetHandler = null!;
    public PlayerCarSpawner playerCarSpawner = null!;
    public PlayerSession playerSession = null!;
    public PlayerNpcFactory playerNpcFactory = null!;
    public PlayerNpcInCarFactory playerNpcInCarFactory = null!;
    public PlayerMobNpcFactory playerMobNpcFactory = null!;
    public PlayerSceneNpcFactory playerSceneNpcFactory = null!;
    public PlayerHybridSceneNpcFactory playerHybridSceneNpcFactory = null!;
    public PlayerCarPool playerCarPool = null!;
    public FreeFlyCameraFactory freeFlyCameraFactory = null!;
    public PlayerInteractTriggerPresenter playerInteractTriggerPresenter = null!;
    public PlayerEnterCarStatePresenter playerEnterCarStatePresenter = null!;
    public PlayerInitializer playerInitializer = null!;
    public SceneBootstrap? sceneBootstrap;
    public PlayerSessionListener playerSessionListener = null!;
    public PlayerWeaponPresenter playerWeaponPresenter = null!;
    public GameplayCityInstaller gameplayInstaller = null!;
    public GameplayUIInstaller uiGameplayInstaller = null!;
    public WeaponFactory weaponFactory = null!;
    public InputManager? inputManager;

    public PlayerActorTracker PlayerActorTracker => playerTargetHandler;

    GeneralSettingData Settings => gameplayInstaller.Settings;
    IPlayerMobNpcFactory PlayerMobNpcFactory => playerMobNpcFactory;
    IShootTargetProvider Aim => uiGameplayInstaller.PlayerShootTargetProvider;

    IPlayerNpcFactory PlayerNpcFactory => Settings switch
    {
        { playerControllerType: PlayerControllerType.BuiltInCustom } => playerHybridSceneNpcFactory,
        { KelvoSimulation: true } => playerNpcFactory,
        _ => playerSceneNpcFactory,
    };

    public override void Resolve()
    {
        var triggers = new PlayerEntityTriggerProccesor(playerInteractTriggerPresenter, playerSession, gameplayInstaller.sceneService);
        var spawner = UseSpawner(MakeSpawner(triggers));
        sceneBootstrap?.Construct(spawner, uiGameplayInstaller.CameraController);

        var interaction = playerInteractCarService?.Get<IPlayerInteractCarService>();
        var seating = MakeSeating();
        var listener = ListensToScene
            ? new PlayerSceneInteractListener(playerEnterCarStatePresenter, playerTargetHandler, interaction!, MakeSceneConverter(seating))
            : null;
        playerInitializer.Construct(
            Settings,
            interaction,
            new CarConvertService(playerCarSpawner),
            triggers,
            playerTargetHandler,
            playerCarPool,
            playerEnterCarStatePresenter,
            uiGameplayInstaller.Input,
            uiGameplayInstaller.CarInput,
            Aim,
            playerSession,
            listener);
        playerCarSpawner.Construct(playerCarPool, Aim, seating);
        playerSessionListener.Construct(playerSession);
        playerWeaponPresenter.Construct(playerTargetHandler, playerSession);
    }

    /// <summary>Cars are found by a ray from the character, not by an entity system.</summary>
    bool ListensToScene => Settings is { BuiltInInteraction: true, KelvoSimulation: false };

    IPlayerEntitySpawner MakeSpawner(IPlayerEntityTriggerProccesor triggers) =>
        (Settings.playerAgentType, Settings.playerControllerType) switch
        {
            // Characters who are scene objects have to be made before they can sit.
            (PlayerAgentType.Player, PlayerControllerType.BuiltIn) => Settings.KelvoSimulation
                ? new DefaultPlayerCitySpawner(playerSession, playerCarSpawner, triggers, PlayerNpcFactory, PlayerMobNpcFactory)
                : new DefaultScenePlayerCitySpawner(playerSession, playerCarSpawner, triggers, PlayerNpcFactory, PlayerMobNpcFactory),
            (PlayerAgentType.Player, PlayerControllerType.BuiltInCustom) =>
                new HybridScenePlayerSpawner(playerHybridSceneNpcFactory, playerCarSpawner),
            (PlayerAgentType.FreeFlyCamera, _) =>
                new FreeFlyCameraCitySpawner(freeFlyCameraFactory, uiGameplayInstaller.Input, uiGameplayInstaller.MainCamera, inputManager),
            _ => new EmptySpawner(),
        };

    /// <summary>A scene with a spawner service of its own doesn't need ours.</summary>
    IPlayerSpawnerService UseSpawner(IPlayerEntitySpawner spawner)
    {
        if (playerSpawnerService.Get<PlayerCitySpawnController>() is not { } controller)
            return playerSpawnerService.Get<IPlayerSpawnerService>()!;
        controller.Construct(spawner, playerSession, weaponFactory);
        return controller;
    }

    INpcInteractCarService MakeSeating() => Settings switch
    {
        { BuiltInInteraction: false } => new EmptyInteractCarService(),
        { BuiltInSolutionOnly: false } => new PlayerCustomNpcExitCarService(playerNpcInCarFactory, PlayerNpcFactory),
        { KelvoSimulation: true } =>
            new PlayerNpcInteractCarService(
                playerTargetHandler,
                playerSession,
                PlayerNpcFactory,
                playerNpcInCarFactory,
                PlayerMobNpcFactory),
        { ImmediateEnterCar: true } => new PlayerNpcSceneInteractCarServiceBase(playerTargetHandler),
        _ => new PlayerNpcSceneAnimationInteractCarServiceBase(playerTargetHandler),
    };

    ISceneCarConverter MakeSceneConverter(INpcInteractCarService seating) =>
        sceneCarConverterService?.Get<ISceneCarConverter>() ?? new ArcadeSceneCarConverter(playerCarPool, playerCarSpawner, Aim, seating);
}
