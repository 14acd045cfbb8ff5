using Streethaul.Sim;
using Streethaul.Sim.CrowdAnim;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Samples;
using Streethaul.Sim.Samples.Demos;
using Streethaul.Sim.Traffic;

namespace Streethaul.Content.Samples;

/// <summary>A town with a player, as described by the record of its scene.</summary>
sealed class GameplayCity(GameplayRecord record, GeneralSettingData settings, SceneObject eye, SceneService sceneService) : TownCity
{
    PlayerCarTemplateAuthoring cars = null!;
    GameplayParts parts = null!;

    protected override CitySettingsInitializerBase AddSettings(SceneObject authored) =>
        authored.Add<CitySettingsInitializer>(s => s.Settings = settings);

    protected override void Author(CityParts city)
    {
        city.Traffic.trafficCarSpawnerConfig = record.Traffic;
        // The town gets a copy of the settings. It may change them, but the menu has to show what the player has chosen.
        city.People.pedestrianSpawnerConfig = RecordField.Copy(record.People, static _ => { });
        city.Traffic.TrafficSettingsConfig!.HasNavObstacle = true; // people with guns plan their paths round cars
        AllowLockOnPeople(city.People.pedestrianTemplateEntityData!);
        cars = PlayerCars.Author(city.Authored, city.Settings, Type);
        ArmedEntities.Author(city.Authored);
        Bullets.Author(city.Authored);
        DamagedCars.Author(city.Authored);
        city.Authored.Add<PlayerNpcSoundAuthoring>(s => s.footstepsSoundData = CombatSounds.Steps);
        parts = new GameplayParts(city, city.Services, eye, FindSession(city.Services.Scene), city.Services.Add<PlayerActorTracker>());
        record.Furnish?.Invoke(parts);
        TownNavigation.AddProps(city.Town);
    }

    /// <summary>
    /// Returns the number of people that the player has chosen. Where only the surroundings of the player are simulated, the number of
    /// nodes limits it.
    /// </summary>
    protected override int NumberOfPeopleFor(int nodes)
    {
        var chosen = record.People.minPedestrianCount;
        return record.Reach.PeopleForEachNode > 0 ? Math.Min(base.NumberOfPeopleFor(nodes), chosen) : chosen;
    }

    static void AllowLockOnPeople(PedestrianTemplateEntityData people)
    {
        foreach (var kinds in people.pedestrianEntityTemplateData.Values)
            kinds.List = [.. kinds.List.Select(static person => new Template(person!.Name, o =>
            {
                person.Fill(o);
                Crosshairs.AllowLockOn(o);
            }))];
    }

    /// <summary>Returns the player's session. It is kept when the player goes through a door to another scene.</summary>
    static PlayerSession FindSession(Scene scene)
    {
        if (scene.Host.FindAll<PlayerSession>().FirstOrDefault() is { } kept)
            return kept;
        var o = scene.Create("Player's session");
        var session = o.Add<PlayerSession>();
        o.Outlast();
        return session;
    }

    protected override SimulationBootstrap AddStart(CityParts city, CityServices services)
    {
        var start = CityAssembly.AddStart<SceneBootstrap>(services, city.Settings, city.Traffic, city.Hulls);
        start.citySettingsInitializer = city.Settings;
        return start;
    }

    /// <summary>The initializers of the gameplay create the systems of hydrants already, so only those of lamps are added.</summary>
    protected override void AddLooseProps(SimulationBootstrap start, SceneObject services) =>
        start.Initializers.Add(start.Object.Add<LampsInitializer>());

