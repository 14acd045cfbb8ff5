namespace Streethaul.Ui;

/// <summary>
/// Shows street names. The old name slides out and the new one slides in; after some time without a new name the banner fades.
/// If several names arrive during a slide, only the latest of them is shown next.
/// </summary>
public sealed class StreetNameBanner(Label text, CanvasGroup area)
{
    const float FadeSeconds = 0.5f, SlideWidth = 800;

    public float announceTime = 1, roadNameFadeTime = 15;
    public Ease announceEase = Ease.QuadOut;

    /// <summary>Positions of the text. Names slide in from the right end of the banner, and out at its left end.</summary>
    readonly float centerX = text.Rect.AnchoredPosition.X,
        exitX = text.Rect.AnchoredPosition.X - SlideWidth,
        entryX = text.Rect.AnchoredPosition.X + SlideWidth;

    string? pendingStreetName;
    bool isSliding, isNewNamePending;
    int fadeTweenID = -1;
    float secondsSinceName;

    Tweens Tweens => text.Host.Tweens;

    /// <summary>Removes the name, and hides the empty banner at once.</summary>
    public void Clear()
    {
        text.Text = "";
        if (isSliding)
            return;
        Tweens.Cancel(fadeTweenID);
        area.Alpha = 0;
        pendingStreetName = null;
    }

    public void UpdateStreetName(string newStreetName)
    {
        if (newStreetName == pendingStreetName)
            return;
        pendingStreetName = newStreetName;
        if (isSliding)
            isNewNamePending = true;
        else
        {
            isSliding = true;
            SlideToPendingName();
        }
    }

    void SlideToPendingName()
    {
        ToggleRoadNameCanvas(true);
        secondsSinceName = 0;
        Slide(text.Rect.AnchoredPosition.X, exitX).OnComplete(() =>
        {
            text.Text = pendingStreetName ?? "";
            Slide(entryX, centerX).OnComplete(() =>
            {
                isSliding = isNewNamePending;
                isNewNamePending = false;
                if (isSliding)
                    SlideToPendingName();
            });
        });
    }

    Tween Slide(float from, float to) => Tweens.Value(text, from, to, announceTime,
        x => text.Rect.AnchoredPosition = text.Rect.AnchoredPosition with { X = x }).SetEase(announceEase);

    public void Update(float seconds)
    {
        secondsSinceName += seconds;
        if (secondsSinceName < roadNameFadeTime)
            return;
        secondsSinceName = 0;
        ToggleRoadNameCanvas(false);
    }

    /// <summary>Fades the banner in or out. If a fade is running, it goes on and nothing else happens.</summary>
    public void ToggleRoadNameCanvas(bool on)
    {
        var (from, to) = on ? (0, 1) : (1, 0);
        if (MathF.Abs(area.Alpha - from) > 1e-5f)
            return;
        Tweens.Cancel(fadeTweenID);
        fadeTweenID = Tweens.Value(area, from, to, FadeSeconds, alpha => area.Alpha = alpha).Id;
    }
}
