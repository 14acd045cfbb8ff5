namespace Streethaul.Sim.Samples;

/// <summary>Brings the player into the city.</summary>
public interface IPlayerSpawnerService
{
    void Initialize();

    /// <summary>A routine that ends when the player is there.</summary>
    System.Collections.IEnumerator Spawn();
}

/// <summary>With whom, with what and in what the player starts.</summary>
public sealed class PlayerSpawnDataConfig : AssetRecord
{
    public enum SpawnPlayerType
    {
        Npc = 0,
        Car = 1,
    }

    public SpawnPlayerType CurrentSpawnPlayerType { get; set; } = SpawnPlayerType.Npc;

    /// <summary>Of the player's car.</summary>
    public int SelectedCarModel { get; set; }

    /// <summary>The player's character, if no entry of the band is his.</summary>
    public string? SelectedNpcID { get; set; }
    public PlayerCarSpawnData? PlayerCarSpawnData { get; set; }

    /// <summary>The player included.</summary>
    public int BandSize { get; set; } = 1;
    public List<BandCharacterSpawnData> CharacterDatas { get; set; } = [];

    public BandCharacterSpawnData? PlayerCharacterData => CharacterDatas.Find(static character => character.IsPlayer);

    /// <summary>Everybody in the band has an entry of his own.</summary>
    public bool HasCharacterData => BandSize == CharacterDatas.Count;
}

public sealed class BandCharacterSpawnData
{
    public bool IsPlayer;
    public int CurrentHealth;
    public NpcId NpcId;

    /// <summary>In his hand at first.</summary>
    public WeaponType CurrentSelectedWeapon;
    public WeaponDataDictionary WeaponData = [];

    /// <summary>By which the factories know him.</summary>
    public string NpcIdValue => NpcId.ToString();
}

public sealed class WeaponDataDictionary : AbstractSerializableDictionary<WeaponType, WeaponData>;

public sealed class PlayerCarSpawnData
{
    /// <summary>0 for no car.</summary>
    public int CurrentHealth;
}

public sealed record SpawnPointData(Vector3 Position, Quaternion Rotation);
