using Streethaul.Sim;
using Streethaul.Sim.Samples;

namespace Streethaul.Content.Samples;

/// <summary>All in which gameplay scenes differ. The menu changes it in place, so every host has its own.</summary>
sealed class GameplayRecord
{
    public required string Title { get; init; }
    public GeneralSettingData Settings { get; init; } = new();
    public PlayerSpawnDataConfig Player { get; init; } = new();

    /// <summary>Where the player starts, in the town's metres.</summary>
    public Vector2 Start { get; init; }
    public float Heading { get; init; }

    /// <summary>What only this scene has.</summary>
    public Action<GameplayParts>? Furnish { get; init; }
}

/// <summary>The gameplay scenes by name.</summary>
sealed class GameplayRecords
{
    readonly Dictionary<string, GameplayRecord> all = new()
    {
        ["on-foot"] = new()
        {
            Title = "On foot",
            Settings = Entities(new()),
            Player = Band(mates: 2),
            Start = new(90, 71),
            Furnish = OnFoot.Furnish,
        },
        ["chase"] = new()
        {
            Title = "Chase",
            Settings = SceneObjects(new() { chasingCarsSupport = true, immediateEnterCar = false }),
            Player = Band(mates: 0),
            Start = new(112, 57),
        },
    };

    public GameplayRecord this[string scene] => all[scene];

    public static GameplayRecords Of(Host host) => host.ServiceOrNew<GameplayRecords>();

    static GeneralSettingData Entities(GeneralSettingData settings)
    {
        settings.WorldSimulationType = WorldSimulationType.Kelvo;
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
                CurrentHealth = i == 0 ? 40 : 10,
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
