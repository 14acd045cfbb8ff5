using System.Collections;

namespace Streethaul.Ui;

/// <summary>Works off the requests to show something: makes room in the element's category and lets it enter.</summary>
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
            // An element that fails must not keep all others from opening.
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
        Record(element, stack);
    }

    // ---- making room ----

    IEnumerator MakeRoom(eUIType type, bool stack)
    {
        if (ui.UI_IsTypeSubscreen(type))
            return RoomForSubscreen(stack);
        if (ui.UI_IsTypeScreen(type))
            return RoomForScreen();
        return ui.UI_IsTypeOverlay(type) ? RoomForOverlay() : Enumerable.Empty<object>().GetEnumerator();
    }

    IEnumerator RoomForSubscreen(bool stack)
    {
        if (ui.UI_ActiveSubscreen is not { IsDestroyed: false } active)
            yield break;
        yield return Leaving(active, stack ? fades.FadeItOutAndHide(active, StackSeconds, true) : transitions.UI_ExitElementCR(active));
    }

    IEnumerator RoomForScreen()
    {
        while (ui.UI_ActiveSubscreen is { } subscreen)
        {
            if (subscreen.Exists())
                yield return transitions.UI_ExitElementCR(subscreen);
            else
                ui.UI_SubscreenStack.Pop();
        }
        if (ui.UI_ActiveScreen is { IsDestroyed: false } screen)
            yield return Leaving(screen, transitions.UI_ExitElementCR(screen));
    }

    IEnumerator RoomForOverlay()
    {
        transitions.OverlayOpener = ui.Instance.Host.Ui.Focus.LastPressed;
        if (ui.UI_ActiveOverlay is { IsDestroyed: false } overlay)
            yield return Leaving(overlay, transitions.UI_ExitElementCR(overlay));
        if (ui.UI_ActiveScreen is { IsDestroyed: false } screen)
            ui.Run(fades.FadeItOut(screen, OverlaySeconds));
        if (ui.UI_ActiveSubscreen is { IsDestroyed: false } subscreen)
            yield return fades.FadeItOutAndHide(subscreen, OverlaySeconds, true);
    }

    static IEnumerator Leaving(UIElement element, IEnumerator steps)
    {
        element.IsTransitioningOut = true;
        try
        {
            yield return steps;
        }
        finally
        {
            element.IsTransitioningOut = false;
        }
    }

    void Record(UIElement element, bool stack)
    {
        if (!element.IsVisible)
            return; // it closed itself while it entered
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

    /// <summary>A popup that does not ask to lie over the active one waits until that is closed.</summary>
    void ContinuePopups()
    {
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
        if (!stack)
            ui.UI_PopupStack.Clear();
        else if (ui.UI_ActivePopup is { IsDestroyed: false } active)
            yield return fades.FadeItOutAndHide(active, StackSeconds, true);
        ui.UI_PopupStack.Push(request);
        var entered = false;
        try
        {
            yield return transitions.UI_EnterElementCR(popup);
            entered = true;
        }
        finally
        {
            if (!entered)
            {
                transitions.Abandon(popup);
                if (ui.UI_ActivePopupRequest == request)
                    ui.UI_PopupStack.Pop();
            }
        }
    }
}
