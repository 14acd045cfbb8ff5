namespace Streethaul.Sim.Samples;

public enum SessionState
{
    Free = 0,
    InHouse = 1,
    Wanted = 2,
}

/// <summary>The player's band, as it goes from scene to scene.</summary>
public sealed class GlobalSessionPlayerData
{
    public enum Location
    {
        Default = 0,
        Home = 1,
        Building = 2,
    }

    /// <summary>The player comes first.</summary>
    public List<CharacterSessionData> TotalCharaterData { get; set; } = [];

    /// <summary>The first one of them.</summary>
    public CharacterSessionData? CurrentSelectedPlayer;

    /// <summary>Zero for the scene's own place.</summary>
    public SerializableVector3 SpawnPosition;

    /// <summary>The car that waits for the player.</summary>
    public CarData? CarData;
    public bool WeaponIsHided = true;
    public SessionState CurrentState = SessionState.Free;
    public Location LastLocation = Location.Default;

    /// <summary>Without the links to those who live in the scene.</summary>
    internal GlobalSessionPlayerData DeepCopy()
    {
        var copy = (GlobalSessionPlayerData)MemberwiseClone();
        copy.TotalCharaterData = [.. TotalCharaterData.Select(static character => character.Copy())];
        int selected = CurrentSelectedPlayer is null ? -1 : TotalCharaterData.IndexOf(CurrentSelectedPlayer);
        copy.CurrentSelectedPlayer = selected < 0 ? CurrentSelectedPlayer?.Copy() : copy.TotalCharaterData[selected];
        copy.CarData = CarData?.Copy();
        return copy;
    }
}

/// <summary>One of the band.</summary>
public sealed class CharacterSessionData
{
    public int CurrentHealth;

    /// <summary>By which the factories know him. Null for somebody whom nobody chose.</summary>
    public string? NpcId;
    public WeaponType CurrentSelectedWeapon;
    public bool WeaponIsHided;
    public List<ItemBase> Items = [];

    /// <summary>Who plays him in the scene.</summary>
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
