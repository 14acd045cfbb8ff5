using System.Collections;

namespace Streethaul.Ui;

/// <summary>Processes the requests to show an element: closes or hides others of its category, and then opens it.</summary>
sealed class UIShowing(GameUIOperations ui, UIElementLoader loader, UITransitions transitions, UIFades fades)
{
    const float StackSeconds = 0.1f, OverlaySeconds = 0.25f;

    public void Continue()
    {
        if (ui.UI_ShowElementRequests.Count > 0 && !ui.UI_IsProcessingShowRequests && !ui.UI_IsAnyElementInTransition)
            ui.Run(UI_ProcessShowRequests());
        if (ui.UI_PopupRequests.Count > 0)
            ContinuePopups();
    }

    IEnumerator UI_ProcessShowRequests()
    {
        ui.UI_IsProcessingShowRequests = true;
        var request = ui.UI_ShowElementRequests.Peek();
        var entered = false;
        try
        {
            if (!request.Element.Exists())
                request.Element = loader.UI_GetOrCreateElement(request.ElementType);
            if (request.Element is { } element)
                yield return UI_ShowElementInternal(element, request.ShouldStack);
            entered = true;
        }
        finally
        {
            // If an element fails, the others must still be able to open.
            if (!entered && request.Element.Exists())
                transitions.Abandon(request.Element);
            ui.UI_ShowElementRequests.Dequeue();
            ui.UI_IsProcessingShowRequests = false;
        }
    }

    IEnumerator UI_ShowElementInternal(UIElement element, bool stack)
    {
        if (element.IsVisible || ui.UI_IsAnyElementInTransition)
            yield break;
        if (ui.UI_IsTypePopup(element.Type) && !ui.UI_IsActivePopup(element.Type))
        {
            ui.UI_PopupRequests.Enqueue(new UIPopupRequest { Popup = element, ShouldStack = stack });
            yield break;
        }
        yield return MakeRoom(element.Type, stack);
        if (ui.UnderlayOf(element) is { IsDestroyed: false } underlay)
            yield return transitions.UI_EnterElementCR(underlay);
        yield return transitions.UI_EnterElementCR(element);
        SetActive(element, stack);
    }

    // ---- making room ----

    IEnumerator MakeRoom(eUIType type, bool stack)
    {
        if (ui.UI_IsTypeSubscreen(type))
            return MakeRoomForSubscreen(stack);
        if (ui.UI_IsTypeScreen(type))
            return MakeRoomForScreen();
        return ui.UI_IsTypeOverlay(type) ? MakeRoomForOverlay() : Enumerable.Empty<object>().GetEnumerator();
    }

    IEnumerator MakeRoomForSubscreen(bool stack)
    {
        if (!stack)
            yield return ClosePages();
        else if (ui.UI_ActiveSubscreen is { IsDestroyed: false } active)
            yield return LeaveWith([active], fades.FadeItOutAndHide(active, StackSeconds, true));
    }

    IEnumerator MakeRoomForScreen()
    {
        yield return ClosePages();
        if (ui.UI_ActiveScreen is { IsDestroyed: false } screen)
            yield return LeaveWith([screen], transitions.UI_ExitElementCR(screen));
    }

    /// <summary>
    /// Closes the active page and all that it covers. They count as leaving from the start, so none is shown again when the one above it is
    /// closed.
    /// </summary>
    IEnumerator ClosePages()
    {
        var pages = ui.UI_SubscreenStack.Where(static page => page.Exists()).ToArray();
        yield return LeaveWith(pages, pages.Select(transitions.UI_ExitElementCR).GetEnumerator());
        ui.UI_SubscreenStack.Clear();
    }

    IEnumerator MakeRoomForOverlay()
    {
        transitions.OverlayOpener = ui.Instance.Host.Ui.Focus.LastPressed;
        if (ui.UI_ActiveOverlay is { IsDestroyed: false } overlay)
            yield return LeaveWith([overlay], transitions.UI_ExitElementCR(overlay));
        if (ui.UI_ActiveScreen is { IsDestroyed: false } screen)
            ui.Run(fades.FadeItOut(screen, OverlaySeconds));
        if (ui.UI_ActiveSubscreen is { IsDestroyed: false } subscreen)
            yield return fades.FadeItOutAndHide(subscreen, OverlaySeconds, true);
    }

    static IEnumerator LeaveWith(UIElement[] elements, IEnumerator steps)
    {
        Array.ForEach(elements, static element => element.IsTransitioningOut = true);
        try
        {
            yield return steps;
        }
        finally
        {
            Array.ForEach(elements, static element => element.IsTransitioningOut = false);
        }
    }

    void SetActive(UIElement element, bool stack)
    {
        if (!element.IsVisible)
            return; // the element has closed itself while it opened
        if (ui.UI_IsTypeSubscreen(element.Type))
        {
            if (!stack)
                ui.UI_SubscreenStack.Clear();
            ui.UI_SubscreenStack.Push(element);
        }
        else if (ui.UI_IsTypeScreen(element.Type))
            ui.UI_ActiveScreen = element;
        else if (ui.UI_IsTypeOverlay(element.Type))
            ui.UI_ActiveOverlay = element;
        else if (ui.UI_IsTypeUnderlay(element.Type))
            ui.UI_ActiveUnderlay = element;
    }

    // ---- popups ----

    /// <summary>Opens the next popup. It waits until the active one is closed, unless it asks to be shown on top of it.</summary>
    void ContinuePopups()
    {
        // No popup can cover another one that still fades in or out, and none can open while it closes itself.
        if (Array.Exists(ui.PopupTypes, type => GameUIOperations.UI_IsElementInTransition(ui.GetElement(type))))
            return;
        if (ui.UI_ActivePopupRequest is null)
            ui.Run(UI_ProcessPopup(false));
        else if (ui.UI_PopupRequests.Peek() is { ShouldStack: true, Popup: { } next } && next.Type != ui.UI_ActivePopup?.Type)
            ui.Run(UI_ProcessPopup(true));
    }

    IEnumerator UI_ProcessPopup(bool stack)
    {
        var request = ui.UI_PopupRequests.Dequeue();
        if (request.Popup is not { IsDestroyed: false } popup)
            yield break;
        popup.IsTransitioningIn = true;
        var entered = false;
        try
        {
            if (!stack)
                ui.UI_PopupStack.Clear();
            else if (ui.UI_ActivePopup is { IsDestroyed: false } active)
                yield return fades.FadeItOutAndHide(active, StackSeconds, true);
            ui.UI_PopupStack.Push(request);
            yield return transitions.UI_EnterElementCR(popup);
            entered = true;
        }
        finally
        {
            if (!entered)
                transitions.Abandon(popup);
        }
    }
}
