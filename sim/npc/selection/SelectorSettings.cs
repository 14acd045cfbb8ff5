namespace Streethaul.Sim.Npc;

/// <summary>How agents behave whom somebody selects and sends somewhere.</summary>
public sealed class SelectorSettings : AssetRecord
{
    /// <summary>Whoever is selected stands still until he is sent somewhere or let go.</summary>
    public bool idleOnSelect = true;
    public bool showPathPreview = true;

    /// <summary>Whoever is let go at the end of his way, or without one, goes back to his usual life.</summary>
    public bool continueRandomOnUnselect = true;

    /// <summary>A way that was found is taken at once.</summary>
    public bool autoStartOnFound = true;

    /// <summary>Metres between the click and the agent.</summary>
    public float entitySelectionRadius = 2;
    public PathSelectorBase.PathCompleteActionType pathCompleteAction = PathSelectorBase.PathCompleteActionType.WaitForNew;
}
