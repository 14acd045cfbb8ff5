/*
 * Fades one CanvasGroup, with at most one fade at a time. FadeIn and FadeOut share Fade, which
 * blocks the group and replaces the tween remembered in openCloseTweenID.
 */
namespace Streethaul.Ui;

/// <summary>Fades a group in and out. Its widgets can only be used while it is fully visible.</summary>
public sealed class FadeCanvasGroup : SceneComponent
{
    const float Seconds = 0.5f, DelaySeconds = 1;

    public CanvasGroup _group = null!;
    public bool fadeInOnStart = true;

    /// <summary>
    /// -1 until the first fade.
    /// </summary>
    int openCloseTweenID = -1;

    protected override void FirstFrame()
    {
        if (fadeInOnStart)
            FadeIn();
    }

    public void FadeIn()
    {
        _group.Alpha = 0;
        Fade(1).SetDelay(DelaySeconds).SetEase(Ease.QuadOut).OnComplete(() => _group.Interactable = true);
    }

    public void FadeOut() => Fade(0).SetEase(Ease.QuadIn);

    Tween Fade(float to)
    {
        _group.Interactable = false;
        // Otherwise an unfinished fade-in would compete with a fade-out and make the group usable
        // at its end.
        if (openCloseTweenID != -1)
            Host.Tweens.Cancel(openCloseTweenID);
        var tween = Host.Tweens.Alpha(_group, to, Seconds);
        openCloseTweenID = tween.Id;
        return tween;
    }
}
