namespace Streethaul.Sim.Samples;

/// <summary>With what every player begins.</summary>
public sealed class GameConfig : AssetRecord
{
    public List<NpcId> DefaultAvailableCharacters { get; set; } = [];
    public List<WeaponType> DefaultAvailableWeapons { get; set; } = [];
    public int StartMoneyValue { get; set; }
}

/// <summary>What the player owns, and has chosen of it.</summary>
public sealed class PersistData : AssetRecord
{
    public List<NpcId> AvailableCharacters { get; set; } = [];
    public List<WeaponType> AvailableWeapons { get; set; } = [];
    public List<NpcId> SelectedCharacters { get; set; } = [];
    public List<WeaponType> SelectedWeapons { get; set; } = [];
    public int MoneyValue { get; set; }

    /// <summary>He has got his first money.</summary>
    public bool isInitialzed;

    /// <summary>Money comes once, but what the game has given to everybody since then comes too.</summary>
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

/// <summary>Gives a scene the player's record.</summary>
public sealed class PersistDataHolder : SceneComponent
{
    public PersistData persistData = null!;

    public PersistData PersistData => persistData;
}
