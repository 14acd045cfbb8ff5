using System.Collections;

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
        element.OnEntering();
        element.SetCallbacks();
        element.Object.SetActive(true);
        if (!GameUIOperations.UI_HasFlag(element.Type, eUIFlags.NoClickShield) && ShieldFor(element) is { } shield)
            yield return fades.FadeItIn(shield.canvasGroup, ShieldInSeconds, 1, true);
        if (GameUIOperations.UI_GetElementTransition(element.Type) == eTransitionType.Fade && element.RefsValue?.canvasGroup is { } group)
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

    /// <summary>Hides an element that failed while it was opening.</summary>
    public void Abandon(UIElement element)
    {
        element.IsTransitioningIn = element.IsTransitioningOut = false;
        if (element.IsVisible)
            Hide(element);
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
            ui.UI_PopupStack.TryPop(out _);
        }
        if (ui.UI_ActivePopup is { IsDestroyed: false } below)
            ui.Run(fades.FadeItIn(below, StackSeconds));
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
            if (element == ui.UI_ActiveSubscreen)
            {
                ui.UI_SubscreenStack.Pop();
                if (ui.UI_ActiveSubscreen is { IsDestroyed: false } below)
                    ui.Run(fades.FadeItIn(below, StackSeconds));
            }
        }
    }

    IEnumerator LeaveOverlay(UIElement element)
    {
        yield return fades.TransitionItOut(element);
        yield return element.Exit();
        if (ui.UI_ActiveScreen.Exists())
            ui.Instance.Host.Ui.Focus.ReturnTo(OverlayOpener);
        OverlayOpener = null;
        if (ui.UI_ActiveScreen is { IsDestroyed: false } screen)
        {
            screen.Refresh();
            ui.Run(fades.FadeItIn(screen, OverlaySeconds));
        }
        if (ui.UI_ActiveSubscreen is { IsDestroyed: false } subscreen)
        {
            subscreen.Refresh();
            yield return fades.FadeItIn(subscreen, OverlaySeconds);
        }
    }
}
