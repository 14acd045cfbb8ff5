namespace Streethaul.Engine;

/// <summary>Tells the player about one of his files.</summary>
/// <param name="content">What the file holds, as the beginning of a sentence, such as "Your roads".</param>
sealed class FileNotices(Host host, string fileName, string content)
{
    /// <summary>What the file holds, within a sentence.</summary>
    public string Named => content.ToLowerInvariant();

    string UnreadKey => $"Unread message about {fileName}";

    public void Say(string sentence) => Notices.Of(host).Say(sentence);

    /// <summary>While the game ends or lies behind other windows, nobody may read a message. The next start repeats this one.</summary>
    public void SayNowOrAtNextStart(string sentence)
    {
        Say(sentence);
        if (host.HasQuit || host.IsInBackground)
            Preferences.Of(host)[UnreadKey] = sentence;
    }

    public void SayUnread()
    {
        if (Preferences.Of(host)[UnreadKey] is not { } sentence)
            return;
        Say(sentence);
        Preferences.Of(host)[UnreadKey] = null;
    }
}
