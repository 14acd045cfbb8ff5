/*
 * Builds the data of a fresh session: the player, his squad and his car. PlayerSession creates a
 * builder, calls Build on it and keeps the result. Each part comes from the config if that has
 * usable data, and otherwise from defaults. All characters pass through one Build overload, which
 * adds their weapons through the session.
 */
namespace Streethaul.Sim.Samples;

/// <summary>
/// Creates a new session from the settings of a scene. Where the settings give no data, defaults and random weapons are used.
/// </summary>
sealed class SessionBuilder(PlayerSession session, PlayerSpawnDataConfig config, WeaponFactory weaponFactory, Random random)
{
    public GlobalSessionPlayerData Build()
    {
        // The player must be the first entry, because GetUnlinkedPlayerData skips that one when it
        // looks for squad members.
        var player = BuildPlayer();
        return new GlobalSessionPlayerData
        {
            TotalCharaterData = [player, .. config.HasCharacterData ? BuildGivenMembers() : BuildRandomMembers()],
            CurrentSelectedPlayer = player,
            CarData = BuildCar(),
        };
    }

    /// <summary>
    /// The id is the type's text, because TryToGetItem compares it with the text of the requested
    /// id.
    /// </summary>
    public static WeaponItem MakeWeapon(WeaponType type, int ammo) => new(type, new WeaponData(ammo))
    {
        ItemType = ItemType.Weapon,
        ItemId = type.ToString(),
    };

    CharacterSessionData BuildPlayer()
    {
        if (config.PlayerCharacterData is { } data)
            return Build(data);
        return Build(
            PlayerSession.InitialPlayerHealth,
            config.SelectedNpcID,
            WeaponType.Revolver,
            [FullWeapon(WeaponType.Revolver), FullWeapon(WeaponType.TommyGun)]);
    }

    IEnumerable<CharacterSessionData> BuildGivenMembers() => config.CharacterDatas.Where(static member => !member.IsPlayer).Select(Build);

    IEnumerable<CharacterSessionData> BuildRandomMembers()
    {
        // BandSize includes the player, so counting starts at 1: a size of 4 gives three members,
        // and 1 or less gives none.
        for (var i = 1; i < config.BandSize; i++)
        {
            var weapon = WeaponFactory.GetRandomWeaponType(random);
            yield return Build(PlayerSession.InitialBandHealth, npcId: null, weapon, [FullWeapon(weapon)]);
        }
    }

    WeaponItem FullWeapon(WeaponType type) => MakeWeapon(type, weaponFactory.GetMaxAmmoWeapon(type));

    CharacterSessionData Build(BandCharacterSpawnData data) =>
        Build(data.CurrentHealth, data.NpcIdValue, data.CurrentSelectedWeapon, PlayerSession.GetWeaponData(data));

    CharacterSessionData Build(int health, string? npcId, WeaponType weapon, List<WeaponItem> weapons)
    {
        var character = new CharacterSessionData
        {
            CurrentHealth = health,
            NpcId = npcId,
            CurrentSelectedWeapon = weapon,
            WeaponIsHided = true,
        };
        // Without AllowDuplicate, a second weapon of the same type is dropped, since its id is
        // equal.
        session.TryToAddItems(character, weapons);
        return character;
    }

    CarData? BuildCar()
    {
        // A given car with health below 1 is ignored. The spawn type then decides between a car
        // with health 9999 and none.
        if (config.PlayerCarSpawnData is { CurrentHealth: >= 1 } car)
            return NewCar(car.CurrentHealth);
        return config.CurrentSpawnPlayerType == PlayerSpawnDataConfig.SpawnPlayerType.Car
            ? NewCar(PlayerSession.InitialPlayerHealth)
            : null;
    }

    CarData NewCar(int health) => new() { HasData = true, CarModel = config.SelectedCarModel, CurrentHealth = health };
}