    protected override void Finish(CityParts city, SimulationBootstrap start)
    {
        var services = city.Services;
        var settings = (CitySettingsInitializer)city.Settings;
        var sounds = start.Object.Get<SoundInstaller>()!.builtInSoundService!.soundDataContainer;
        foreach (var sound in CombatSounds.All)
            sounds.AddSoundData(sound);
        services.Add<VFXFactory>(f =>
        {
            f.poolSize = 6;
            f.vfxTemplateData = CombatEffects.All;
        });
        if (start.Object.Get<HybridShapeFactory>() is { } bodies)
            bodies.template = PasserBy.Body;
        var canvas = GameplayButtons.AddCanvas(city.Town.Root.Scene);
        if (eye.Get<CameraController>() is { } camera)
            camera.canvas = canvas;
        var carButtons = GameplayButtons.AddCarButtons(canvas);
        GameplayButtons.KeepKeys(services, canvas, carButtons);
        var spawner = PlayerCars.AddTo(services, cars);

        var common = start.Object.Add<CommonEntitySystemsInitializer>();
        var player = start.Object.Add<PlayerInitializer>();
        var ui = start.Object.Add<UIInitializer>(u =>
        {
            u.canvas = canvas;
            u.fPSDisplay = FramePanel.Add(city.Town.Root.Scene);
        });
        start.Initializers.AddRange([common, player, ui]);

        var cityInstaller = start.Object.Add<GameplayCityInstaller>(i =>
        {
            i.citySettingsInitializer = settings;
            i.sceneService = sceneService;
            i.commonEntitySystemsInitializer = common;
            i.trafficSettings = city.Traffic;
            i.trafficPoolGlobal = city.Hulls;
            i.pedestrianSpawnerConfigHolder = city.People;
            i.cameraController = eye.Get<CameraController>();
            i.chaserController = settings.Settings.ChasingCarsSupport ? PoliceCar.AddChase(services) : null;
            i.policeSceneNpcFactory = services.Add<PoliceSceneNpcFactory>(f =>
                f.npcTemplates[nameof(NpcId.PoliceMan)] = ArmedPerson.Walking(NpcId.PoliceMan, isPlayer: false));
            i.policeNpcInCarFactory =
                services.Add<PoliceNpcInCarFactory>(f => f.npcTemplates[nameof(NpcId.PoliceMan)] = ArmedPerson.Seated(NpcId.PoliceMan));
        });
        var uiInstaller = AddUi(start.Object, canvas, carButtons, ui, cityInstaller);
        var characters = AddCharacters(start.Object, uiInstaller, settings);
        var playerInstaller = AddPlayer(start.Object, canvas, carButtons, player, cityInstaller, uiInstaller, characters, spawner);
        start.Object.Get<ManualSceneContext>()!.Installers.AddRange([cityInstaller, characters, uiInstaller, playerInstaller]);
    }

    GameplayUIInstaller AddUi(
        SceneObject start,
        SceneObject canvas,
        PlayerEnterCarStatePresenter carButtons,
        UIInitializer ui,
        GameplayCityInstaller city)
    {
        var services = parts.Services;
        var reset = services.Add<ResetManager>();
        var news = GameplayButtons.AddNews(canvas);
        var end = services.Add<ReturnAfterDeath>(b =>
        {
            b.Player = parts.Player;
            b.Menu = reset;
            b.News = news;
        });
        services.Add<HitNews>(h =>
        {
            h.Player = parts.Player;
            h.News = GameplayButtons.AddNews(canvas, place: 1);
        });
        if (city.chaserController is { } chase)
            services.Add<ChaseClock>(c =>
            {
                c.Chase = chase;
                c.End = end;
                c.Session = parts.Session;
                c.News = news;
            });
        var installer = start.Add<GameplayUIInstaller>(i =>
        {
            i.mainCameraBase = eye;
            i.joystickManager = TouchControls.Add(start.Scene, eye.Transform, hasBrake: true);
            i.playerTargetProvider = services.Add<PlayerTargetProvider>(p =>
                p.crossHairCreator = services.Add<CrossHairCreator>(c => c.crossHairTemplate = Crosshairs.CrossHair));
            i.keyboardInputManager = services.Add<KeyboardInputManager>();
            i.uiInitializer = ui;
            i.pcGameplayInputManager = services.Add<PcGameplayInputManager>(k =>
            {
                k.playerStatePresenter = carButtons;
                k.resetManager = reset;
                k.playerWeaponPresenter = WeaponPanel.Add(canvas);
                k.playerWeaponPresenter.Enabled = settings.BuiltInSolutionOnly; // characters with a custom controller have no weapons
            });
            i.resetManager = reset;
            i.gameplayCityInstaller = city;
            i.playerActorTracker = parts.Player;
        });
        services.Add<TakesUpOtherDevice>(t => t.Installer = installer);
        return installer;
    }

