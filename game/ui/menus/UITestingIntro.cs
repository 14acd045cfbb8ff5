using System.Collections;

namespace Streethaul.Ui;

public sealed class UITestingIntroRefs : UIReferences
{
    public Label tmp_textHeadline = null!, tmp_textInfo = null!;
    public Button buttonIntroConfirm = null!;
    public CanvasGroup Intro = null!;
    public Label qualityMessageLabel = null!;
    public Button buttonQualityConfirm = null!;
    public CanvasGroup QualityMessage = null!;
}

/// <summary>Welcomes people who test the game before its release. A second page tells the graphics quality.</summary>
public sealed class UITestingIntro : UIElement<UITestingIntroRefs>
{
    const float PageSeconds = 0.334f;

    bool canClickClose;
    string? qualityMessage;

    public override void OnEntering()
    {
        References.Intro.SetVisible(true);
        References.QualityMessage.SetVisible(false);
    }

    public override void SetCallbacks()
    {
        canClickClose = Player.playerCoreData.qualityMessageSeen;
        References.buttonIntroConfirm.AddButtonCallback(canClickClose ? Close : ShowQualityMessage);
        References.buttonQualityConfirm.AddButtonCallback(Close);
    }

    public override IEnumerator OnEnter()
    {
        if (UILoadingScreen.Instance is { } cover)
            yield return cover.HideLoading();
        if (Player.playerCoreData.testingIntroSeen)
            yield break;
        Player.playerCoreData.testingIntroSeen = true;
        TutorialHint.Complete(eTutorialStep.TestingIntroSeen);
    }

    public void ShowQualityMessage()
    {
        qualityMessage ??= References.qualityMessageLabel.Text;
        References.qualityMessageLabel.Text = qualityMessage + GraphicsSettings.LevelNames[GraphicsSettings.Of(Host).Quality];
        References.Intro.Interactable = References.Intro.BlocksPointer = false;
        TweenAlphaCanvas(References.Intro, 0, PageSeconds, 0);
        TweenAlphaCanvas(References.QualityMessage, 1, PageSeconds, 0, () =>
        {
            Player.playerCoreData.qualityMessageSeen = canClickClose = true;
            References.QualityMessage.Interactable = References.QualityMessage.BlocksPointer = true;
            TutorialHint.Complete(eTutorialStep.QualityMessageSeen);
        });
    }

    public void Close()
    {
        if (canClickClose)
            Screens.UI_CloseElement(eUIType.TestingIntro);
    }
}
