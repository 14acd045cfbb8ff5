/*
 * Picks the spawner, the character factory, the seating service and the car interaction that match
 * the general settings, and connects them. Resolve builds them in the order in which they depend
 * on each other: the triggers go into the spawner, the spawner into the bootstrap, and the seating
 * service into the car spawner and, if there is one, the raycast listener. Settings come from
 * GameplayCityInstaller, and input, aim and camera from GameplayUIInstaller, so the references of
 * both have to be set first. The switches try their cases from the top, so the order of the cases
 * is part of the logic.
 */
using Streethaul.Sim.Samples.Demos;

namespace Streethaul.Sim.Samples;

/// <summary>
/// Chooses by the settings how the player is spawned and how he gets into cars, and passes the chosen services to the components that need
/// them.
/// </summary>
public sealed class PlayerInstaller : ManualReferenceInstaller
{
    public SceneObject playerSpawnerService = null!;

    /// <summary>The object with an <see cref="IPlayerInteractCarService"/>, if there is one.</summary>
    public SceneObject? playerInteractCarService;

    /// <summary>The object with the scene's own <see cref="ISceneCarConverter"/>, if it has one.</summary>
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

    /// <summary>
    /// The controller type is tested before the simulation. With BuiltInCustom and KelvoSimulation
    /// both set, the hybrid factory is chosen and not playerNpcFactory.
    /// </summary>
    IPlayerNpcFactory PlayerNpcFactory => Settings switch
    {
        { playerControllerType: PlayerControllerType.BuiltInCustom } => playerHybridSceneNpcFactory,
        { KelvoSimulation: true } => playerNpcFactory,
        _ => playerSceneNpcFactory,
    };

    public override void Resolve()
    {
        // The spawner and playerInitializer have to share this one instance, so it is created
        // before both. Only the two spawners for the BuiltIn controller take it.
        var triggers = new PlayerEntityTriggerProccesor(playerInteractTriggerPresenter, playerSession, gameplayInstaller.sceneService);
        // The result is the service that the scene really uses, which need not contain the spawner
        // that was just made.
        var spawner = UseSpawner(MakeSpawner(triggers));
        sceneBootstrap?.Construct(spawner, uiGameplayInstaller.CameraController);

        // Stays null in a scene without an interaction object, and playerInitializer is given that
        // null.
        var interaction = playerInteractCarService?.Get<IPlayerInteractCarService>();
        // Made once and kept in a local, because each call of MakeSeatingService creates a new
        // object. The scene's car converter and the car spawner have to get the same one.
        var seatingService = MakeSeatingService();
        // The listener takes the interaction service as not null, so a scene that finds cars by
        // raycast has to provide one. In other scenes the listener itself is null, and no scene
        // converter is looked up or created.
        var listener = FindsCarsByRaycast
            ? new PlayerSceneInteractListener(
            playerEnterCarStatePresenter,
                playerTargetHandler,
                interaction!,
                MakeSceneConverter(seatingService))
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
        // Aim returns the object that GameplayUIInstaller keeps, so cars from this spawner aim
        // with the same provider that playerInitializer received.
        playerCarSpawner.Construct(playerCarPool, Aim, seatingService);
        playerSessionListener.Construct(playerSession);
        playerWeaponPresenter.Construct(playerTargetHandler, playerSession);
    }

    /// <summary>Whether the character finds cars by a raycast. Otherwise a system for entities finds them.</summary>
    bool FindsCarsByRaycast => Settings is { BuiltInInteraction: true, KelvoSimulation: false };

    /// <summary>
    /// A free-flying camera is spawned whatever the controller type is. A player needs one of the
    /// two listed types, and every other pair gets the empty spawner. In the BuiltIn case
    /// PlayerNpcFactory cannot be the hybrid factory: it is playerNpcFactory with KelvoSimulation
    /// on and playerSceneNpcFactory with it off.
    /// </summary>
    IPlayerEntitySpawner MakeSpawner(IPlayerEntityTriggerProccesor triggers) =>
        (Settings.playerAgentType, Settings.playerControllerType) switch
        {
            // Characters that are scene objects have to be created before they can sit in a car.
            (PlayerAgentType.Player, PlayerControllerType.BuiltIn) => Settings.KelvoSimulation
                ? new DefaultPlayerCitySpawner(playerSession, playerCarSpawner, triggers, PlayerNpcFactory, PlayerMobNpcFactory)
                : new DefaultScenePlayerCitySpawner(playerSession, playerCarSpawner, triggers, PlayerNpcFactory, PlayerMobNpcFactory),
            (PlayerAgentType.Player, PlayerControllerType.BuiltInCustom) =>
                new HybridScenePlayerSpawner(playerHybridSceneNpcFactory, playerCarSpawner),
            (PlayerAgentType.FreeFlyCamera, _) =>
                new FreeFlyCameraCitySpawner(freeFlyCameraFactory, uiGameplayInstaller.Input, uiGameplayInstaller.MainCamera, inputManager),
            _ => new EmptySpawner(),
        };

    /// <summary>A scene may have a spawner service of its own. The spawner given here is not used then.</summary>
    IPlayerSpawnerService UseSpawner(IPlayerEntitySpawner spawner)
    {
        // The controller is looked for first, because it has to be given the spawner, the session
        // and the weapons before use. A service of another type is returned as it was found,
        // without any of these.
        if (playerSpawnerService.Get<PlayerCitySpawnController>() is not { } controller)
            return playerSpawnerService.Get<IPlayerSpawnerService>()!;
        controller.Construct(spawner, playerSession, weaponFactory);
        return controller;
    }

    /// <summary>
    /// Each case assumes that those above it did not match. Without BuiltInInteraction no other
    /// flag counts, and ImmediateEnterCar only matters with KelvoSimulation off. For example,
    /// BuiltInInteraction and BuiltInSolutionOnly on, with KelvoSimulation and ImmediateEnterCar
    /// off, gives the service with the animation.
    /// </summary>
    INpcInteractCarService MakeSeatingService() => Settings switch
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

    /// <summary>
    /// The fallback is used if no object is set, and also if the object has no converter. It
    /// receives the seating service from Resolve, so that it does not create a second one.
    /// </summary>
    ISceneCarConverter MakeSceneConverter(INpcInteractCarService seating) =>
        sceneCarConverterService?.Get<ISceneCarConverter>() ?? new ArcadeSceneCarConverter(playerCarPool, playerCarSpawner, Aim, seating);
}
