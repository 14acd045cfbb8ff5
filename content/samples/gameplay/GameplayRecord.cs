using Streethaul.Sim;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Samples;
using Streethaul.Sim.Traffic;

namespace Streethaul.Content.Samples;

/// <summary>All in which gameplay scenes differ. The menu changes it in place, so every host has its own.</summary>
sealed class GameplayRecord
{
    GeneralSettingData? forSticks;
    TrafficCarSpawnerConfig? traffic;

    public GeneralSettingData Settings { get; init; } = new();

    /// <summary>Sticks aim less well than a mouse, so the crosshair takes hold of people who are farther beside the aim.</summary>
    public GeneralSettingData SettingsForSticks => forSticks ??= RecordField.Copy(Settings, static copy => copy.maxCaptureAngle = 25);

    /// <summary>How far the city lives round the player. The police come from streets that are out of sight.</summary>
    public DriveReach Reach { get; init; } = new(Visible: 75, Most: 125, Cars: 20, CarsAtOnce: 4);

    public TrafficCarSpawnerConfig Traffic => traffic ??= TrafficValues.Spawner(Reach);
    public PedestrianSpawnerConfig People { get; } = new()
    {
        minPedestrianCount = 120,
        maxPedestrianPerNode = 1.25f,
        maxSpawnCountByIteration = 60,
        minMaxSpawnDelay = new(0.3f, 0.6f),
        ragdollPoolSize = 2, // for each look
    };
    public PlayerSpawnDataConfig Player { get; init; } = new();

    /// <summary>The player's car, if he starts in one.</summary>
    public VehicleModel Car { get; init; } = CarModels.Sedan;

    /// <summary>Where the player starts, in the town's metres.</summary>
    public Vector2 Start { get; init; }
    public float Heading { get; init; }

    /// <summary>What only this scene has.</summary>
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
            Settings = Entities(new()),
            Player = Band(mates: 2),
            Start = new(90, 71),
            Furnish = OnFoot.Furnish,
        },
        ["yard"] = new()
        {
            Settings = Entities(new() { bulletCollisionType = BulletCollisionType.Raycast }),
            Player = Band(mates: 0),
            Start = Yard.Middle,
            Furnish = static parts => Yard.Add(parts.City.Town),
        },
        ["chase"] = new()
        {
            Settings = SceneObjects(new() { chasingCarsSupport = true, immediateEnterCar = false }),
            Player = Band(mates: 0),
            Start = new(112, 70),
            // Somebody who flees on foot doesn't get far. Its way to the street is free: a bench and a tree stand beside it.
            Furnish = static parts => ParkedCar.Add(parts.City.Town, new(115.9f, 69.3f), yaw: 180, "Sedan"),
        },
        ["steer"] = new()
        {
            Settings = Entities(new() { playerAgentType = PlayerAgentType.PlayerTrafficControl }),
            Start = new(62, 58.25f), // where a lane begins, or the picture would leap to it
        },
        ["own-controller"] = new()
        {
            Settings = Entities(new() { playerControllerType = PlayerControllerType.BuiltInCustom, bulletSupport = false }),
            Player = Courier.Start,
            Car = VanModel.Van,
            Start = new(112, 65.5f), // on the northern lane: from the southern one, roofs would fill the lower part of the view
            Heading = 270,
        },
        ["free-camera"] = new()
        {
            Settings = Entities(new() { playerAgentType = PlayerAgentType.FreeFlyCamera }),
            Reach = new(Visible: 350, Most: 500, Cars: 30, CarsAtOnce: 4),
            Start = new(112, 57),
        },
    };

    /// <summary>Null for a scene that isn't one of these.</summary>
    public GameplayRecord? Find(string scene) => all.GetValueOrDefault(scene);

    public GameplayRecord this[string scene] => all[scene];

    public static GameplayRecords Of(Host host) => host.ServiceOrNew<GameplayRecords>();

    static GeneralSettingData Entities(GeneralSettingData settings)
    {
        settings.WorldSimulationType = WorldSimulationType.Kelvo;
        settings.TrailerSupport = true;
        return settings;
    }

    static GeneralSettingData SceneObjects(GeneralSettingData settings)
    {
        settings.WorldSimulationType = WorldSimulationType.HybridScene;
        return settings;
    }

    static PlayerSpawnDataConfig Band(int mates)
    {
        var config = new PlayerSpawnDataConfig { BandSize = 1 + mates };
        for (int i = 0; i <= mates; i++)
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
