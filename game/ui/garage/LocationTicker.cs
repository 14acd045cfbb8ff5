using System.Numerics;

namespace Streethaul.Ui;

/// <summary>A line of text that slides in from the right, rests, fades, and starts again.</summary>
sealed class LocationTicker(SceneComponent owner, Label text, CanvasGroup fade)
{
    const float FadeSeconds = 0.5f, RestSeconds = 5;

    readonly float scrollTime = 7, rightX = text.Rect.AnchoredPosition.X - 360, leftX = text.Rect.AnchoredPosition.X + 300;
    int currentLocationCanvasTweenID = -1, currentLocationTextScrollID = -1;

    Tweens Tweens => owner.Host.Tweens;

    /// <param name="mayGoOn">Asked after every pass.</param>
    public void StartCurrentLocation(string scrollText, Func<bool> mayGoOn)
    {
        Park();
        text.Text = scrollText;
        Fade(0, 1);
        currentLocationTextScrollID = Tweens.Value(text, leftX, rightX, scrollTime, MoveTo).OnComplete(() =>
            currentLocationTextScrollID = Tweens.Call(text, RestSeconds, () => Fade(1, 0).OnComplete(() =>
            {
                if (mayGoOn())
                    StartCurrentLocation(scrollText, mayGoOn);
            })).Id).Id;
    }

    /// <summary>Ends the pass and waits, unseen, at its start.</summary>
    public void Park()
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
