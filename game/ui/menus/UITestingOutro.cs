namespace Streethaul.Ui;

public sealed class UITestingOutroRefs : UIReferences
{
    public Label tmp_textHeadline = null!, tmp_textInfo = null!;
    public Button buttonLinkToForm = null!, buttonLinkToChat = null!, buttonExit = null!;
}

/// <summary>Thanks people who tried the game before its release.</summary>
public sealed class UITestingOutro : UIElement<UITestingOutroRefs>
{
    public override void SetCallbacks()
    {
        PlayerLinks.Connect(References.buttonLinkToChat, References.buttonLinkToForm);
        PlayerLinks.Connect(References.buttonExit, () => Screens.UI_CloseElement(eUIType.TestingOutro));
    }

    public override void OnEntering() => PlayerLinks.ShowButtons(References.buttonLinkToChat, References.buttonLinkToForm);
}
