namespace Streethaul.Sim.Samples;

public enum SessionState
{
    Free = 0,
    InHouse = 1,
    Wanted = 2,
}

/// <summary>The data of the player and his squad. It is passed on from scene to scene.</summary>
public sealed class GlobalSessionPlayerData
{
    public enum Location
    {
        Default = 0,
        Home = 1,
        Building = 2,
    }

    /// <summary>The player and the members of his squad. The player is the first entry.</summary>
    public List<CharacterSessionData> TotalCharaterData { get; set; } = [];

    /// <summary>The player's own entry in <see cref="TotalCharaterData"/>.</summary>
    public CharacterSessionData? CurrentSelectedPlayer;

    /// <summary>Where the player spawns on foot. With zero, the scene decides.</summary>
    public SerializableVector3 SpawnPosition;

    /// <summary>The player's car, which is spawned together with him.</summary>
    public CarData? CarData;
    public bool WeaponIsHided = true;
    public SessionState CurrentState = SessionState.Free;
    public Location LastLocation = Location.Default;

    /// <summary>Copies the data without the references to the characters in the scene.</summary>
    internal GlobalSessionPlayerData DeepCopy()
    {
        var copy = (GlobalSessionPlayerData)MemberwiseClone();
        copy.TotalCharaterData = [.. TotalCharaterData.Select(static character => character.Copy())];
        var selected = CurrentSelectedPlayer is null ? -1 : TotalCharaterData.IndexOf(CurrentSelectedPlayer);
        copy.CurrentSelectedPlayer = selected < 0 ? CurrentSelectedPlayer?.Copy() : copy.TotalCharaterData[selected];
        copy.CarData = CarData?.Copy();
        return copy;
    }
}

/// <summary>The data of the player or of a member of his squad.</summary>
public sealed class CharacterSessionData
{
    public int CurrentHealth;

    /// <summary>The key under which the factories know the character. With null, a default character is used.</summary>
    public string? NpcId;
    public WeaponType CurrentSelectedWeapon;
    public bool WeaponIsHided;
    public List<ItemBase> Items = [];

    /// <summary>The character in the scene that has this data.</summary>
    public NpcBehaviourBase? WorldNpcRef;

    internal CharacterSessionData Copy()
    {
        var copy = (CharacterSessionData)MemberwiseClone();
        copy.Items = [.. Items.Select(static item => item.Copy())];
        copy.WorldNpcRef = null;
        return copy;
    }
}

public sealed class CarData
{
    public bool HasData;
    public int CarModel;
    public int CurrentHealth;
    public SerializableVector3 Position;
    public SerializableQuaternion Rotation;

    internal CarData Copy() => (CarData)MemberwiseClone();
}
