namespace Streethaul.Sim.Npc;

/// <summary>Settings for agents that the user selects and sends somewhere.</summary>
public sealed class SelectorSettings : AssetRecord
{
    /// <summary>Whether a selected agent stands still until it sets out on a route or the selection ends.</summary>
    public bool idleOnSelect = true;
    public bool showPathPreview = true;

    /// <summary>Whether an agent moves at random again when the selection ends, if its route is completed or no route was found.</summary>
    public bool continueRandomOnUnselect = true;

    /// <summary>Whether the agent sets out as soon as its route is found.</summary>
    public bool autoStartOnFound = true;

    /// <summary>Greatest distance between the click and the agent, in metres.</summary>
    public float entitySelectionRadius = 2;
    public PathSelectorBase.PathCompleteActionType pathCompleteAction = PathSelectorBase.PathCompleteActionType.WaitForNew;
}
