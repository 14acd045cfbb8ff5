using System.Numerics;

namespace Streethaul.Ui;

/// <summary>A line of text that slides in from the right, stays for some seconds, fades, and starts again.</summary>
sealed class LocationTicker(SceneComponent owner, Label text, CanvasGroup fade)
{
    const float FadeSeconds = 0.5f, RestSeconds = 5;

    readonly float scrollTime = 7;

    /// <summary>
    /// Positions of the text. In spite of their names, <see cref="leftX"/> is on the right, where the text slides in,
    /// and <see cref="rightX"/> is on the left, where it stops.
    /// </summary>
    readonly float rightX = text.Rect.AnchoredPosition.X - 360, leftX = text.Rect.AnchoredPosition.X + 300;

    /// <summary>IDs of the tweens for the latest fade, and for the latest slide or the pause after it. -1 if there is none.</summary>
    int currentLocationCanvasTweenID = -1, currentLocationTextScrollID = -1;

    Tweens Tweens => owner.Host.Tweens;

    /// <param name="mayGoOn">Asked after every pass whether to start another one.</param>
    public void StartCurrentLocation(string scrollText, Func<bool> mayGoOn)
    {
        Reset();
        text.Text = scrollText;
        Fade(0, 1);
        currentLocationTextScrollID = Tweens.Value(text, leftX, rightX, scrollTime, MoveTo).OnComplete(() =>
            currentLocationTextScrollID = Tweens.Call(text, RestSeconds, () => Fade(1, 0).OnComplete(() =>
            {
                if (mayGoOn())
                    StartCurrentLocation(scrollText, mayGoOn);
            })).Id).Id;
    }

    /// <summary>Stops the text, and hides it at its starting position.</summary>
    public void Reset()
    {
        Tweens.Cancel(currentLocationCanvasTweenID);
        Tweens.Cancel(currentLocationTextScrollID);
        currentLocationCanvasTweenID = currentLocationTextScrollID = -1;
        fade.Alpha = 0;
        MoveTo(leftX);
    }

    Tween Fade(float from, float to)
    {
        var tween = Tweens.Value(text, from, to, FadeSeconds, alpha => fade.Alpha = alpha);
        currentLocationCanvasTweenID = tween.Id;
        return tween;
    }

    void MoveTo(float x) => text.Rect.AnchoredPosition = text.Rect.AnchoredPosition with { X = x };
}
