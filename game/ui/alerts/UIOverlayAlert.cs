/*
 * Shows a cached message as a banner that unfolds, waits and fades. OnEntering puts the parts into
 * their hidden state, then ShowMessage starts three tween stages, each begun by the delayed call
 * of the one before, and the last calls Close. An empty cached message means that there is nothing
 * to show; Close brings that state about, and OnEnter, OnPostEnter and UpdateElement test for it.
 * Initialize must run first, because it measures the positions and the height that the stages use.
 */
using System.Collections;
using System.Numerics;

namespace Streethaul.Ui;

public sealed class UIOverlayAlertRefs : UIReferences
{
    public Image imageAlertRectangle = null!;
    public Label tmp_textAlert = null!;
    public RectTransform rectTransformAlert = null!;
    public RectMask rectMask2DMask = null!;

    /// <summary>The parent of all other parts. Moving it moves the whole banner.</summary>
    public RectTransform place = null!;
}

/// <summary>
/// A banner with a message from the player cache. It opens as a thin line, grows, reveals the text, and closes itself.
/// It stops while the game is paused.
/// </summary>
public sealed class UIOverlayAlert : UIElement<UIOverlayAlertRefs>
{
    /// <summary>
    /// The rectangle's scale goes from (0, 0.1) to (1, 0.1), which draws the line, and then to (1,
    /// 1).
    /// </summary>
    const float rectangleY_start = 0.1f, rectangleY_preDisplay = 0.1f, rectangleY_Display = 1;
    const float rectangleX_start = 0, rectangleX_preDisplay = 1, rectangleX_Display = 1;

    // ---- seconds ----

    const float preDisplayTime = 0.4f, preDisplayBufferTime = 0.55f, displayTime = 0.4f, textDisplayBufferTime = 1.1f, endTime = 0.5f;

    // ---- positions of the banner ----

    static readonly Vector2 overRoad = new(0, -160); // below the street name
    static readonly Vector2 onTitle = new(150, -580); // below the buttons
    static readonly Vector2 inGarage = new(236, -560); // beside the pages and their hints
    static readonly Vector2 inWash = new(0, -590);

    float rectangleHeight, startX, displayX, endX, displayWaitTime;

    GameColorData Colors => Game.colorData;

    static Vector2 Place => Screens.UI_ActiveScreen switch
    {
        UIIntroHud => onTitle,
        UIGarageHud => Screens.UI_ActiveOverlay is UIWash ? inWash : inGarage,
        _ => overRoad,
    };

    RectTransform TextRect => References.tmp_textAlert.Rect;

    public override void Initialize()
    {
        // Measured on the rectangle but applied to the text: at x = 100 the text enters from 140,
        // rests at 100 and leaves towards 80.
        var x = References.rectTransformAlert.AnchoredPosition.X;
        startX = x + 40;
        displayX = x;
        endX = x - 20;
        rectangleHeight = References.rectTransformAlert.Size.Y;
    }

    public override void OnEntering()
    {
        // UpdateElement also calls this in the middle of a run, whose tweens would otherwise go on
        // writing to the same parts.
        CancelAllTweens();
        References.place.AnchoredPosition = Place;
        References.imageAlertRectangle.Color = References.tmp_textAlert.Color = Colors.FadeColor;
        References.rectTransformAlert.Scale = new Vector2(rectangleX_start, rectangleY_start);
        // Padding as large as the rectangle's height keeps the text masked until the display stage
        // shrinks it to 0.
        References.rectMask2DMask.Padding = new Vector4(0, 0, rectangleHeight, rectangleHeight);
    }

    public override IEnumerator OnEnter()
    {
        if (Player.playerCacheData.overlayAlertMessage == "")
            yield break;
        yield return null;
        ShowMessage();
    }

    /// <summary>If another message has arrived while one is shown, shows it at once.</summary>
    public override void UpdateElement(float dt)
    {
        // Set in each frame, so that the banner moves along when the active screen or overlay
        // changes.
        References.place.AnchoredPosition = Place;
        var message = Player.playerCacheData.overlayAlertMessage;
        // Compares texts only, so the same message arriving again while it is shown does not
        // restart the banner.
        if (IsTransitioning || message == "" || References.tmp_textAlert.HasText(message))
            return;
        OnEntering();
        ShowMessage();
    }

