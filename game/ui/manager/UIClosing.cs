/*
 * Runs the closing steps of an element: lock its input, play the exit transition, call the
 * callback, close its underlay, then clean up and clear the active reference. Both Close overloads
 * share one lock per type through RunLocked. The overload by type also removes and runs the action
 * registered in onUICloseAction.
 */
using System.Collections;

namespace Streethaul.Ui;

/// <summary>Closes elements. Only one element of each type can be closing at a time.</summary>
sealed class UIClosing(GameUIOperations ui, UITransitions transitions)
{
    public void Close(eUIType type, Action? onClosed) =>
        ui.Instance.helperOperations.RunLocked(Key(type), UI_CloseElementCR(type, onClosed));

    public void Close(UIElement element, Action? onClosed) =>
        ui.Instance.helperOperations.RunLocked(Key(element.Type), UI_CloseElementCR(element, onClosed));

    static string Key(eUIType type) => "Close" + type;

    IEnumerator UI_CloseElementCR(eUIType type, Action? onClosed)
    {
        if (ui.GetElement(type) is { IsDestroyed: false } element)
            yield return UI_CloseElementCR(element, onClosed);
        // Runs even if the element is missing or refused to close. The entry is removed first, so
        // the action can register a new one for the same type.
        if (ui.onUICloseAction.Remove(type, out var action))
            action?.Invoke();
    }

    IEnumerator UI_CloseElementCR(UIElement? element, Action? onClosed)
    {
        if (!element.Exists() || element.CannotClose || element.IsTransitioning)
            yield break;
        if (!element.IsVisible)
        {
            // The element is closed already. Running the steps again would remove another popup from the stack.
            onClosed?.Invoke();
            yield break;
        }
        element.IsTransitioningOut = true;
        try
        {
            UIFades.UI_SetInteractable(element, false);
            yield return transitions.UI_ExitElementCR(element);
            onClosed?.Invoke();
            if (ui.UnderlayOf(element) is { } underlay)
                yield return UI_CloseElementCR(underlay, null);
        }
        finally
        {
            // If onClosed throws, this still unlocks the element and clears its transition flag.
            UI_OnClosedElement(element);
        }
    }

    void UI_OnClosedElement(UIElement element)
    {
        // A destroyed element skips this part, but its flag and active reference are still cleared
        // below.
        if (element.Exists())
        {
            element.StopAllRoutines();
            if (GameUIOperations.UI_HasFlag(element.Type, eUIFlags.DestroyOnClose))
                Helpers.Destroy(element);
            else
                UIFades.UI_SetInteractable(element, true);
        }
        element.IsTransitioningOut = false;
        if (element == ui.UI_ActiveScreen)
            ui.UI_ActiveScreen = null;
        else if (element == ui.UI_ActiveOverlay)
            ui.UI_ActiveOverlay = null;
        else if (element == ui.UI_ActiveUnderlay)
            ui.UI_ActiveUnderlay = null;
    }
}
