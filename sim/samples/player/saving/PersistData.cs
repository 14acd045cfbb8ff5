namespace Streethaul.Sim.Samples;

/// <summary>The characters, weapons and money that every player has at the start.</summary>
public sealed class GameConfig : AssetRecord
{
    public List<NpcId> DefaultAvailableCharacters { get; set; } = [];
    public List<WeaponType> DefaultAvailableWeapons { get; set; } = [];
    public int StartMoneyValue { get; set; }
}

/// <summary>The characters, weapons and money that the player owns, and his selection.</summary>
public sealed class PersistData : AssetRecord
{
    public List<NpcId> AvailableCharacters { get; set; } = [];
    public List<WeaponType> AvailableWeapons { get; set; } = [];
    public List<NpcId> SelectedCharacters { get; set; } = [];
    public List<WeaponType> SelectedWeapons { get; set; } = [];
    public int MoneyValue { get; set; }

    /// <summary>Whether the player has received the money for the start.</summary>
    public bool isInitialzed;

    /// <summary>
    /// Adds what every player has at the start. The money is added once. Characters and weapons are added every time, because a newer
    /// version of the game may have more of them.
    /// </summary>
    public void CheckForInitilization(GameConfig gameConfig)
    {
        if (!isInitialzed)
        {
            isInitialzed = true;
            MoneyValue = gameConfig.StartMoneyValue;
        }
        foreach (var character in gameConfig.DefaultAvailableCharacters)
            OpenCharacter(character);
        foreach (var weapon in gameConfig.DefaultAvailableWeapons)
            OpenWeapon(weapon);
    }

    public void OpenCharacter(NpcId characterType) => AvailableCharacters.TryToAdd(characterType);
    public void OpenWeapon(WeaponType weaponType) => AvailableWeapons.TryToAdd(weaponType);
    public void ChangeMoney(int diffValue) => MoneyValue += diffValue;
}
