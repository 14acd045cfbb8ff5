namespace Streethaul.Ui;

/// <summary>
/// Slides each new street name in and the old one out, one slide at a time, and fades away when nothing new comes. Of the
/// names that arrive during a slide the latest follows.
/// </summary>
public sealed class StreetNameBanner(Label text, CanvasGroup area)
{
    const float FadeSeconds = 0.5f, Room = 800;

    public float announceTime = 1, roadNameFadeTime = 15;
    public Ease announceEase = Ease.QuadOut;

    /// <summary>Names come in at the right end of the banner's room and leave at its left.</summary>
    readonly float centerX = text.Rect.AnchoredPosition.X,
        rightX = text.Rect.AnchoredPosition.X - Room,
        leftX = text.Rect.AnchoredPosition.X + Room;

    string? pendingStreetName;
    bool isExecuting, isNewNamePending;
    int roadNameAlphaCanvasid = -1;
    float roadNameFadeT;

    Tweens Tweens => text.Host.Tweens;

    /// <summary>An empty banner would stay until its time is over, so it goes at once.</summary>
    public void Clear()
    {
        text.Text = "";
        if (isExecuting)
            return;
        Tweens.Cancel(roadNameAlphaCanvasid);
        area.Alpha = 0;
        pendingStreetName = null;
    }

    public void UpdateStreetName(string newStreetName)
    {
        if (newStreetName == pendingStreetName)
            return;
        pendingStreetName = newStreetName;
        if (isExecuting)
            isNewNamePending = true;
        else
        {
            isExecuting = true;
            UpdateAnnouncedName();
        }
    }

    void UpdateAnnouncedName()
    {
        ToggleRoadNameCanvas(true);
        roadNameFadeT = 0;
        Slide(text.Rect.AnchoredPosition.X, rightX).OnComplete(() =>
        {
            text.Text = pendingStreetName ?? "";
            Slide(leftX, centerX).OnComplete(() =>
            {
                isExecuting = isNewNamePending;
                isNewNamePending = false;
                if (isExecuting)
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

    /// <summary>Only from one end to the other: a fade that runs is left alone.</summary>
    public void ToggleRoadNameCanvas(bool on)
    {
        var (from, to) = on ? (0, 1) : (1, 0);
        if (MathF.Abs(area.Alpha - from) > 1e-5f)
            return;
        Tweens.Cancel(roadNameAlphaCanvasid);
        roadNameAlphaCanvasid = Tweens.Value(area, from, to, FadeSeconds, alpha => area.Alpha = alpha).Id;
    }
}
