namespace Streethaul.Ui;

/// <summary>Buttons that lead to the players' chat and the feedback form. Without an address they are hidden.</summary>
static class PlayerLinks
{
    public static void ShowButtons(Button chat, Button form)
    {
        chat.Object.SetActive(Game_Static.ChatInviteLink != "");
        form.Object.SetActive(Game_Static.GoogleFormLink != "");
    }

    public static void Connect(Button chat, Button form)
    {
        Connect(chat, () => Open(Game_Static.ChatInviteLink));
        Connect(form, () => Open(Game_Static.GoogleFormLink));
    }

    /// <summary>Screens connect their widgets at every opening, so what was connected before goes first.</summary>
    public static void Connect(Button button, Action clicked)
    {
        button.ClearListeners();
        button.Clicked += clicked;
    }

    public static void Open(string address) => Game.Instance.systemOperations.OpenLink(address);

    /// <summary>Whoever has been in the chat needs no hint that it exists.</summary>
    public static void RedirectToChat()
    {
        Game.Instance.Player.playerCacheData.chatLinkButtonClicked = true;
        Open(Game_Static.ChatInviteLink);
        Game.Instance.uiOperations.RefreshActiveUI();
    }

    public static void ShowChatHint(RectTransform hint) =>
        hint.Object.SetActive(Game_Static.ChatInviteLink != "" && !Game.Instance.Player.playerCacheData.chatLinkButtonClicked);
}