    void ShowMessage()
    {
        References.tmp_textAlert.Text = Player.playerCacheData.overlayAlertMessage;
        // Read once per message; changing the cached time later does not affect a banner that is
        // already running.
        displayWaitTime = Player.playerCacheData.alertWaitTime;
        SetTweenStatePreDisplay(() => SetTweenStateDisplay(() => SetTweenStateEnd(Close)));
    }

    /// <summary>Closes the banner if there is no message. This isn't possible earlier, as an element can't close while it opens.</summary>
    public override IEnumerator OnPostEnter()
    {
        if (Player.playerCacheData.overlayAlertMessage == "")
            Close();
        yield break;
    }

    void SetTweenStatePreDisplay(Action onEnd)
    {
        Scale(rectangleX_preDisplay, rectangleY_preDisplay, preDisplayTime, Ease.Linear);
        Tint(References.imageAlertRectangle, Colors.FadeColor, Colors.OverlayAlert_preDisplayColor, preDisplayTime, Ease.Linear);
        // The next stage starts after 0.4 + 0.55 = 0.95 seconds, so the finished line stands still
        // for 0.55 seconds.
        TweenDelayedCall(Object, preDisplayTime + preDisplayBufferTime, onEnd);
    }

    void SetTweenStateDisplay(Action onEnd)
    {
        var textTime = displayTime + textDisplayBufferTime;
        // The text jumps to its starting point first, because the slide below sets only where it
        // ends.
        TextRect.AnchoredPosition = TextRect.AnchoredPosition with { X = startX };
        Scale(rectangleX_Display, rectangleY_Display, displayTime, Ease.QuintOut);
        Tint(
            References.imageAlertRectangle,
            Colors.OverlayAlert_preDisplayColor,
            Colors.OverlayAlert_displayColor,
            displayTime,
            Ease.QuintOut);
        TweenValue(
            Object,
            rectangleHeight,
            0,
            displayTime,
            0,
            hidden => References.rectMask2DMask.Padding = new Vector4(0, 0, hidden, hidden),
            easeType: Ease.QuintOut);
        Tint(References.tmp_textAlert, Colors.FadeColor, Colors.OverlayAlert_displayTextColor, textTime, Ease.QuintOut);
        SlideText(displayX, textTime, Ease.QuintOut);
        // The wait counts from when the rectangle is fully grown. The text needs 0.4 + 1.1 = 1.5
        // seconds to appear, so with a wait below 1.1 the end stage begins before it has finished.
        TweenDelayedCall(Object, displayTime + displayWaitTime, onEnd);
    }

    void SetTweenStateEnd(Action onEnd)
    {
        Tint(References.imageAlertRectangle, Colors.OverlayAlert_displayColor, Colors.FadeColor, endTime, Ease.QuintIn);
        Tint(References.tmp_textAlert, Colors.OverlayAlert_displayTextColor, Colors.FadeColor, endTime, Ease.QuintIn);
        SlideText(endX, displayTime, Ease.QuintIn);
        TweenDelayedCall(Object, endTime, onEnd);
    }

    void Scale(float x, float y, float time, Ease ease) =>
        TweenScale(References.rectTransformAlert, 0, time, new Vector3(x, y, 1), easeType: ease);

    void Tint(Graphic graphic, Color from, Color to, float time, Ease ease) =>
        TweenValue(graphic.Object, from, to, time, 0, color => graphic.Color = color, easeType: ease);

    /// <summary>
    /// The target keeps the text's present Y, so the text moves only sideways.
    /// </summary>
    void SlideText(float x, float time, Ease ease) =>
        TweenMoveAnchored(TextRect, 0, time, TextRect.AnchoredPosition with { X = x }, easeType: ease);

    public void Close()
    {
        // Without this the message would count as still waiting and be shown again at the next
        // opening.
        Player.playerCacheData.overlayAlertMessage = "";
        Screens.UI_CloseElement(eUIType.OverlayAlert);
    }
}
