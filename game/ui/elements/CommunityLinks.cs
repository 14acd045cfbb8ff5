namespace Streethaul.Ui;

/// <summary>Buttons that open the players' chat and the feedback form. A button without an address is hidden.</summary>
static class CommunityLinks
{
    public static void ShowButtons(Button chat, Button form)
    {
        chat.Object.SetActive(Game_Static.ChatInviteLink != "");
        form.Object.SetActive(Game_Static.GoogleFormLink != "");
    }

    public static void AddCallbacks(Button chat, Button form)
    {
        chat.AddButtonCallback(() => Open(Game_Static.ChatInviteLink));
        form.AddButtonCallback(() => Open(Game_Static.GoogleFormLink));
    }

    public static void Open(string address) => Game.Instance.systemOperations.OpenLink(address);

    /// <summary>Opens the chat, and hides the hint that points to it until the game is closed.</summary>
    public static void RedirectToChat()
    {
        Game.Instance.Player.playerCacheData.chatLinkButtonClicked = true;
        Open(Game_Static.ChatInviteLink);
        Game.Instance.uiOperations.RefreshActiveUI();
    }

    public static void ShowChatHint(RectTransform hint) =>
        hint.Object.SetActive(Game_Static.ChatInviteLink != "" && !Game.Instance.Player.playerCacheData.chatLinkButtonClicked);
}
