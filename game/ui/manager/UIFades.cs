/*
 * Changes alpha over time in routines that step once a frame. The element methods keep IsLocked
 * set while they pass the element's canvas group to the group methods, and these leave the
 * stepping to AlphaIt. TransitionItIn and TransitionItOut take the duration from the type's
 * definition and do nothing unless its transition is Fade.
 */
using System.Collections;

namespace Streethaul.Ui;

/// <summary>Fades elements and shields in real time, so that menus can also open while the game is paused.</summary>
sealed class UIFades(GameUIOperations ui)
{
    public IEnumerator TransitionItIn(UIElement element)
    {
        if (UIData.UI_GetDefinition(element.Type) is { TransitionType: eTransitionType.Fade } definition)
            yield return FadeItIn(element, definition.TransitionDuration);
    }

    public IEnumerator TransitionItOut(UIElement element)
    {
        if (UIData.UI_GetDefinition(element.Type) is { TransitionType: eTransitionType.Fade } definition)
            yield return FadeItOutAndHide(element, definition.TransitionDuration, true);
    }

    // ---- elements ----

    public IEnumerator FadeItIn(UIElement element, float duration)
    {
        UI_SetInteractable(element, false);
        // Without a canvas group the inner routine ends at once, and the element is just unlocked
        // again.
        yield return FadeItIn(element.RefsValue?.canvasGroup, duration, 1, true);
        UI_SetInteractable(element, true);
    }

    public IEnumerator FadeItOut(UIElement element, float duration, Action? onFinished = null)
    {
        UI_SetInteractable(element, false);
        yield return FadeItOut(element.RefsValue?.canvasGroup, duration, false, onFinished);
        UI_SetInteractable(element, true);
    }

    /// <summary>
    /// The element is deactivated in onFinished, once alpha is 0 and before it is unlocked.
    /// </summary>
    public IEnumerator FadeItOutAndHide(UIElement element, float duration, bool hide) =>
        FadeItOut(element, duration, hide ? () => element.Object.SetActive(false) : null);

    public static void UI_SetInteractable(UIElement? element, bool state)
    {
        if (element.Exists())
            element.IsLocked = !state;
    }

    // ---- canvas groups ----

    public IEnumerator FadeItIn(
        CanvasGroup? group,
        float duration,
        float targetAlpha,
        bool interactableAfterwards,
        Action? onFinished = null)
    {
        if (!group.Exists())
            yield break;
        group.Alpha = 0;
        // Holds the opposite of the final value during the fade, so with true the group becomes
        // interactable only afterwards.
        group.Interactable = !interactableAfterwards;
        group.Object.SetActive(true);
        yield return AlphaIt(group, 0, targetAlpha, duration, null, onFinished);
        if (group.Exists())
            group.Interactable = interactableAfterwards;
    }

    public IEnumerator FadeItOut(CanvasGroup? group, float duration, bool interactableAfterwards, Action? onFinished = null)
    {
        if (!group.Exists())
            yield break;
        group.Interactable = !interactableAfterwards;
        yield return AlphaIt(group, null, 0, duration, null, onFinished);
        if (group.Exists())
            group.Interactable = interactableAfterwards;
    }

    public IEnumerator AlphaIt(
        CanvasGroup group,
        float? startAlpha,
        float targetAlpha,
        float duration,
        Curve? curve = null,
        Action? onFinished = null)
    {
        // A null startAlpha continues from the current alpha, so fading out a half-visible group
        // doesn't jump.
        var start = startAlpha ?? group.Alpha;
        group.Alpha = start;
        for (var t = 0f; t < 1;)
        {
            if (!group.Exists())
                yield break;
            // With a duration of 0.5 and frames of 0.25 seconds, t is 0.5 and then 1. A duration
            // of 0 reaches 1 in one step, but still takes a frame.
            t += duration > 0 ? ui.Instance.Host.Time.UnscaledDelta / duration : 1;
            group.Alpha = start + (targetAlpha - start) * Math.Clamp(curve?.Evaluate(t) ?? t, 0, 1);
            yield return null;
        }
        if (!group.Exists())
            yield break;
        // A curve needn't end at 1, so the exact target is set before onFinished runs.
        group.Alpha = targetAlpha;
        onFinished?.Invoke();
    }
}
