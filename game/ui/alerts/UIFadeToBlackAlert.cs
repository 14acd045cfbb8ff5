using System.Collections;

namespace Streethaul.Ui;

public sealed class UIFadeToBlackAlertRefs : UIReferences
{
    public Label tmp_textFadeToBlackAlert = null!;
}

/// <summary>
/// Shows a message from the player cache on a black screen, for example while the trailer is attached, and closes itself.
/// </summary>
public sealed class UIFadeToBlackAlert : UIElement<UIFadeToBlackAlertRefs>
{
    const float displayTime = 1;

    float displayWaitTime;

    Label Text => References.tmp_textFadeToBlackAlert;

    public override void OnEntering()
    {
        CancelAllTweens();
        Text.Color = Game.colorData.FadeColor;
    }

    public override IEnumerator OnEnter()
    {
        if (Player.playerCacheData.fadeToBlackAlertMessage == "")
            yield break;
        yield return null;
        Text.Text = Player.playerCacheData.fadeToBlackAlertMessage;
        displayWaitTime = Player.playerCacheData.fadeToBlackAlertTime;
        SetTweenStateDisplay(Close);
    }

    /// <summary>Closes the alert if there is no message. This isn't possible earlier, as an element can't close while it opens.</summary>
    public override IEnumerator OnPostEnter()
    {
        if (Player.playerCacheData.fadeToBlackAlertMessage == "")
            Close();
        yield break;
    }

    void SetTweenStateDisplay(Action onEnd)
    {
        var transparent = Game.colorData.FadeColor;
        var shown = Game.colorData.FadeToBlack_textColor;
        TweenValue(Text.Object, transparent, shown, displayTime, 0, color => Text.Color = color);
        TweenValue(Text.Object, shown, transparent, displayTime, displayWaitTime, color => Text.Color = color);
        TweenDelayedCall(Object, displayTime + displayWaitTime, onEnd);
    }

    public void Close()
    {
        Player.playerCacheData.fadeToBlackAlertMessage = "";
        Screens.UI_CloseElement(eUIType.FadeToBlackAlert);
    }
}
