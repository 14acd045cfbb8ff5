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

    /// <summary>Where the text stands. Names slide in from the right, and slide out to the left.</summary>
    readonly float centerX = text.Rect.AnchoredPosition.X;

    string? pendingStreetName;

    bool isSliding;

    /// <summary>Whether another name has arrived during the slide.</summary>
    bool isNewNamePending;

    /// <summary>The id of the banner's latest fade, or -1.</summary>
    int fadeId = -1;

    /// <summary>Seconds since the last slide or fade-out began. At <see cref="roadNameFadeTime"/> the banner fades.</summary>
    float roadNameFadeT;

    Tweens Tweens => text.Host.Tweens;

    /// <summary>Removes the name. Unless names are sliding, also hides the empty banner at once.</summary>
    public void Clear()
    {
        text.Text = "";
        if (isSliding)
            return;
        Tweens.Cancel(fadeId);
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
            UpdateAnnouncedName();
        }
    }

    /// <summary>Slides the old name out and the latest one in, and begins again if another name has arrived meanwhile.</summary>
    void UpdateAnnouncedName()
    {
        ToggleRoadNameCanvas(true);
        roadNameFadeT = 0;
        Slide(text.Rect.AnchoredPosition.X, centerX - SlideWidth).OnComplete(() =>
        {
            text.Text = pendingStreetName ?? "";
            Slide(centerX + SlideWidth, centerX).OnComplete(() =>
            {
                isSliding = isNewNamePending;
                isNewNamePending = false;
                if (isSliding)
                    UpdateAnnouncedName();
            });
        });
    }

    Tween Slide(float from, float to) => Tweens.Value(text, from, to, announceTime,
        x => text.Rect.AnchoredPosition = text.Rect.AnchoredPosition with { X = x }).SetEase(announceEase);

    public void Update(float seconds)
    {
        roadNameFadeT += seconds;
        if (roadNameFadeT < roadNameFadeTime)
            return;
        roadNameFadeT = 0;
        ToggleRoadNameCanvas(false);
    }

    /// <summary>Fades the banner in or out. Does nothing if that is done already, or while another fade is running.</summary>
    public void ToggleRoadNameCanvas(bool on)
    {
        var (from, to) = on ? (0, 1) : (1, 0);
        if (MathF.Abs(area.Alpha - from) > 1e-5f)
            return;
        Tweens.Cancel(fadeId);
        fadeId = Tweens.Value(area, from, to, FadeSeconds, alpha => area.Alpha = alpha).Id;
    }
}
