using System.Collections;
using System.Diagnostics.CodeAnalysis;

namespace Streethaul.Ui;

/// <summary>The steps by which an element opens and closes. They depend on its category.</summary>
sealed class UITransitions(GameUIOperations ui, UIFades fades)
{
    const float ShieldInSeconds = 0.15f, StackSeconds = 0.1f, OverlaySeconds = 0.25f;

    /// <summary>The widget that opened the overlay. It gets the focus back when the overlay closes.</summary>
    public Selectable? OverlayOpener { get; set; }

    public IEnumerator UI_EnterElementCR(UIElement element)
    {
        element.IsTransitioningIn = element.IsVisible = true;
        var fadesIn = GameUIOperations.UI_GetElementTransition(element.Type) == eTransitionType.Fade;
        if (element.RefsValue?.canvasGroup is { } covered)
        {
            // If the element was closed while another one covered it, it is still invisible.
            covered.Alpha = fadesIn ? 0 : 1;
            covered.Interactable = true;
        }
        element.OnEntering();
        element.SetCallbacks();
        element.Object.SetActive(true);
        if (!GameUIOperations.UI_HasFlag(element.Type, eUIFlags.NoClickShield) && ShieldFor(element) is { } shield)
            yield return fades.FadeItIn(shield.canvasGroup, ShieldInSeconds, 1, true);
        if (fadesIn && element.RefsValue?.canvasGroup is { } group)
            group.Alpha = 0;
        yield return element.OnEnter();
        yield return fades.TransitionItIn(element);
        element.IsTransitioningIn = false;
        yield return element.OnPostEnter();
    }

    UIClickShield? ShieldFor(UIElement element) =>
        ui.UI_IsTypeSubscreen(element.Type) ? ui.SubscreenShield : ui.UI_IsTypePopup(element.Type) ? ui.PopupShield : null;

    public IEnumerator UI_ExitElementCR(UIElement element)
    {
        try
        {
            yield return Leave(element);
            if (ui.UI_IsTypeSubscreen(element.Type) && ui.UI_SubscreenStack.Count <= 1
                || ui.UI_IsTypePopup(element.Type) && ui.UI_PopupStack.Count <= 1)
                yield return fades.FadeItOut(ShieldFor(element)?.canvasGroup, StackSeconds, false);
        }
        finally
        {
            Hide(element);
        }
    }

    /// <summary>Hides an element that failed while it was opening, and shows again what it has covered.</summary>
    public void Abandon(UIElement element)
    {
        element.IsTransitioningIn = element.IsTransitioningOut = false;
        if (element.IsVisible)
            Hide(element);
        if (ui.UI_IsTypePopup(element.Type))
        {
            ui.UI_PopupStack.Remove(request => request.Popup == element);
            BringBack(ui.UI_ActivePopup, StackSeconds);
        }
        else if (ui.UI_IsTypeSubscreen(element.Type))
            BringBackPage(StackSeconds);
        else if (ui.UI_IsTypeOverlay(element.Type))
            Uncover();
    }

    static void Hide(UIElement element)
    {
        element.IsVisible = false;
        if (!element.Exists())
            return;
        element.Object.SetActive(false);
        element.Clean();
    }

    IEnumerator Leave(UIElement element)
    {
        if (ui.UI_IsTypePopup(element.Type))
            return LeavePopup(element);
        if (ui.UI_IsTypeSubscreen(element.Type))
            return LeaveSubscreen(element);
        return ui.UI_IsTypeOverlay(element.Type) ? LeaveOverlay(element) : element.Exit();
    }

    IEnumerator LeavePopup(UIElement element)
    {
        try
        {
            yield return element.PreExit();
            yield return fades.TransitionItOut(element);
            yield return element.Exit();
        }
        finally
        {
            var wasActive = element == ui.UI_ActivePopup;
            ui.UI_PopupStack.Remove(request => request.Popup == element);
            if (wasActive)
                BringBack(ui.UI_ActivePopup, StackSeconds);
        }
    }

    IEnumerator LeaveSubscreen(UIElement element)
    {
        try
        {
            yield return element.Exit();
            yield return fades.TransitionItOut(element);
        }
        finally
        {
            var wasActive = element == ui.UI_ActiveSubscreen;
            ui.UI_SubscreenStack.Remove(page => page == element);
            if (wasActive)
                BringBackPage(StackSeconds);
        }
    }

    IEnumerator LeaveOverlay(UIElement element)
    {
        Routine? uncovering;
        try
        {
            yield return fades.TransitionItOut(element);
            yield return element.Exit();
            if (ui.UI_ActiveScreen.Exists())
                ui.Instance.Host.Ui.Focus.ReturnTo(OverlayOpener);
        }
        finally
        {
            OverlayOpener = null;
            uncovering = Uncover();
        }
        yield return uncovering;
    }

    /// <summary>Shows the screen and the page below an overlay again. The result is the routine that fades the page in.</summary>
    Routine? Uncover()
    {
        // They come back before anything else, so that they are visible even if one of them can't be refreshed.
        BringBack(ui.UI_ActiveScreen, OverlaySeconds);
        var uncovering = BringBackPage(OverlaySeconds);
        Refresh(ui.UI_ActiveScreen);
        Refresh(ui.UI_ActiveSubscreen);
        return uncovering;
    }

    static void Refresh(UIElement? element)
    {
        if (IsOpen(element))
            element.Refresh();
    }

    /// <summary>Brings the active page back, unless something else covers it by now.</summary>
    Routine? BringBackPage(float seconds) => IsPageCovered ? null : BringBack(ui.UI_ActiveSubscreen, seconds);

    /// <summary>Whether an overlay covers the active page, or another page that is still opening, and so isn't on the stack yet.</summary>
    bool IsPageCovered =>
        Array.Exists(ui.OverlayTypes, type => IsOpen(ui.GetElement(type)))
        || Array.Exists(ui.SubscreenTypes, type => IsOpen(ui.GetElement(type)) && ui.UI_SubscreenStack.All(page => page.Type != type));

    /// <summary>Fades in an element that was covered, unless it has been closed meanwhile or is about to.</summary>
    Routine? BringBack(UIElement? element, float seconds) => IsOpen(element) ? ui.Run(fades.FadeItIn(element, seconds)) : null;

    static bool IsOpen([NotNullWhen(true)] UIElement? element) =>
        element is { IsDestroyed: false, IsVisible: true, IsTransitioningOut: false };
}
