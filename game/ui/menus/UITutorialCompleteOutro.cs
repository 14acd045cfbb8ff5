using System.Collections;

namespace Streethaul.Ui;

public sealed class UITutorialCompleteOutroRefs : UIReferences
{
    public Button buttonClose = null!, buttonLinkToChat = null!, buttonLinkToForm = null!;
}

/// <summary>Congratulates the player at the end of the tutorial.</summary>
public sealed class UITutorialCompleteOutro : UIElement<UITutorialCompleteOutroRefs>
{
    public override void SetCallbacks()
    {
        CommunityLinks.AddCallbacks(References.buttonLinkToChat, References.buttonLinkToForm);
        References.buttonClose.AddButtonCallback(() => Screens.UI_CloseElement(eUIType.TutorialCompleteOutro));
    }

    public override void OnEntering() => CommunityLinks.ShowButtons(References.buttonLinkToChat, References.buttonLinkToForm);

    public override IEnumerator Exit() => OneFrame();
}
