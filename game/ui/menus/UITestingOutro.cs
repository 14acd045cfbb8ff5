namespace Streethaul.Ui;

public sealed class UITestingOutroRefs : UIReferences
{
    public Label tmp_textHeadline = null!, tmp_textInfo = null!;
    public Button buttonLinkToForm = null!, buttonLinkToChat = null!, buttonExit = null!;
}

/// <summary>Thanks people who have tested the game before its release.</summary>
public sealed class UITestingOutro : UIElement<UITestingOutroRefs>
{
    public override void SetCallbacks()
    {
        CommunityLinks.AddCallbacks(References.buttonLinkToChat, References.buttonLinkToForm);
        References.buttonExit.AddButtonCallback(() => Screens.UI_CloseElement(eUIType.TestingOutro));
    }

    public override void OnEntering() => CommunityLinks.ShowButtons(References.buttonLinkToChat, References.buttonLinkToForm);
}
