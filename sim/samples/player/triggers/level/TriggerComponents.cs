namespace Streethaul.Sim.Samples.Level;

public enum TriggerInteractType
{
    /// <summary>At once when the player comes.</summary>
    Auto = 0,

    /// <summary>When he presses its button.</summary>
    Manual = 1,
}

public enum TriggerType
{
    None = 0,
    LoadScene = 1,
    Item = 2,
}

/// <summary>Something happens to a player who comes here.</summary>
public struct TriggerComponent
{
    public TriggerInteractType InteractType;
    public TriggerType TriggerType;
    public bool IsClosed;
    public bool AvailableByDefault;
}

/// <summary>Where a door leads.</summary>
public struct LoadSceneDataComponent
{
    public string SceneName;
}

/// <summary>Something that the player can take.</summary>
public struct ItemComponent
{
    public int ItemId;
    public ItemType ItemType;
}

/// <summary>Enabled once somebody has taken it.</summary>
public struct ItemTakenTag;
