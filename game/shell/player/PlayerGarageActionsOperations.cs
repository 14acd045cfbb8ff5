/*
 * Keeps one entry per garage action, found by the action's number as the index.
 * UpdateGarageActionsLists must have sized the list before an action can be unlocked.
 */
namespace Streethaul.Shell;

/// <summary>What the player has unlocked in the garage.</summary>
public sealed class PlayerGarageActionsOperations(Player player)
{
    List<GarageOperation> Operations => player.garageActionsData.garageOperations;

    public void UpdateGarageActionsLists()
    {
        const int count = (int)eGarageAction.Count;
        while (Operations.Count < count)
            Operations.Add(new GarageOperation());
        // The loop has ensured at least count entries, so the difference is never negative;
        // surplus entries are cut from the end.
        Operations.RemoveRange(count, Operations.Count - count);
    }

    /// <summary>Returns false if the action was unlocked already.</summary>
    public bool UnlockGarageAction(eGarageAction action)
    {
        // An action without an entry gives null, which fails the pattern too.
        if (Operations.ElementAtOrDefault((int)action) is not { unlockedState: false } operation)
            return false;
        operation.unlockedState = true;
        return true;
    }

    public bool IsUnlocked(eGarageAction action) => Operations.ElementAtOrDefault((int)action) is { unlockedState: true };
}
