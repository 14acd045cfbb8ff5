namespace Streethaul.Sim.Samples.Level;

public enum TriggerInteractType
{
    /// <summary>The action starts when the player enters the trigger.</summary>
    Auto = 0,

    /// <summary>The action starts when the player clicks a button in the trigger.</summary>
    Manual = 1,
}

public enum TriggerType
{
    None = 0,
    LoadScene = 1,
    Item = 2,
}

/// <summary>The action of a trigger, and how the player starts it.</summary>
public struct TriggerComponent
{
    public TriggerInteractType InteractType;
    public TriggerType TriggerType;
    public bool IsClosed;
    public bool AvailableByDefault;
}

/// <summary>The name of the scene that a trigger loads.</summary>
public struct LoadSceneDataComponent
{
    public string SceneName;
}

/// <summary>An item that the player can take.</summary>
public struct ItemComponent
{
    public int ItemId;
    public ItemType ItemType;
}

/// <summary>Enabled when the item was taken.</summary>
public struct ItemTakenTag;
