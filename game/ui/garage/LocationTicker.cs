using System.Numerics;

namespace Streethaul.Ui;

/// <summary>A line of text that slides in from the right, stays for some seconds, fades, and starts again.</summary>
sealed class LocationTicker(SceneComponent owner, Label text, CanvasGroup fade)
{
    const float FadeSeconds = 0.5f, RestSeconds = 5;

    readonly float scrollTime = 7;

    // The text slides from right to left.
    readonly float startX = text.Rect.AnchoredPosition.X + 300;
    readonly float endX = text.Rect.AnchoredPosition.X - 360;

    /// <summary>The id of the latest fade, or -1.</summary>
    int fadeId = -1;

    /// <summary>The id of the latest slide or of the pause after it, or -1.</summary>
    int slideId = -1;

    Tweens Tweens => owner.Host.Tweens;

    /// <param name="mayGoOn">Asked after every pass whether to start another one.</param>
    public void StartCurrentLocation(string scrollText, Func<bool> mayGoOn)
    {
        Reset();
        text.Text = scrollText;
        Fade(0, 1);
        slideId = Tweens.Value(text, startX, endX, scrollTime, MoveTo).OnComplete(() =>
            slideId = Tweens.Call(text, RestSeconds, () => Fade(1, 0).OnComplete(() =>
            {
                if (mayGoOn())
                    StartCurrentLocation(scrollText, mayGoOn);
            })).Id).Id;
    }

    /// <summary>Stops the text, and hides it at its starting position.</summary>
    public void Reset()
    {
        Tweens.Cancel(fadeId);
        Tweens.Cancel(slideId);
        fadeId = slideId = -1;
        fade.Alpha = 0;
        MoveTo(startX);
    }

    Tween Fade(float from, float to)
    {
        var tween = Tweens.Value(text, from, to, FadeSeconds, alpha => fade.Alpha = alpha);
        fadeId = tween.Id;
        return tween;
    }

    void MoveTo(float x) => text.Rect.AnchoredPosition = text.Rect.AnchoredPosition with { X = x };
}
