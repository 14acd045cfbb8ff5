namespace Streethaul.Sim.Samples;

/// <summary>Spawns the player in the city.</summary>
public interface IPlayerSpawnerService
{
    void Initialize();

    /// <summary>A routine that ends when the player was spawned.</summary>
    System.Collections.IEnumerator Spawn();
}

/// <summary>The squad, the weapons and the car with which the player starts.</summary>
public sealed class PlayerSpawnDataConfig : AssetRecord
{
    public enum SpawnPlayerType
    {
        Npc = 0,
        Car = 1,
    }

    public SpawnPlayerType CurrentSpawnPlayerType { get; set; } = SpawnPlayerType.Npc;

    /// <summary>Index of the car model with which the player starts.</summary>
    public int SelectedCarModel { get; set; }

    /// <summary>
    /// The key of the player's character. An armed player with a squad gets it only if <see cref="CharacterDatas"/> has no entry for him.
    /// </summary>
    public string? SelectedNpcID { get; set; }
    public PlayerCarSpawnData? PlayerCarSpawnData { get; set; }

    /// <summary>Number of characters in the squad, including the player.</summary>
    public int BandSize { get; set; } = 1;
    public List<BandCharacterSpawnData> CharacterDatas { get; set; } = [];

    public BandCharacterSpawnData? PlayerCharacterData => CharacterDatas.Find(static character => character.IsPlayer);

    /// <summary>Whether there is an entry for every character of the squad.</summary>
    public bool HasCharacterData => BandSize == CharacterDatas.Count;
}

public sealed class BandCharacterSpawnData
{
    public bool IsPlayer;
    public int CurrentHealth;
    public NpcId NpcId;

    /// <summary>The weapon that the character holds at first.</summary>
    public WeaponType CurrentSelectedWeapon;
    public WeaponDataDictionary WeaponData = [];

    /// <summary>The key under which the factories know the character.</summary>
    public string NpcIdValue => NpcId.ToString();
}

public sealed class WeaponDataDictionary : AbstractSerializableDictionary<WeaponType, WeaponData>;

public sealed class PlayerCarSpawnData
{
    /// <summary>With 0, the player has a car only if he starts in it. That car then has its usual health.</summary>
    public int CurrentHealth;
}

public sealed record SpawnPointData(Vector3 Position, Quaternion Rotation);