    GameplayFactoryInstaller AddCharacters(SceneObject start, GameplayUIInstaller ui, CitySettingsInitializer settings)
    {
        var services = parts.Services;
        string gangster = nameof(NpcId.Gangster), policeman = nameof(NpcId.PoliceMan);
        var player = services.Add<PlayerSceneNpcFactory>(f =>
            f.npcTemplates[gangster] = ArmedPerson.Walking(NpcId.Gangster, isPlayer: true, PlayerOnFoot.AddTo));
        return start.Add<GameplayFactoryInstaller>(i =>
        {
            i.citySettingsInitializer = settings;
            i.npcEntityFactory = services.Add<NpcEntityFactory>();
            i.bulletEntityFactory = services.Add<BulletEntityFactory>();
            i.bulletFactory = Guns.AddBulletFactory(services);
            i.weaponFactory = Guns.AddWeaponFactory(services);
            i.playerSceneNpcFactory = player;
            i.coreInstaller = start.Get<CityCoreInstaller>()!;
            i.gameplayUIInstaller = ui;
            i.soundInstaller = start.Get<SoundInstaller>()!;
            i.npcFactories =
            [
                services.Add<PlayerNpcFactory>(f => f.npcTemplates[gangster] = ArmedEntities.Player),
                services.Add<PlayerMobNpcFactory>(f => f.npcTemplates[gangster] = ArmedEntities.SquadMember),
                services.Add<PoliceNpcFactory>(f => f.npcTemplates[policeman] = ArmedEntities.Officer),
            ];
            i.npcInCarFactories =
            [
                services.Add<PlayerNpcInCarFactory>(f => f.npcTemplates[gangster] = ArmedPerson.Seated(NpcId.Gangster)),
                services.Get<PoliceNpcInCarFactory>()!,
            ];
            i.npcHybridFactories = [Courier.AddFactory(services, parts.Player, eye.Get<Camera>()!, ui.joystickManager!)];
            i.npcSceneFactories = [services.Get<PoliceSceneNpcFactory>()!];
        });
    }

    PlayerInstaller AddPlayer(
        SceneObject start,
        SceneObject canvas,
        PlayerEnterCarStatePresenter carButtons,
        PlayerInitializer initializer,
        GameplayCityInstaller city,
        GameplayUIInstaller ui,
        GameplayFactoryInstaller characters,
        PlayerCarSpawner cars)
    {
        var services = parts.Services;
        return start.Add<PlayerInstaller>(i =>
        {
            i.playerSpawnerService = AddSpawner(city.citySettingsInitializer);
            i.playerInteractCarService = services;
            services.Add<PlayerInteractCarService>();
            i.playerTargetHandler = parts.Player;
            i.playerCarSpawner = cars;
            i.playerCarPool = services.Get<PlayerCarPool>()!;
            i.playerSession = parts.Session;
            i.playerNpcFactory = services.Get<PlayerNpcFactory>()!;
            i.playerNpcInCarFactory = services.Get<PlayerNpcInCarFactory>()!;
            i.playerMobNpcFactory = services.Get<PlayerMobNpcFactory>()!;
            i.playerSceneNpcFactory = characters.playerSceneNpcFactory;
            i.playerHybridSceneNpcFactory = services.Get<PlayerHybridSceneNpcFactory>()!;
            i.freeFlyCameraFactory = services.Add<FreeFlyCameraFactory>(f => f.freeFlyCameraTemplate = flight);
            i.playerInteractTriggerPresenter = services.Add<PlayerInteractTriggerPresenter>(p =>
            {
                p.worldCanvasParent = canvas.Transform;
                p.worldInteractViewTemplate = GameplayButtons.OverPlace;
            });
            i.playerEnterCarStatePresenter = carButtons;
            i.playerInitializer = initializer;
            i.sceneBootstrap = start.Get<SceneBootstrap>();
            i.playerSessionListener = services.Add<PlayerSessionListener>();
            i.playerWeaponPresenter = canvas.Get<PlayerWeaponPresenter>()!;
            i.gameplayInstaller = city;
            i.uiGameplayInstaller = ui;
            i.weaponFactory = characters.weaponFactory;
            i.inputManager = ui.joystickManager;
        });
    }

    SceneObject AddSpawner(CitySettingsInitializer settings)
    {
        var o = eye.Scene.Create("Player's start");
        var start = parts.City.Town.At(record.Start.X, record.Start.Y);
        if (settings.Settings.playerAgentType == PlayerAgentType.FreeFlyCamera)
            o.Transform.Place(eye.Transform.Position, eye.Transform.Rotation);
        else
            o.Transform.Place(start, Rotations.Yaw(record.Heading));
        record.Player.SelectedCarModel = PlayerCars.FindModel(parts.City.Models, record.Car);
        o.Add<PlayerCitySpawnController>(c =>
        {
            c.citySettingsInitializer = settings;
            c.playerTargetHandler = parts.Player;
            c.playerSpawnDataConfig = record.Player;
            c.spawnPoint = o.Transform;
            c.playerSpawnTrafficControlService = RouteSigns.Add(parts.Services, parts.City.Town, start, parts.City.Models, parts.Player);
        });
        return o;
    }

    static readonly Template flight = new("Flight", static o =>
    {
        o.Add<PlayerActor>(a => a.actorType = PlayerActorType.FreeFly);
        CameraFlight.AddTo(o);
    });
}
