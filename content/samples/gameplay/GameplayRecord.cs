using Streethaul.Sim;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Samples;
using Streethaul.Sim.Traffic;

namespace Streethaul.Content.Samples;

/// <summary>Everything that differs between the gameplay scenes. The menu changes it directly, so every host has a copy.</summary>
sealed class GameplayRecord
{
    GeneralSettingData? forSticks;
    TrafficCarSpawnerConfig? traffic;
    PedestrianSpawnerConfig? people;

    public GeneralSettingData Settings { get; init; } = new();

    /// <summary>
    /// Settings for a gamepad. Sticks aim less exactly than a mouse, so the crosshair also locks on to people who are farther from its
    /// direction.
    /// </summary>
    public GeneralSettingData SettingsForSticks => forSticks ??= RecordField.Copy(Settings, static copy => copy.maxCaptureAngle = 25);

    /// <summary>
    /// Size of the simulated area round the player. It is larger than the visible one, so that the police can come from streets out of
    /// sight.
    /// </summary>
    public CityReach Reach { get; init; } = new(Visible: 75, Farthest: 125, Cars: 20, CarsAtOnce: 4);

    public TrafficCarSpawnerConfig Traffic => traffic ??= TrafficValues.Spawner(Reach);
    public PedestrianSpawnerConfig People => people ??= new()
    {
        minPedestrianCount = 120,
        maxPedestrianPerNode = Reach.PeopleForEachNode,
        maxSpawnCountByIteration = 60,
        minMaxSpawnDelay = new(0.3f, 0.6f),
        ragdollPoolSize = 2, // for each skin
    };
    public PlayerSpawnDataConfig Player { get; init; } = new();

    /// <summary>The model of the player's car, if the player starts in one.</summary>
    public VehicleModel Car { get; init; } = CarModels.Sedan;

    /// <summary>Position at which the player starts, in metres from the town's origin.</summary>
    public Vector2 Start { get; init; }
    public float Heading { get; init; }

    /// <summary>Adds what only this scene has.</summary>
    public Action<GameplayParts>? Furnish { get; init; }

    public GeneralSettingData SettingsFor(bool usesSticks) => usesSticks ? SettingsForSticks : Settings;
}

/// <summary>The gameplay scenes by name.</summary>
sealed class GameplayRecords
{
    readonly Dictionary<string, GameplayRecord> all = new()
    {
        ["on-foot"] = new()
        {
            Settings = WithEntities(new()),
            Player = Squad(mates: 2),
            Start = new(90, 71),
            Furnish = OnFoot.Furnish,
        },
        ["yard"] = new()
        {
            Settings = WithEntities(new()),
            Player = Squad(mates: 0),
            Start = Yard.Middle,
            Furnish = static parts => Yard.Add(parts.City.Town),
        },
        ["chase"] = new()
        {
            Settings = WithSceneObjects(new() { chasingCarsSupport = true, immediateEnterCar = false }),
            Player = Squad(mates: 0),
            Start = new(112, 70),
            // On foot the player can't flee far, so a car is parked nearby. No bench or tree stands between it and the street.
            Furnish = static parts => ParkedCar.Add(parts.City.Town, new(115.9f, 69.3f), yaw: 180, "Sedan"),
        },
        ["steer"] = new()
        {
            Settings = WithEntities(new() { playerAgentType = PlayerAgentType.PlayerTrafficControl }),
            // The start of a lane, so that the car needn't be moved there. Others can pass it where it first waits for the player's choice.
            Start = new(188, 61.75f),
        },
        ["own-controller"] = new()
        {
            Settings = WithEntities(new() { playerControllerType = PlayerControllerType.BuiltInCustom, bulletSupport = false }),
            Player = Courier.Start,
            Car = VanModel.Van,
            Start = new(112, 65.5f), // on the northern lane: on the southern one, roofs would cover the lower part of the view
            Heading = 270,
        },
        ["free-camera"] = new()
        {
            Settings = WithEntities(new() { playerAgentType = PlayerAgentType.FreeFlyCamera }),
            Reach = CityReach.WholeTown(cars: 30),
            Start = new(112, 57),
        },
    };

    /// <summary>Returns null for a scene that isn't a gameplay scene.</summary>
    public GameplayRecord? Find(string scene) => all.GetValueOrDefault(scene);

    public GameplayRecord this[string scene] => all[scene];

    public static GameplayRecords Of(Host host) => host.ServiceOrNew<GameplayRecords>();

    static GeneralSettingData WithEntities(GeneralSettingData settings)
    {
        settings.WorldSimulationType = WorldSimulationType.Kelvo;
        settings.TrailerSupport = true;
        return settings;
    }

    static GeneralSettingData WithSceneObjects(GeneralSettingData settings)
    {
        settings.WorldSimulationType = WorldSimulationType.HybridScene;
        return settings;
    }

    static PlayerSpawnDataConfig Squad(int mates)
    {
        var config = new PlayerSpawnDataConfig { BandSize = 1 + mates };
        for (var i = 0; i <= mates; i++)
            config.CharacterDatas.Add(new BandCharacterSpawnData
            {
                IsPlayer = i == 0,
                CurrentHealth = i == 0 ? StartingHealth.Player : StartingHealth.Of(NpcId.Gangster),
                NpcId = NpcId.Gangster,
                CurrentSelectedWeapon = i == 1 ? WeaponType.TommyGun : WeaponType.Revolver,
                WeaponData = new()
                {
                    [WeaponType.Revolver] = new WeaponData(6),
                    [WeaponType.TommyGun] = new WeaponData(30),
                },
            });
        return config;
    }
}
